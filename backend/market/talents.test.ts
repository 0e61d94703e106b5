import { expect, test, vi } from "vitest";
import type { Flag } from "../account/world.ts";
import { DAY } from "../clock.ts";
import { AtWork } from "../props/at_work.ts";
import { nearness } from "../reference/near_work.ts";
import { posts as kinds } from "../reference/occupations.ts";
import { accountOf, type Envelope, oneTown } from "../testing.ts";
import { resumeScore } from "./score.ts";
import { noMarks } from "./world.ts";

type Row = Envelope["data"];

async function asRecruiter() {
  const backend = oneTown();
  const { call } = await backend.phoneOf("13803160001", 2);
  const find = async (wishes: object = {}) =>
    (await call("POST", "/resume/resumeNotes/getListByScore", { pageSize: 100, ...wishes })).data;
  const posts = (await call("GET", "/post/publishPost/getListByUserIdSort")).data as { id: number }[];
  return { ...backend, call, find, posts };
}

const reader = asRecruiter();
const works = ({ workExperienceList }: Row) => JSON.stringify(workExperienceList);

test.for<[string, object, (talent: Row) => boolean]>([
  ["education", { maxBackground: 5 }, (talent) => talent.maxBackground >= 5],
  ["being a fresh graduate", { startWorkDate: 1 }, (talent) => talent.startWorkDate === ""],
  ["experience", { startWorkDate: 6 }, (talent) => Date.parse(talent.startWorkDate) < Date.parse("2017")], // `oneTown` is of 2026
  [
    "salary",
    { lowestMoney: 8, maximumMoney: 12 },
    (talent) => talent.lowestMoney < 12 && !(talent.maximumMoney <= 8 && talent.maximumMoney > 0),
  ],
  [
    "salary without a top",
    { lowestMoney: 20, maximumMoney: 0 },
    (talent) => talent.maximumMoney > 20 || talent.maximumMoney === 0,
  ],
  ["what they are up to", { jobWantedStatus: 0 }, (talent) => talent.jobWantedStatus === 0],
  ["a skill", { key: "Photoshop" }, (talent) => works(talent).includes("Photoshop")],
])("talents are found by %s", async ([, wishes, fits]) => {
  const { find } = await reader;
  const { list, total } = await find(wishes);
  expect(total).toBeGreaterThan(0);
  expect(total).toBeLessThan((await find()).total);
  expect(list.filter((talent: Row) => !fits(talent))).toEqual([]);
});

test("whoever hasn't said since when they work is no fresh graduate", async () => {
  const { call, find, world } = await asRecruiter();
  const graduates = async () =>
    (await Promise.all([find({ startWorkDate: 1 }), find({ key: "应届生" })])).map(({ total }) => total);
  const [{ userId }] = (await find({ startWorkDate: 1 })).list;
  const before = await graduates();
  world.account.accounts.get(userId)!.startWorkDate = null;
  expect(await graduates()).toEqual(before.map((total) => total - 1));
  const { data } = await call("POST", "/resume/resumeNotes/getResumeNotes", { jobUserId: userId });
  expect(data.startWorkDate).toBeNull();
});

test("whoever hasn't said since when they work is found by their first job", async () => {
  const { find, world } = await asRecruiter();
  const experienced = async () => (await find({ startWorkDate: 6 })).total;
  const before = await experienced();
  const [{ userId }] = (await find({ startWorkDate: 6 })).list;
  world.account.accounts.get(userId)!.startWorkDate = null;
  expect(await experienced()).toBe(before);
  world.market.resumes.get(userId)!.works = [];
  expect(await experienced()).toBe(before - 1);
});

test("a keyword finds talents of every trade, whoever has had the post of that name first, then who comes nearest to the recruiter's", async () => {
  const { find, posts, world } = await reader;
  const { category } = world.market.posts.get(posts[0]!.id)!;
  const key = "英语六级";
  const found = await find({ postId: posts[0]!.id, key, search: true });
  expect(found.total).toBe((await find({ key })).total);
  const isNear = found.list.map(({ postId }: Row) => Math.floor(postId / 10000) === Math.floor(category / 10000));
  expect(isNear).toEqual([...isNear].sort((a, b) => Number(b) - Number(a)));
  expect(new Set(isNear).size).toBe(2);
  const [electrician] = (await find({ postId: posts[0]!.id, key: "电工" })).list;
  const jobs = electrician.workExperienceList.map(({ postName }: Row) => postName);
  expect([electrician.postName, ...jobs]).toContain("电工");
});

test("somebody who hides what they look for is not found by it", async () => {
  const { find, world } = await asRecruiter();
  const [{ userId, nickName, postName, lowestMoney }] = (await find({ lowestMoney: 1 })).list;
  const isFound = async (wishes: object) =>
    (await find({ key: nickName, ...wishes })).list.some((talent: Row) => talent.userId === userId);
  world.market.resumes.get(userId)!.works = [];
  const asked = [{}, { lowestMoney }, { key: postName }];
  expect(await Promise.all(asked.map(isFound))).toEqual([true, true, true]);
  world.account.accounts.get(userId)!.jobSeeker!.privacy.hideJobPreferencesFormBoss = 1;
  expect(await Promise.all(asked.map(isFound))).toEqual([true, false, false]);
});

test("whoever hides what they look for stands in the list of a post by what they have done", async () => {
  const { find, posts, world } = await asRecruiter();
  const postId = posts[0]!.id;
  const [{ userId }] = (await find({ postId })).list;
  const isFound = async () => (await find({ postId })).list.some((talent: Row) => talent.userId === userId);
  world.account.accounts.get(userId)!.jobSeeker!.privacy.hideJobPreferencesFormBoss = 1;
  const [work] = world.market.resumes.get(userId)!.works;
  world.market.resumes.get(userId)!.works = [];
  expect(await isFound()).toBe(false);
  world.market.resumes.get(userId)!.works = [{ ...work!, postId: world.market.posts.get(postId)!.category }];
  expect(await isFound()).toBe(true);
});

test("a post's recruiter sees first who looks for that work, then who looks for what is nearest to it", async () => {
  const { find, posts, world } = await asRecruiter();
  const { code } = kinds.find(({ name }) => name === "幼儿园教师")!;
  world.market.posts.get(posts[0]!.id)!.category = code;
  const { list } = await find({ postId: posts[0]!.id });
  const near = list.map((talent: Row) => Math.max(2, nearness(talent.postId, code)));
  expect(near).toEqual(near.toSorted((a: number, b: number) => b - a));
  expect(list.slice(0, 10).map(({ postName }: Row) => postName)).toContain("保育员");
});

test.for([
  ["of a post", 0, ""],
  ["by a word", null, "英语六级"],
] as const)(
  "whoever hasn't been here for 90 days stands behind all others who fit in a list %s, unless that would tell",
  async ([, nth, key]) => {
    const { find, posts, world, clock } = await asRecruiter();
    const wishes = { key, postId: nth === null ? 0 : posts[nth]!.id };
    const ids = async () => {
      const pages = await Promise.all([1, 2, 3, 4, 5, 6].map((pageNum) => find({ ...wishes, pageNum })));
      const fitting = pages.flatMap(({ list }) => list).filter(({ otherWork }: Row) => !otherWork);
      return fitting.map(({ userId }: Row) => userId);
    };
    const [gone, hiding, ...others] = await ids();
    expect(others.length).toBeGreaterThan(2);
    for (const id of [gone, hiding]) world.account.accounts.get(id)!.lastSeen = clock.now() - 90 * DAY;
    world.account.accounts.get(others[0])!.lastSeen = clock.now() - 89 * DAY;
    world.account.accounts.get(hiding)!.jobSeeker!.privacy.hideActivityFromBoss = 1;
    expect(await ids()).toEqual([hiding, ...others, gone]);
  },
);

test("who is found by pay wants that for the work that their row shows", async () => {
  const { find } = await reader;
  const pays = { lowestMoney: 5, maximumMoney: 7 };
  const found = await Promise.all(kinds.slice(0, 200).map(({ name }) => find({ key: name, ...pays })));
  const rows: Row[] = found.flatMap(({ list }) => list);
  expect(rows.length).toBeGreaterThan(50);
  expect(rows.filter((one) => one.maximumMoney > 0 && (one.lowestMoney >= 7 || one.maximumMoney <= 5))).toEqual([]);
});

test("a talent stands in the list of a post for that post, and is no stranger once a chat card was used", async () => {
  const { call, find, posts } = await asRecruiter();
  const [post, other] = posts as [Row, Row];
  const { list } = await find({ postId: post.id });
  expect(new Set(list.map(({ positionId }: Row) => positionId))).toEqual(new Set([post.id]));
  const { userId, nickName } = list.find(({ isFirstChat }: Row) => isFirstChat);
  await call("POST", "/prop/use", { contacts: userId, type: "CHAT" });
  const seen = async (postId: number) =>
    (await find({ postId, key: nickName })).list.find((talent: Row) => talent.userId === userId)?.isFirstChat;
  expect([await seen(post.id), await seen(0)]).toEqual([false, false]);

  const mark = { type: 1, status: 1, jobUserId: userId, positionId: post.id, reason: "" };
  await call("POST", "/alternately/inappropriate/doInappropriate", mark);
  expect([await seen(post.id), await seen(other.id)]).toEqual([undefined, false]);
});

test("a recruiter who looks for work too is neither found by themself nor pays for a chat with themself", async () => {
  const { call, find, world } = await asRecruiter();
  const [{ userId }] = (await find()).list;
  const me = accountOf({ world }, "13803160001");
  me.jobSeeker = world.account.accounts.get(userId)!.jobSeeker;
  world.market.resumes.set(me.id, { ...world.market.resumes.get(userId)!, userId: me.id });
  expect((await find({ key: me.nickName })).list.filter((talent: Row) => talent.userId === me.id)).toEqual([]);
  expect((await call("POST", "/prop/use", { contacts: me.id, type: "CHAT" })).msg).toBe("该求职者不存在或已隐藏简历");
});

test("where nobody has refreshed theirs the better resume comes first, also right after it has become so", async () => {
  const { find, world, store, ...back } = await asRecruiter();
  const refreshed = new AtWork({ ...back, world, store }).refreshed();
  const scores = async () => {
    const ids: number[] = (await find()).list.map(({ userId }: Row) => userId);
    const plain = ids.filter((id) => !refreshed.has(id));
    return plain.map((id) => [resumeScore(world, world.account.accounts.get(id)!).score, id] as const);
  };
  const before = await scores();
  expect(before.map(([score]) => score)).toEqual(before.map(([score]) => score).sort((a, b) => b - a));
  const [, last] = before.at(-1)!;
  const { works, projects, educations } = world.market.resumes.get(before[0]![1])!;
  Object.assign(world.market.resumes.get(last)!, { works, projects, educations, personalStrength: "认真" });
  Object.assign(world.account.accounts.get(last)!, { wechat: "a", email: "a@example.com", startWorkDate: "2020-01" });
  world.chat.resumeFiles.set(last, [{}] as never);
  store.commit();
  expect((await scores())[0]).toEqual([100, last]);
});

test("whoever hides from a company stays out of its list and leaves it whole, whatever they send", async () => {
  const backend = await asRecruiter();
  const { call } = await backend.phoneOf("13903160001", 1);
  const resume = () => backend.world.market.resumes.get(accountOf(backend, "13903160001").id)!;
  const { total } = await backend.find();
  const work = { corporationName: "三河弘远科技有限公司", postName: "电工", thenStartTime: "2020-01", endThisDay: 1 };
  for (const otherCorporationIds of ["x", "[", "null", "1e999"]) {
    resume().works = [];
    await call("POST", "/resume/workExperience/save", { ...work, shieldCorporation: 1, otherCorporationIds });
    expect((await backend.find()).total, otherCorporationIds).toBe(total - 1);
  }
});

test("a search answers as if whoever hides from the recruiter weren't there", async () => {
  const { find, world } = await asRecruiter();
  const { accounts } = world.account;
  const nickName = "萧紫萱";
  const [{ userId }] = (await find({ key: nickName })).list;
  const ask = async () => {
    const { total, notFound } = await find({ key: `${nickName} 本科` });
    return { total, notFound };
  };
  const { privacy } = accounts.get(userId)!.jobSeeker!;
  const hide = (homepageHideResume: Flag, hideResumeFromBoss: Flag) =>
    Object.assign(accounts.get(userId)!.jobSeeker!.privacy, { ...privacy, homepageHideResume, hideResumeFromBoss });
  hide(1, 0);
  accounts.get(userId)!.nickName = "";
  const nobody = await ask();
  expect(nobody.notFound).toBe(nickName);
  accounts.get(userId)!.nickName = nickName;
  expect(await ask()).toEqual(nobody);
  hide(0, 1);
  expect(await ask()).toEqual(nobody);
  hide(0, 0);
  world.market.marks.set(userId, { ...noMarks(), shielded: { 1001: { at: 0 } } });
  expect(await ask()).toEqual(nobody);
});

test("a large town is asked in portions, between which others are answered, and its lists are the same", async () => {
  const { find, store, world } = await asRecruiter();
  const wishes = [{}, { latest: true, pageNum: 2 }, { activity: true }, { maxBackground: 5 }, { lowestMoney: 8 }];
  const asked = ["", "全职"].flatMap((key) => wishes.map((one) => ({ key, pageSize: 20, ...one })));
  const lists = async () => {
    const replies = await Promise.all(asked.map(find));
    return replies.map(({ list, total }) => ({ total, ids: list.map(({ userId }: Row) => userId) }));
  };
  const [{ userId }] = (await find({ key: "全职" })).list;
  world.account.accounts.get(userId)!.lastSeen = 1; // stands last
  const before = await lists();
  // They stand before all others in the tables, and behind them in the lists.
  const many = "WITH RECURSIVE many(id) AS (SELECT 5000 UNION ALL SELECT id + 1 FROM many WHERE id < 10499)";
  store.run(`${many} INSERT INTO seekers SELECT id, 0, 1, 0, 0, 0, 3, 9, 0 FROM many`);
  store.run(`${many} INSERT INTO wishes SELECT id, -1, -1, -1, 0, 0, 0, 1 FROM many`);
  store.run(`${many} INSERT INTO seeker_words (rowid, text) SELECT id, '全职' FROM many`);
  const yielding = vi.spyOn(store, "yieldLock");
  expect(await lists()).toEqual(before.map(({ total, ids }) => ({ total: total + 5500, ids })));
  expect(yielding.mock.calls.length).toBeGreaterThanOrEqual(2 * asked.length);
});
