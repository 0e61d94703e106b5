import { expect, test } from "vitest";
import { PostFilterSelectModel } from "@/model/post_filter_select_model";
import { posts } from "../reference/occupations.ts";
import { oneTown } from "../testing.ts";

test.for([
  ["talent_search.ts", "/resume/resumeNotes/getListByScore", "13803160001", 2, "talentWishes"],
  ["post_search.ts", "/post/publishPost/getListByHome", "13903160001", 1, "postWishes"],
] as const)("%s follows all that its filter asks for", async ([file, path, phone, dignity, wishes]) => {
  const { call } = await oneTown().phoneOf(phone, dignity);
  const leftOutBy = async (filter: object) => (await call("POST", path, { key: "拖车司机", ...filter })).data?.leftOut;
  const ignored: string[] = [];
  for (const wish of Object.keys(new PostFilterSelectModel()[wishes])) {
    const answers = await Promise.all([1, 99, -1, [-1]].map((value) => leftOutBy({ [wish]: value }))); // one of them suits nobody
    if (!answers.includes("")) ignored.push(wish);
  }
  expect(ignored, `In backend/market/${file}, filterIn has to read these, and LIST to follow them`).toEqual([]);
});

/** Where the lists of posts and of talents stand. */
const [POSTS, TALENTS] = ["/post/publishPost/getListByHome", "/resume/resumeNotes/getListByScore"];

test("a list tells what its filter leaves out, and never that it isn't there", async () => {
  const town = oneTown();
  const [seeker, recruiter] = [await town.phoneOf("13903160001", 1), await town.phoneOf("13803160001", 2)];
  const lackingIn = async (path: string, wishes: object) => {
    const { call } = path === POSTS ? seeker : recruiter;
    const { total, list, notFound, leftOut } = (await call("POST", path, wishes)).data;
    expect(list.length > 0, JSON.stringify(wishes)).toBe(total > 0 && leftOut !== "");
    return { notFound, leftOut };
  };
  const [none, pay, scale] = [{}, { lowestMoney: 12, maximumMoney: 20 }, { scale: 2 }];
  const [accountant, towing] = ["会计", "拖车司机"].map((name) => posts.find((post) => post.name === name)!);
  const driver = { postId: towing!.code, sideline: false };
  const ownPost = (await recruiter.call("GET", "/post/publishPost/getListByUserIdSort")).data[0].id;
  for (const [path, wishes, filter, notFound, leftOut] of [
    [POSTS, { key: "保洁" }, none, null, null],
    [POSTS, { key: "保洁" }, pay, null, ""],
    [POSTS, { key: "服务员" }, pay, null, "服务员"], // there is only a 殡仪服务员
    [POSTS, { key: "会计" }, pay, null, null], // a 税务会计 will do
    [POSTS, { key: "qqzzz" }, pay, null, null],
    [POSTS, { key: "服务员 18000" }, none, "18000", null],
    [POSTS, { key: "服务员 18000" }, scale, "18000", null],
    [POSTS, { key: "会计 30000" }, { background: 3 }, null, "30000"],
    [POSTS, { key: "会计 5000到7000" }, pay, null, "5000到7000"],
    [POSTS, { key: "北京 5000到7000" }, pay, null, null],
    [POSTS, { key: "会计 10000" }, pay, null, null], // which is at least so much
    [TALENTS, { key: "会计 5000到7000" }, pay, null, "5000到7000"],
    [POSTS, driver, none, null, null],
    [POSTS, { ...driver, postId: accountant!.code, red: true }, none, "会计红包岗", null],
    [POSTS, driver, { lowestMoney: 50 }, null, "拖车司机"],
    [POSTS, { ...driver, pageNum: 2, pageSize: 1 }, { lowestMoney: 50 }, null, null],
    [POSTS, { ...driver, latitude: 39.98, longitude: 117.07 }, { distance: 1 }, null, "拖车司机"],
    [TALENTS, { key: "会计" }, none, null, null],
    [TALENTS, { key: "会计" }, { lowestMoney: 50 }, null, ""],
    [TALENTS, { key: "30K", postId: ownPost }, { startWorkDate: 1 }, null, "30k"],
    [TALENTS, { postId: ownPost }, none, null, null],
    [TALENTS, { postId: ownPost }, { maxBackground: 7 }, null, ""],
  ] as const)
    expect(await lackingIn(path, { ...wishes, ...filter }), JSON.stringify([wishes, filter])).toEqual({
      notFound,
      leftOut,
    });
});
