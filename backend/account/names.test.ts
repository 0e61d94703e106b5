/*
 * Tests the two name checks, which throw when they refuse something, from both sides: imitations
 * of the app must all fail, and the names, jobs and companies of the sample data must all pass. A
 * rule made stricter therefore shows at once which ordinary names it would hit. The later tests go
 * through the API, to see that the routes apply the checks, tidy a name into one line, and let
 * text that is already stored be saved again unchanged.
 */
import { expect, test } from "vitest";
import { Category } from "../../src/shared/codes.ts";
import { dictionaries } from "../reference/dictionaries.ts";
import { posts } from "../reference/occupations.ts";
import { accountOf, newBackend, tryOut } from "../testing.ts";
import { personsName, plainLine } from "./names.ts";

/**
 * Returns the names that the check throws on, in their order. Duplicates are dropped and empty
 * values skipped, so a list equals its result only if each of its names is refused.
 */
const refused = (check: (name: string) => void, names: Iterable<string | null | undefined>) =>
  [...new Set(names)].filter((name) => {
    try {
      if (name) check(name);
      return false;
    } catch {
      return true;
    }
  });

test("nobody writes as the app, nor is called as its offices are or by a phone number", () => {
  // The app's name plain, with spaces, a dot and a zero-width character inside, in traditional
  // characters, in full-width letters, and within a longer phrase.
  const app = ["汐岚职选", "汐 岚·职\u200b选客服", "夕嵐職選小助手", "ＸｉＬａｎ Zhixuan", "已通过汐岚职选认证"];
  expect(refused(plainLine, app)).toEqual(app);
  // Persons are held to more than lines are: titles of an office and a phone number split by
  // hyphens are refused too.
  const persons = [...app, "平台客服", "官 方 客 服", "官方客服小王", "系統通知", "平台审核员", "王芳 138-0000-0001"];
  expect(refused(personsName, persons)).toEqual(persons);
});

test("what people, their work and their companies are called is no such name", () => {
  const { world } = newBackend();
  const accounts = world.account.accounts.look();
  const companies = world.market.companies.look();
  const seniors = companies.flatMap((company) => company.seniors);
  // Near misses on purpose: 上官方 is the surname 上官 with the given name 方, so finding 官方 somewhere
  // in a name can't be enough to refuse it.
  const persons = [
    ...accounts.flatMap(({ nickName, recruiter }) => [nickName, recruiter?.outName, recruiter?.company.realName]),
    ...seniors.map(({ name }) => name),
    ...["官方", "上官方", "上官方圆", "努尔艾合买提江·阿卜杜热合曼", "ئايگۈل", "Li, Na", "汐岚", "客服小王"],
    ...["小王🌸20030512", "系统工程师老李"],
  ];
  expect(refused(personsName, persons)).toEqual([]);

  // 平台客服 and 平台审核员 pass here as the names of jobs, though the test above has them refused as the
  // names of persons.
  const lines = [
    ...posts.flatMap(({ name, remark }) => [name, ...(remark?.split("、") ?? [])]),
    ...dictionaries.get(Category.duty)!.map(({ name }) => name),
    ...accounts.map(({ recruiter }) => recruiter?.outPost),
    ...seniors.map(({ post }) => post),
    ...companies.flatMap(({ name, abbreviation }) => [name, abbreviation]),
    ...world.market.posts.look().map(({ title }) => title),
    ...["保姆（需已通过实名认证）", "平台公告文案", "系统提醒服务顾问", "平台审核员", "平台客服", "学历认证"],
    ...["李经理 分机80123", "自己核实单据", "廊坊汐岚科技有限公司", "门口有温馨提示牌，按门铃"],
  ];
  expect(refused(plainLine, lines)).toEqual([]);
});

test.each([
  ["POST", "/user/userJobDetails/updateNick", { nickName: "汐岚职选" }],
  ["PUT", "/company/colleague/updetails", { outName: "官方客服" }],
  ["PUT", "/user/set/changePost", { outPost: "汐岚职选审核员" }],
  ["POST", "/user/contact", { name: "汐岚职选客服", phone: "13800000000" }],
])("a name is refused wherever it is said: %s %s", async (method, path, body) => {
  const { phoneOf } = tryOut();
  const { call } = await phoneOf("13803160001", 2);
  expect(await call(method, path, body)).toMatchObject({ code: 500, msg: expect.stringMatching("汐岚职选|平台客服") });
});

// The email is stored first. What an account already holds in one field must not excuse the same
// text in another.
test("nobody takes a name that was only let through elsewhere, as an email address", async () => {
  const { phoneOf } = tryOut();
  const { call } = await phoneOf("13803160001", 2);
  const name = "13800000001@a.cn";
  expect(await call("POST", "/user/userJobDetails/update", { email: name })).toMatchObject({ code: 200 });
  expect(await call("POST", "/user/userJobDetails/updateNick", { nickName: name })).toMatchObject({ code: 500 });
  expect(await call("PUT", "/company/colleague/updetails", { outName: name })).toMatchObject({ code: 500 });
});

test("everybody's name is one line", async () => {
  const back = tryOut();
  const { call } = await back.phoneOf("13903160001", 1);
  // The line break ends up as one space, and the invisible character that reverses the writing
  // direction is dropped.
  await call("POST", "/user/userJobDetails/updateNick", { nickName: "王芳\n\u202e系统检测" });
  expect(accountOf(back, "13903160001").nickName).toBe("王芳 系统检测");
});

test("a record keeps what it holds, also if nobody could write it anew", async () => {
  const back = tryOut();
  const { call } = await back.phoneOf("13803160001", 2);
  const { id: belonger, recruiter } = accountOf(back, "13803160001");
  const post = back.world.market.posts
    .where("belonger", belonger)
    .find(({ type, status }) => type === 0 && status === 1)!;
  const address = back.world.market.companies.get(recruiter!.corporationId!)!.addresses[0]!;
  const old = "汐岚职选推荐";
  // Written straight into the rows, past the checks, as text from before a rule would be.
  Object.assign(post, { title: old, tag: old });
  Object.assign(address, { details: old, maker: belonger });
  back.store.commit();

  // The route takes the duty and the address under other names than the row does; everything else
  // is sent back as it is stored.
  const { id, duty: postDuty, addressId: postAddressId, ...words } = post;
  const save = (changes: object) =>
    call("POST", "/post/publishPost/update", { ...words, id, postDuty, postAddressId, maximumMoney: 99, ...changes });
  expect(await save({})).toMatchObject({ code: 200 });
  // The changed salary proves that the update was carried out, not merely answered with success.
  expect(back.world.market.posts.peek(id)).toMatchObject({ title: old, maximumMoney: 99 });
  // Only unchanged text is let through: with one more tag the field is checked as a whole, and the
  // old words in it are refused.
  expect(await save({ tag: `${old},双休` })).toMatchObject({ code: 500 });

  const { mapDetails, lat, lon } = address;
  const move = (details: string) =>
    call("PUT", "/company/address/update", { addrId: address.id, details, mapDetails, lat, lon, community: "南门" });
  // Here `community` is sent along while `details` stays the same; two more characters in
  // `details` are enough for a refusal.
  expect(await move(old)).toMatchObject({ code: 200 });
  expect(await move(`${old}2楼`)).toMatchObject({ code: 500 });
});
