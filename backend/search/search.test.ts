import { expect, test } from "vitest";
import { areaAbove } from "../reference/areas.ts";
import { kinds, postOf } from "../reference/occupations.ts";
import { type Envelope, tryOut } from "../testing.ts";

type Row = Envelope["data"];

async function searches() {
  const backend = tryOut();
  const seeker = await backend.phoneOf("13903160001", 1);
  const recruiter = await backend.phoneOf("13803160001", 2);
  const posts = async (key: string): Promise<Row[]> =>
    (await seeker.call("POST", "/post/publishPost/getListByHome", { key, search: true })).data.list;
  const talents = async (key: string): Promise<Row[]> =>
    (await recruiter.call("POST", "/resume/resumeNotes/getListByScore", { key, search: true, pageSize: 10 })).data.list;
  return { ...backend, posts, talents };
}
const ready = searches();

const first = (rows: readonly Row[]) => [...new Set(rows.slice(0, 4).map(({ postName }) => postName))];

test.for<[typed: string, kind: string]>([
  ["看大门", "保安"],
  ["保洁阿姨", "保洁"],
  ["急聘：电焊工！", "焊工"],
  ["我想找一份修车的工作", "汽修工"],
  ["ＪＡＶＡ", "Java"],
  ["打扫办公室，50岁以上能干的", "保洁"],
  ["收银圆", "收银员"],
  ["幼师 双休", "幼儿园教师"],
  ["电工", "电工"], // not 弱电工程师
])("%s finds %s first, among posts and talents", async ([typed, kind]) => {
  const { posts, talents } = await ready;
  expect(first(await posts(typed))).toEqual([kind]);
  expect((await talents(typed))[0].postName).toBe(kind);
});

test("what stands in a post is found: place, terms and benefits; all of it first, nothing that only shares a common word", async () => {
  const { posts, world } = await ready;
  const near = await posts("燕郊");
  const quarterOf = ({ id }: Row) => {
    const { companyId, addressId } = world.market.posts.peek(id)!;
    const address = world.market.companies.peek(companyId)!.addresses.find((one) => one.id === addressId)!;
    return areaAbove(address.areaId, "QUARTER")?.name;
  };
  expect(new Set(near.map(quarterOf))).toEqual(new Set(["燕郊"]));
  const paid = await posts("日结");
  expect([paid.length > 0, paid.every(({ settlementMethod }) => settlementMethod === 1)]).toEqual([true, true]);
  const waiters = (await posts("兼职服务员")).map(({ type }) => type);
  expect(waiters).toContain(0);
  expect(waiters).toEqual(waiters.toSorted((a, b) => b - a));
  const either = new Set(
    (await posts("会计、焊工")).map(({ id }) => postOf(world.market.posts.peek(id)!.category)!.name),
  );
  expect([...either]).toEqual(expect.arrayContaining(["会计", "焊工"]));
  expect(await posts("查无此岗xyz")).toEqual([]);
});

test("a word that stands only in a post's text finds it where nothing else does", async () => {
  const { posts, world, store } = await searches();
  const [id] = world.market.posts.entries().find(([, { status }]) => status === 1)!;
  await store.turn(async () => {
    world.market.posts.get(id)!.duty = "招退休返聘人员，会说侗语";
    return true;
  }, "a recruiter");
  expect((await posts("侗语")).map((post) => post.id)).toEqual([Number(id)]);
});

test.for<[typed: string, kind: string]>([
  ["电焊工", "焊工"],
  ["程序员 ", "软件工程师"],
  ["带孩子", "育婴师"],
  ["汽车修理工", "汽修工"],
  ["卖珠宝", "珠宝销售"],
])("where a kind of work is chosen, %s offers %s first", ([typed, name]) => {
  expect(kinds.find(typed)[0]?.name).toBe(name);
});

test("a long text that names no kind of work offers none", () => {
  expect(kinds.find("../list?category=47")).toEqual([]);
});
