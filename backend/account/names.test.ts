import { expect, test } from "vitest";
import { Category } from "../../src/shared/codes.ts";
import { outNames } from "../../src/shared/out_names.ts";
import { dictionaries } from "../reference/dictionaries.ts";
import { posts } from "../reference/occupations.ts";
import { accountOf, newBackend, tryOut } from "../testing.ts";
import { contactName, keywordsIn, ownName, personsName, plainLine } from "./names.ts";

const refused = (check: (name: string) => string, names: Iterable<string | null | undefined>) =>
  [...new Set(names)].filter((name) => {
    try {
      return name && check(name) !== name;
    } catch {
      return true;
    }
  });

test("nobody is called as the app or its offices, however it is written", () => {
  const posing = [
    "汐岚职选",
    "汐岚职选官方客服",
    "汐 岚 职 选",
    "汐\u200b岚·职选客服",
    "汐嵐職選",
    "夕岚职选小助手",
    "ＸｉＬａｎ Zhixuan",
    "平台安全中心",
    "安全中心",
    "账号安全中心",
    "官方",
    "官方客服",
    "官 方 客 服",
    "宫方客服",
    "系统通知",
    "平台审核员",
    "汐岚客服",
  ];
  expect(refused(ownName, posing)).toEqual(posing);
  const persons = [...posing, "客服小王", "在线客服", "审核员"];
  expect(refused(personsName, persons)).toEqual(persons);
});

test("what people, their duties and companies are called is no such name", () => {
  const { world } = newBackend();
  const accounts = world.account.accounts.look();
  const companies = world.market.companies.look();
  const seniors = companies.flatMap((company) => company.seniors);
  const persons = accounts.flatMap(({ nickName, recruiter }) => [
    nickName,
    recruiter?.outName,
    recruiter?.company.realName,
  ]);
  expect(
    refused(personsName, [...persons, ...seniors.map(({ name }) => name), "王女士", "平安", "汐岚", "管彤"]),
  ).toEqual([]);

  const kinds = posts.flatMap(({ name, remark }) => [name, ...(remark?.split("、") ?? [])]);
  expect(
    refused(ownName, [
      ...kinds,
      ...dictionaries.get(Category.duty)!.map(({ name }) => name),
      ...accounts.map(({ recruiter }) => recruiter?.outPost),
      ...seniors.map(({ post }) => post),
      ...companies.flatMap(({ name, abbreviation }) => [name, abbreviation]),
      ...world.market.posts.look().map(({ title }) => title),
      "客服专员",
      "客服主管",
      "安全员",
      "平台运营",
      "官方旗舰店客服",
      "官方兽医",
      "电商平台客服",
      "食品安全中心主任",
      "系统管理员",
      "某某平台科技有限公司",
      "廊坊汐岚科技有限公司",
      "公共安全中心",
    ]),
  ).toEqual([]);
});

test.each([
  ["POST", "/user/userJobDetails/updateNick", { nickName: "汐岚职选" }],
  ["PUT", "/company/colleague/updetails", { outName: "汐岚职选官方客服" }],
  ["PUT", "/user/set/changePost", { outPost: "平台安全中心" }],
  ["POST", "/user/contact", { name: "官方客服", phone: "13800000000" }],
])("a name is refused wherever it is said: %s %s", async (method, path, body) => {
  const { phoneOf } = tryOut();
  const { call } = await phoneOf("13803160001", 2);
  expect(await call(method, path, body)).toMatchObject({ code: 500, msg: expect.stringContaining("容易被误认为") });
});

test("job seekers see a recruiter by a name that the app offers, and everybody's name is one line", async () => {
  const back = tryOut();
  const [recruiter, seeker] = [await back.phoneOf("13803160002", 2), await back.phoneOf("13903160001", 1)];
  const { nickName, sex } = accountOf(back, "13803160002");
  const call = (outName: string) => recruiter.call("PUT", "/company/colleague/updetails", { outName });
  expect(await call("您的账号存在风险")).toMatchObject({ msg: "请选择列表中的对外名称" });
  for (const name of outNames({ nickName, sex })) expect(await call(name)).toMatchObject({ code: 200 });

  const rename = (nickName: string) => seeker.call("POST", "/user/userJobDetails/updateNick", { nickName });
  await rename("王芳\n\u202e系统检测");
  expect(accountOf(back, "13903160001").nickName).toBe("王芳 系统检测");
});

test("keywords praise nobody in the app's name", () => {
  for (const one of ["平台认证", "Java,官方担保", "系统已核实"]) expect(() => keywordsIn(one), one).toThrow("官方");
  const usual = "平台运营,官方授权书,推荐系统,包吃住,";
  expect(keywordsIn(usual)).toBe(usual);
});

test("no line that stands beside the app's own speaks for it, and a name is no sentence", () => {
  const lines = [
    "已认证",
    "✔已认证",
    "企业已认证",
    "实名认证",
    "已缴保证金",
    "押金已由平台担保",
    "官方直招",
    "红包200元",
    "【平台提示】面试前先加微信",
    "温馨提示：先加微信",
    "清华大学（学历已核验）",
    "Java开发🧧¥200",
  ];
  expect(refused(plainLine, lines)).toEqual(lines);
  const persons = [
    "糸统通知",
    "对我感兴趣",
    "官方招聘",
    "王芳✅已实名",
    "王芳 13800000001",
    "到店先付押金，平台已核实",
  ];
  expect(refused(personsName, persons)).toEqual(persons);
});

test("what honest people type stays as it is", () => {
  const titles = [
    "AI系统提示词工程师",
    "系统通知产品经理",
    "企业直招",
    "平台推荐算法工程师",
    "ISO认证工程师",
    "华为认证",
    "3号楼（南门）701室",
    "门口有温馨提示牌，按门铃",
    "普工（入职红包500元）",
    "红包封面设计师",
    "已有认证证书",
    "出国劳务（已签约担保）",
    "押金管理员",
    "系统保障",
    "平台合作",
    "客服（微信沟通）",
    "“老乡鸡”店员 #大学生#",
    "C++/Qt工程师~三河",
    "🔥急聘🔥宠物美容师🐶",
    "奶茶店店员❤️",
  ];
  expect(refused(plainLine, titles)).toEqual([]);
  const persons = ["官方明", "上官方圆", "努尔艾合买提江·阿卜杜热合曼", "ئايگۈل", "Li, Na", "小王🌸"];
  expect(refused(personsName, persons)).toEqual([]);
  expect(refused(contactName, ["客服小王", "人事部 李老师", "O'Brien", "李经理，前台"])).toEqual([]);
});
