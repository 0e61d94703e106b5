import { expect, test } from "vitest";
import { comparedName, isCalledSo } from "./company_names.ts";

test.each([
  [
    "汀禾科技",
    "汀禾科技有限公司、三河汀禾科技有限公司、三河市汀禾科技有限责任公司、河北省廊坊市三河市燕郊镇汀禾科技股份有限公司、汀禾科技（三河）有限公司、汀禾（北京）科技集团有限公司、燕郊高新区汀禾科技公司、三河汀禾科技有限公司燕郊分公司、 汀禾 科技、宜兴市汀禾科技集团公司、（筹）汀禾·科技",
  ],
  ["电子", "电子有限公司、三河市电子有限公司、河北三河电子公司"],
  ["顺丰速运", "顺丰速运有限公司、顺丰速运廊坊分公司、顺丰速运（廊坊）有限公司、北京顺丰速运有限公司三河市燕郊分公司"],
  ["三河", "三河市有限公司、三河集团"],
  ["汀禾", "汀禾集团、汀禾股份有限公司、三河汀禾公司"],
  ["龙阳城市之光", "龙阳城市之光有限公司、三河龙阳城市之光"],
  ["好又多超市", "好又多超市、三河市好又多超市有限公司"],
  ["老王烧烤店", "老王烧烤店、三河市老王烧烤店（个体工商户）"],
  ["abc软件", "ＡＢＣ软件有限公司、三河Abc 软件"],
  ["", "有限公司、公司、、·"],
])("%s", (compared, names) => {
  for (const name of names.split("、")) expect(comparedName(name), name).toBe(compared);
});

test.each([
  ["三河市人民医院", "三河人民医院、人民医院", "香河县人民医院、廊坊市人民医院"],
  ["北京大学", "北京大学", "天津大学、河北大学"],
  ["燕郊汀禾科技有限公司", "三河市汀禾科技、汀禾科技（三河）有限公司、河北省三河市燕郊镇汀禾科技", "汀禾（北京）科技"],
  ["北京顺丰速运有限公司", "顺丰速运廊坊分公司、顺丰速运", "天津顺丰速运有限公司"],
])("%s is called %s, not %s", (name, called, others) => {
  const company = { name, abbreviation: comparedName(name) };
  const isSo = (names: string) => names.split("、").filter((said) => isCalledSo(said, company));
  expect([isSo(called), isSo(others)]).toEqual([called.split("、"), []]);
});
