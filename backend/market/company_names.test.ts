import { afterEach, expect, test, vi } from "vitest";
import { newBackend } from "../testing.ts";
import { comparedName, isCalledSo } from "./company_names.ts";
import { companiesBeginning } from "./hiding.ts";
import { Market } from "./market.ts";

afterEach(() => vi.unstubAllEnvs());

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
  ["朝阳科技", "朝阳科技有限公司、三河市朝阳科技有限公司、北京朝阳科技公司"],
  ["和平大药房", "和平大药房、三河和平大药房有限公司、香河县和平大药房"],
  ["北京大学", "北京大学"],
  ["", "有限公司、公司、、·"],
])("%s", (compared, names) => {
  for (const name of names.split("、")) expect(comparedName(name), name).toBe(compared);
});

test.each([
  ["三河市人民医院", "三河人民医院、人民医院", "香河县人民医院、廊坊市人民医院"],
  ["北京大学", "北京大学", "天津大学、河北大学"],
  ["燕郊汀禾科技有限公司", "三河市汀禾科技、汀禾科技（三河）有限公司、河北省三河市燕郊镇汀禾科技", "汀禾（北京）科技"],
  ["河北汀禾科技有限公司", "三河汀禾科技、汀禾科技（文化路店）、汀禾科技（燕郊）", "河北科技"],
  ["大厂回族自治县民康大药房", "大厂县民康大药房、大厂民康大药房", "三河市民康大药房"],
  ["北京顺丰速运有限公司", "顺丰速运廊坊分公司、顺丰速运", "天津顺丰速运有限公司"],
  ["三河市福源堂大药房有限公司", "福源堂药店、福源堂药店万达店、燕郊福源堂", "天津福源堂药店、三河大药房"],
  ["三河市人民医院", "人民医院门诊部", "人民饭店、三河市人民公园"],
  ["新华书店", "新华书店文化路店", "新华医院、新华印刷厂"],
  ["三河市华联商业有限公司", "华联商业大厦", "华联超市"],
  ["中国平安保险（集团）股份有限公司", "平安、中国平安、三河平安、平安保险", "平安大药房、平安小学、太平洋保险"],
  ["中国移动通信集团河北有限公司", "移动、中国移动、燕郊移动、移动公司", "移动板房、联通"],
  ["中国建设银行股份有限公司", "建设银行、中国建设银行", "三河建设、建设公司"],
  ["三河市溪谷机电有限公司/北京溪谷机电", "北京溪谷机电、三河溪谷机电、溪谷机电", "上海溪谷机电、溪谷咖啡"],
  ["溪谷机电有限公司/北京溪谷机电", "三河溪谷机电、溪谷机电（燕郊）", "三河机电"],
])("%s is called %s, not %s", (names, called, others) => {
  const [name = "", abbreviation = comparedName(name)] = names.split("/");
  const company = { name, abbreviation };
  const isSo = (names: string) => names.split("、").filter((said) => isCalledSo(said, company));
  expect([isSo(called), isSo(others)]).toEqual([called.split("、"), []]);
});

const SHENZHEN = { DEFAULT_CITY_NAME: "深圳市", DEFAULT_DISTRICT_NAME: "南山区" };
const CHENGDU = { DEFAULT_CITY_NAME: "成都市", DEFAULT_DISTRICT_NAME: "武侯区", TOWN_STREETS: "玉林街道|簇桥街道" };
const HEPING = { DEFAULT_CITY_NAME: "沈阳市", DEFAULT_DISTRICT_NAME: "和平区", TOWN_STREETS: "长白街道|浑河(站西" };
const FUJIN = { DEFAULT_CITY_NAME: "佳木斯市", DEFAULT_DISTRICT_NAME: "富锦市", TOWN_STREETS: "锦山镇|二龙山镇" };

test.each([
  [SHENZHEN, "深圳飞鱼软件有限公司", "飞鱼软件、深圳飞鱼软件、南山飞鱼软件公司、飞鱼软件（深圳）", "广州飞鱼软件"],
  [SHENZHEN, "深圳市云帆科技有限公司", "深圳云帆科技、云帆科技、深圳市南山区云帆科技", "云帆（上海）科技"],
  [SHENZHEN, "蓝鲸软件（深圳）有限公司", "蓝鲸软件、深圳蓝鲸软件", "北京蓝鲸软件"],
  [SHENZHEN, "深圳市地铁集团有限公司", "深圳地铁、地铁公司", "广州地铁、深圳公交"],
  [SHENZHEN, "深圳市福田区光明饭店", "光明饭店、深圳光明饭店", "深圳饭店、饭店"],
  [
    CHENGDU,
    "成都椒小满餐饮管理有限公司",
    "椒小满火锅、成都椒小满、椒小满火锅玉林店、椒小满万达店、春熙路椒小满、玉林路椒小满、一环路南四段椒小满",
    "上海椒小满火锅、成都火锅店",
  ],
  [CHENGDU, "茶理想餐饮服务有限公司", "茶理想奶茶店、武侯茶理想", "茶百道奶茶店"],
  [CHENGDU, "成都阳光物业服务有限公司", "阳光物业、武侯阳光物业公司", "阳光大药房、阳光幼儿园"],
  [CHENGDU, "成都市武侯区老四川餐饮店", "老四川火锅、老四川玉林店", "老四小吃、四川饭店"],
  [HEPING, "沈阳市和平区汀禾餐饮店", "和平汀禾餐饮店、汀禾餐饮店、沈阳汀禾餐饮店、长白汀禾餐饮店", "天津汀禾餐饮店"],
  [FUJIN, "富锦市锦山镇金禾米业有限公司", "金禾米业、富锦金禾米业、锦山金禾米业", "佳木斯金禾米业"],
  [FUJIN, "富锦二龙山大酒店", "二龙山大酒店、富锦市二龙山大酒店", "富锦大酒店"],
])("in the town of %j %s is called %s, not %s", async (settings, name, called, others) => {
  for (const [key, value] of Object.entries(settings)) vi.stubEnv(`VITE_${key}`, value);
  vi.resetModules();
  const { isCalledSo } = await import("./company_names.ts");
  const isSo = (names: string) => names.split("、").filter((said) => isCalledSo(said, { name, abbreviation: "" }));
  expect([isSo(called), isSo(others)]).toEqual([called.split("、"), []]);
});

test("companies are found by how their names begin without a look at all of them", () => {
  const backend = newBackend();
  const { name, id } = backend.world.market.companies.look()[0]!;
  const select = vi.spyOn(backend.store, "select");
  expect(companiesBeginning(new Market(backend), [comparedName(name)]).map((one) => one.id)).toContain(id);
  const [sql, values] = select.mock.calls[0]!;
  const plan = backend.store.select<{ detail: string }>(`EXPLAIN QUERY PLAN ${sql}`, values);
  const steps = plan.flatMap(({ detail }) => (detail.includes("company_names") ? detail.split(" ")[0] : []));
  expect(steps).toEqual(["SEARCH", "SEARCH"]);
});
