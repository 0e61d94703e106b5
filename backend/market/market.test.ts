/*
 * Drives the job market's operations as its two sides meet them: a job seeker who searches, opens
 * and hides posts, and a recruiter who publishes posts and reads resumes. Two helpers start a
 * backend, sign one phone in and return the backend with shortcuts, so a test can send requests as
 * one person and pass another's token to see what the other side reads. Between requests the tests
 * reach straight into the world's tables, either to set up a state that would take many steps or
 * to check an effect that no answer shows. Time moves through the backend's clock, which lets
 * daily limits, last days and pauses be tried without waiting. Tests that change posts, accounts
 * or marks start their own backend; the one that is shared serves reading alone.
 */
import { describe, expect, test } from "vitest";
import { distanceText } from "../../src/shared/distance_text.ts";
import { openSession } from "../account/accounts.ts";
import { cancelAccount } from "../account/cancel_account.ts";
import { DAY, MINUTE, stamp } from "../clock.ts";
import { moveCoins } from "../coins/coins.ts";
import { ownCompanyRoutes } from "../company/routes.ts";
import { payersFor } from "../interviews/envelopes.ts";
import { Cards } from "../props/cards.ts";
import { give } from "../props/owners.ts";
import { areaAbove, SERVICE_AREA } from "../reference/areas.ts";
import { posts as categories, tradeOf } from "../reference/occupations.ts";
import { referenceRoutes } from "../reference/routes.ts";
import { Store } from "../store/store.ts";
import { Members } from "../team/members.ts";
import { accountOf, askOddly, deskEntries, type Envelope, imLogin, oddBodies, tryOut } from "../testing.ts";
import { openWorld } from "../world.ts";
import { activityOf } from "./market.ts";
import { marketRoutes } from "./routes.ts";
import { seedMarket } from "./sample/world.ts";
import { pauseUnwatched } from "./unwatched.ts";
import { noMarks, type Post, type Resume } from "./world.ts";

/**
 * This phone starts with no profile: the test of a new job seeker finds it at step 2 right after
 * it signs in. Tests that need a seeker with works or expectations already on their resume sign in
 * the number beginning with 1390316 instead.
 */
const SEEKER = "13900000001";
/** The first sample company's administrator, and somebody of another company. */
const ADMINISTRATOR = "13803160001";
/**
 * Where the seeker stands when a wish concerns distance. It is spread into both the filter by
 * kilometres and the order by nearness, so the two measure from the same point.
 */
const HERE = { latitude: 39.9829, longitude: 117.0783 };
/**
 * The list of posts that seekers read. Recruiter tests ask for it too, with a seeker's token, to
 * see whether a change has reached the other side.
 */
const HOME = "/post/publishPost/getListByHome";
/**
 * Serves both sides. Type 3 with a `positionId` is a seeker waving a post away, type 1 with a
 * `jobUserId` is a recruiter finding a talent unsuitable; status 1 sets the mark and status 0
 * takes it back.
 */
const MARK = "/alternately/inappropriate/doInappropriate";

type Row = Envelope["data"];

/**
 * Signs a phone in as a job seeker (role 1). The returned `call` replaces the backend's own, which
 * stays reachable as `callAs` and takes the token as its last argument; mixing them up would send
 * a request as the wrong person.
 */
async function asSeeker(phone = SEEKER) {
  const world = tryOut();
  const { call } = await world.phoneOf(phone, 1);
  // The wishes are spread last, so a test can override the page and its size: `{ pageSize: 7 }`
  // asks for 7 rows, and without it the first 100 come.
  const find = async (wishes: object) => (await call("POST", HOME, { pageNum: 1, pageSize: 100, ...wishes })).data;
  return { ...world, call, callAs: world.call, find, userId: accountOf(world, phone).id };
}

/**
 * Signs a phone in as a recruiter (role 2) and picks the people and posts that the tests need: a
 * colleague, the recruiter's own posts and one of another company. By default that is an
 * administrator; one test passes a plain member's phone instead.
 */
async function asRecruiter(phone = ADMINISTRATOR) {
  const world = tryOut();
  const { token, call } = await world.phoneOf(phone, 2);
  const { userId, corporationId } = (await call("GET", "/user/info")).data.info;
  const { account, market } = world.world;
  const team = account.accounts.where("recruiter.corporationId", corporationId);
  // Somebody else of the same company. The `!` rests on the sample giving that company at least
  // two recruiters.
  const colleague = team.find(({ id }) => id !== userId)!;
  const { posts } = market;
  // Picked once at the start. Tests that follow a post through changes read it again by its id
  // with `posts.get` or `posts.peek`.
  const mine = posts.where("belonger", userId);
  // The company's id arrives from `/user/info` as text, so the post's `companyId` is made text as
  // well before the two are compared; a strict comparison of mixed types would let the recruiter's
  // own post pass for a foreign one.
  const foreign = posts.look().find((post) => String(post.companyId) !== corporationId)!;
  return { ...world, token, call, callAs: world.call, userId, corporationId, colleague, mine, foreign };
}

// Seeds two separate in-memory stores at the same moment and compares their whole contents.
// Anything in the seeding that depended on chance or on the real clock would make the two differ.
test("the sample market is the same at every start, large enough and true to itself", () => {
  const now = Date.parse("2026-06-01T10:00:00");
  const sample = () => {
    const world = openWorld(new Store(":memory:", false));
    seedMarket(world, now);
    const { companies, posts, resumes } = world.market;
    return { companies: companies.look(), posts: posts.look(), resumes: resumes.look() };
  };
  const { companies, posts, resumes } = sample();
  expect(sample()).toEqual({ companies, posts, resumes });

  expect(companies.length).toBeGreaterThanOrEqual(60);
  expect(posts.length).toBeGreaterThanOrEqual(600);
  expect(resumes.length).toBeGreaterThanOrEqual(400);
  expect(new Set(companies.map(({ abbreviation }) => abbreviation)).size).toBe(companies.length);
  // Open full-time posts with a red envelope must cover each occupation in the reference.
  // Comparing the uncovered ones with an empty array makes a failure print which they are, where a
  // bare count would not.
  const red = posts.filter(({ type, status, redPacket }) => type === 0 && status === 1 && redPacket === 1);
  const offered = new Set(red.map(({ category }) => category));
  expect(categories.filter(({ code }) => !offered.has(code))).toEqual([]);
  for (const { addresses } of companies) {
    // An address names its street and also points at an area. The street found by climbing from
    // that area must be the one written, or a filter by town and the address shown would disagree.
    for (const { areaId, street, district } of addresses) {
      expect([areaAbove(areaId, "STREET")?.name, district]).toEqual([street, "三河市"]);
    }
  }
  // A post from the future would stand before whatever is published during a test and upset the
  // order by date.
  for (const post of posts) expect(post.createTime).toBeLessThanOrEqual(now);
});

describe("posts for a job seeker", () => {
  // One backend, begun once, whose promise several tests await. They only read lists from it; a
  // test that changes posts or marks must call `asSeeker` itself, or the totals compared here
  // would depend on the order of the tests.
  const reader = asSeeker();

  // Each case holds a name, the wishes sent and a check that every returned row must pass. For pay
  // from 8 to 12 the ranges must overlap: 10 to 15 fits, since 10 < 12 and 15 > 8, while 12 to 20
  // doesn't, since 12 < 12 is false. A maximum of 0 stands for open pay and fits, as do posts of
  // type 1. A null among the industries is passed over, and 300 stands for the whole group of
  // three-digit trades that start with 3. Within 2 km, the check lets rows read up to 3 km.
  test.for<[string, object, (post: Row) => boolean]>([
    ["education", { background: 5 }, (post) => post.background <= 5],
    ["experience", { startWorkDate: 3 }, (post) => [0, 2, 3].includes(post.experience)],
    ["company size", { scale: 2 }, (post) => post.scale === 2],
    ["financing", { financeStage: 7 }, (post) => post.financeStage === 7],
    ["an industry", { industryList: [101, null] }, (post) => post.trade === "101"],
    ["a group of industries", { industryList: [300] }, (post) => post.trade.startsWith("3") && post.trade.length === 3],
    [
      "pay between",
      { lowestMoney: 8, maximumMoney: 12 },
      (post) => post.type === 1 || post.maximumMoney === 0 || (post.lowestMoney < 12 && post.maximumMoney > 8),
    ],
    ["pay from", { lowestMoney: 20, maximumMoney: 0 }, (post) => post.maximumMoney > 20 || post.maximumMoney === 0],
    ["settlement", { settlementMethod: 1 }, (post) => post.type === 1 && post.settlementMethod === 1],
    ["red envelopes", { red: true }, (post) => post.redPacket === 1],
    ["a town", { areaId: SERVICE_AREA + 3 }, (post) => post.postAddress.startsWith("三河市燕顺路")],
    [
      "a distance",
      { ...HERE, distance: 2 },
      (post) => post.distance.endsWith("m") && (!post.distance.endsWith("km") || Number.parseFloat(post.distance) <= 3),
    ],
    [
      "words in any case",
      { key: "java 工程师", search: true },
      (post) => `${post.title}${post.tag}`.toLowerCase().includes("java"),
    ],
    [
      "words within a trade",
      { key: "java", postId: 10101 },
      (post) => tradeOf(10100)!.posts.some(({ name }) => name === post.postName),
    ],
  ])("are filtered by %s", async ([, wishes, fits]) => {
    const { find } = await reader;
    const { list, total } = await find(wishes);
    // Without this, an empty list would pass the check of its rows. The next expectation adds that
    // the wish leaves something out, so a filter that is ignored fails as well.
    expect(total).toBeGreaterThan(0);
    expect(total).toBeLessThan((await find({})).total);
    expect(list.filter((post: Row) => !fits(post))).toEqual([]);
  });

  test("are neither filtered by 0 nor by null", async () => {
    const { find } = await asSeeker();
    // Forms send these values for a field left untouched: 0, null and an empty text. Taken
    // literally, a distance of 0 or an education of 0 would empty the list, so the total must
    // equal that of no wishes.
    const none = {
      background: 0,
      scale: null,
      industryList: null,
      lowestMoney: 0,
      maximumMoney: null,
      distance: 0,
      key: "",
    };
    expect((await find(none)).total).toBe((await find({})).total);
  });

  // The list must fall into three blocks: the category itself, two named occupations close to it,
  // then the rest of the trade.
  test("of the category asked for come first, then what is nearest to it, then its trade", async () => {
    const { find } = await reader;
    const category = tradeOf(70300)!.posts.find(({ name }) => name === "知识产权专员")!;
    const { list } = await find({ red: true, postId: category.code });
    const own = list.filter(({ postName }: Row) => postName === category.name);
    const alike = list.filter(({ postName }: Row) => ["专利代理师", "商标代理人"].includes(postName));
    // Cuts off as many rows as the first two groups have, wherever those rows stood. The
    // comparison with the three groups put together then fails if a single row is out of its
    // block.
    const kin = list.slice(own.length + alike.length);
    expect(list).toEqual([...own, ...alike, ...kin]);
    for (const part of [own, alike, kin]) expect(part.length).toBeGreaterThan(0);
    for (const { postName } of kin) expect(tradeOf(70300)!.posts.map(({ name }) => name)).toContain(postName);
    // `toSorted` is stable, so posts of equal urgency keep the order they came in. The comparison
    // therefore demands just that urgent posts precede the others within a block.
    for (const part of [own, alike]) expect(part).toEqual(part.toSorted((a: Row, b: Row) => b.urgent - a.urgent));
  });

  // Tries both strict orders on the same posts, then closes the category's posts step by step to
  // see what the list says when nothing of that work is left.
  test("by distance or date stand strictly so, in two parts: of the category and others, which are marked", async () => {
    const { find, world } = await asSeeker();
    const { posts } = world.market;
    const { code: postId, name } = categories.find(({ name }) => name === "服务员")!;
    const [model, ...others] = posts.look().filter(({ category, type }) => category === postId && type === 0);
    // Six copies of one post, 1 to 6 ms younger than their model, give a single company more posts
    // than the list by date lets stand together. That brings the rule of three per company and
    // week into play.
    for (const id of [1, 2, 3, 4, 5, 6])
      posts.set(id, { ...model!, id, status: 1, createTime: model!.createTime + id }); // of one company
    // Turns the text shown back into a number: `parseFloat` stops at the letters, so "990m" gives
    // 990 and "1.0km" gives 1 × 1000. Rows whose rounded texts agree count as equally far.
    const metres = ({ distance }: Row) => Number.parseFloat(distance) * (distance.endsWith("km") ? 1000 : 1);
    for (const [wishes, value] of [
      [{ ...HERE, nearBy: true }, metres],
      [{ latest: true }, ({ createTime }: Row) => -Date.parse(createTime)],
    ] as const) {
      const { list: all, notFound } = await find({ ...wishes, postId });
      // Of the newest three of a company's week stand strictly so, and the others further down.
      const weekOf = ({ corporationId, createTime }: Row) =>
        `${corporationId} ${Math.floor(Date.parse(createTime) / (7 * DAY))}`;
      // A row is held back if at least three rows before it share its company and week. With seven
      // in a row from one company and week, the first three stay and the fourth to seventh are
      // held. Held rows are taken out before the order is checked, since they stand lower than
      // their date alone would put them. By distance nothing is held.
      const isHeld = (row: Row, at: number) =>
        "latest" in wishes && all.slice(0, at).filter((one: Row) => weekOf(one) === weekOf(row)).length >= 3;
      const list = all.filter((row: Row, at: number) => !isHeld(row, at));
      const [own, rest] = [false, true].map((isOther) => list.filter(({ otherWork }: Row) => otherWork === isOther));
      expect([new Set(own.map(({ postName }: Row) => postName)), notFound]).toEqual([new Set([name]), null]);
      expect(rest.length).toBeGreaterThan(0);
      // Sorts each part for itself, the asked category first, and joins them. The next lines
      // compare distances or times and the marks, not whole rows, so two posts of equal value may
      // stand either way round.
      const inOrder = [own, rest].flatMap((part) => part.toSorted((a: Row, b: Row) => value(a) - value(b)));
      expect(list.map(value)).toEqual(inOrder.map(value));
      expect(list.map(({ otherWork }: Row) => otherWork)).toEqual(inOrder.map(({ otherWork }: Row) => otherWork));
    }
    // Closes each full-time post of the category, the six copies included. What remains of it is
    // type 1, which the list then offers as other work although its name is the same; `notFound`
    // stays null until those are closed too and the name of the work comes back in it.
    for (const { id } of [model!, ...others, ...[1, 2, 3, 4, 5, 6].map((id) => ({ id }))]) posts.get(id)!.status = 0;
    const fullTime = async () => {
      const { list, notFound } = await find({ postId, sideline: false });
      return [list[0].otherWork, list[0].postName === name, notFound];
    };
    expect(await fullTime()).toEqual([true, true, null]); // the same work by the day
    for (const { id } of posts.look().filter(({ category }) => category === postId)) posts.get(id)!.status = 0;
    expect(await fullTime()).toEqual([true, false, name]);
  });

  test("with red envelopes that can be paid are as many on each page, each there once", async () => {
    const { find } = await asSeeker();
    const pages: Row[] = [];
    // The page number is worked out before the push, so it runs 1, 2, 3 until an answer calls
    // itself the last page.
    do pages.push(await find({ red: true, pageNum: pages.length + 1 }));
    while (!pages.at(-1).isLastPage);
    const found = pages.flatMap(({ list }) => list);
    // The set of totals must hold a single number, the count of rows really found. If posts whose
    // envelopes can't be paid were dropped after counting, a total would be too high and this
    // would fail.
    expect(new Set(pages.map(({ total }) => total))).toEqual(new Set([found.length]));
    expect(found.every(({ redPacket }) => redPacket === 1)).toBe(true);
    const all: Row[] = [];
    // 60 pages of 100 rows go through the whole market without the wish for envelopes. The ids
    // promising one there must be the ids the filter found. Both sides sort ids as text, which is
    // no numeric order but the same for both.
    for (let pageNum = 1; pageNum <= 60; pageNum++) all.push(...(await find({ pageNum })).list);
    const promising = all.filter(({ redPacket }) => redPacket === 1).map(({ id }) => id);
    expect(found.map(({ id }) => id).sort()).toEqual(promising.sort());
  });

  test("are found by several words, and so are their companies, though not by somebody's mail address", async () => {
    const { call, find, world } = await asSeeker();
    // This answer carries `rows` beside its code, not under `data`, so it is passed through
    // `Object` to read a field that the envelope's type doesn't offer. The key is encoded because
    // it may hold a space and Chinese characters.
    const companies = async (key: string) =>
      Object(await call("GET", `/company/searchByPost?key=${encodeURIComponent(key)}`)).rows.map(
        (company: Row) => company.corporationId,
      );
    for (const key of ["平面 设计", "java 科技"]) {
      const hiring = (await find({ key })).list.map((post: Row) => post.corporationId);
      // Guards the next line: with no company hiring, `arrayContaining` of an empty array would
      // accept whatever the search for companies gave.
      expect(hiring).not.toEqual([]);
      expect(await companies(key)).toEqual(expect.arrayContaining(hiring));
    }
    // The search for companies looks through more than their names, and an address typed in by a
    // recruiter must not be part of that. "zq" stands in the address, and the search for it must
    // come back empty.
    accountOf({ world }, ADMINISTRATOR).email = "hr@zq.example";
    expect(await companies("zq")).toEqual([]);
  });

  // Walks through one category in pages of 7. With 16 posts, for instance, that would be pages of
  // 7, 7 and 2, the third alone calling itself the last. As many different ids as the total proves
  // that no post is repeated or skipped at a page's edge.
  test("come page by page, each once", async () => {
    const { find, world } = await asSeeker();

    const category = world.market.posts.look()[0]!.category;
    const { total, pages } = await find({ postId: category, pageSize: 7 });
    const all: Row[] = [];
    for (let pageNum = 1; pageNum <= pages; pageNum++) {
      const page = await find({ postId: category, pageSize: 7, pageNum });
      expect(page.isLastPage).toBe(pageNum === pages);
      all.push(...page.list);
    }
    expect(new Set(all.map(({ id }) => id)).size).toBe(total);
    expect((await find({ postId: category, pageSize: 7, pageNum: pages + 1 })).list).toEqual([]);
  });

  // One company publishes 266 posts within a few seconds. They must neither crowd the first page
  // nor get lost further down, and a card bought for one of them must still lift it to the top.
  test("of a company whose people publish hundreds at once fill no list, each there once, and a card still puts one first", async () => {
    const seeker = await asSeeker();
    const { find, world, clock } = seeker;
    const { posts } = world.market;
    const { code: postId, name } = categories.find(({ name }) => name === "服务员")!;
    const model = posts.look().find(({ category, type, status }) => category === postId && type === 0 && status === 1)!;
    const team = world.account.accounts.where("recruiter.corporationId", String(model.companyId));
    const lists = [{ postId }, { key: name }, { postId, latest: true }];
    // Counted before the burst, so that afterwards each list must hold exactly 266 more.
    const totals = await Promise.all(lists.map(async (wishes) => (await find(wishes)).total));

    const burst = Array.from({ length: 266 }, (_, nth) => nth + 1);
    for (const id of burst) {
      // Spreads the posts over the whole team in turn, which shows that the limit goes by company:
      // counted per person, a large team could still fill the page.
      const belonger = team[id % team.length]!.id;
      posts.set(id, { ...model, id, belonger, urgent: 0, createTime: clock.now() + id * 20 });
    }
    for (const [nth, wishes] of lists.entries()) {
      const ids: number[] = [];
      // 15 pages of 30 fetch up to 450 rows, which leaves room for 184 posts besides the 266. A
      // larger sample would need more pages here.
      for (let pageNum = 1; pageNum <= 15; pageNum++)
        ids.push(...(await find({ ...wishes, pageSize: 30, pageNum })).list.map(({ id }: Row) => id));
      // At most 6 of the first 30 rows may come from the burst. The wishes are passed as the
      // message, so a failure tells which of the three lists it was.
      expect(ids.slice(0, 30).filter((id) => burst.includes(id)).length, JSON.stringify(wishes)).toBeLessThan(7);
      expect([ids.length, new Set(ids).size]).toEqual([totals[nth] + 266, totals[nth] + 266]);
    }

    const [owner] = team;
    // The owner is the first of the team, so this is the lowest id that the team's size divides:
    // with five people, post 5.
    const shown = burst.find((id) => posts.peek(id)!.belonger === owner!.id)!;
    const holds = { days: 7, times: 0, exposure: 1000 };
    const card = give(seeker, { owner: `user/${owner!.id}`, kind: "EXPOSURE", holds }, 1);
    new Cards(seeker).use({ account: owner!, dignity: 2, token: "" }, card.id, "EXPOSURE", shown);
    // The card holds for 7 days, so after one day it must still work.
    clock.advance(DAY);
    expect((await find({ postId })).list[0].id).toBe(shown);
  });

  test("show what was opened and collected, and hide what was waved away or shielded", async () => {
    const { call, find, world } = await asSeeker();
    const [first, second, third] = (await find({})).list;
    // Asks for the list anew at each call, since a row read earlier doesn't show later marks. It
    // gives undefined once the post is hidden.
    const seen = async (id: number) => (await find({ pageSize: 100 })).list.find((post: Row) => post.id === id);

    expect(first).toMatchObject({ latest: true, collected: 0, postId: first.id });
    const { looks } = world.market.posts.get(first.id)!;
    // Opening the same post twice must count as one look, hence `looks + 1` below and not `+ 2`.
    // In the rows, `latest` turns false after that: there it says that this seeker hasn't opened
    // the post yet.
    for (let time = 0; time < 2; time++) {
      await call("POST", "/post/publishPost/getPublishPost", {
        bossUserId: String(first.belonger),
        postId: String(first.id),
      });
    }
    expect(world.market.posts.get(first.id)?.looks).toBe(looks + 1);
    await call("POST", "/alternately/collect/doCollect", { type: 2, status: 1, positionId: first.id });
    expect(await seen(first.id)).toMatchObject({ latest: false, collected: 1 });
    expect(
      (await call("GET", "/alternately/collect/getCollectedPostByUserId?pageNum=1&pageSize=10")).data.list,
    ).toMatchObject([{ id: first.id }]);

    await call("POST", MARK, { type: 3, status: 1, positionId: second.id, reason: "距离太远" });
    expect(await seen(second.id)).toBeUndefined();
    await call("POST", MARK, { type: 3, status: 0, positionId: second.id });
    expect(await seen(second.id)).toBeDefined();
    // Shielding goes by company and not by post, so no row of that company may remain, whereas
    // waving away above concerned a single post and could be undone.
    await call("POST", "/system/shieldCorporation", { corporationIds: String(third.corporationId), shieldStatus: 1 });
    expect((await find({})).list.some((post: Row) => post.corporationId === third.corporationId)).toBe(false);
    const looksBefore = world.market.posts.get(third.id)!.looks;
    await call("POST", "/post/publishPost/getPublishPost", { postId: String(third.id) });
    expect(world.market.posts.get(third.id)!.looks).toBe(looksBefore); // nor does the company learn of a look
  });

  // A seeker may keep a former employer from learning that they look for work. They can still open
  // its posts and find them in their own record, but the company neither sees the visit nor counts
  // it.
  test("of a former employer, whom somebody keeps away from by its short name, stand in one's own records alone", async () => {
    const seeker = await asSeeker("13903160001");
    const { call, find, world, userId } = seeker;
    const [{ id, belonger, corporationId }] = (await find({})).list;
    const { resumes } = world.market;
    const [anywhere] = resumes.look().flatMap(({ works }) => works);
    const { abbreviation } = world.market.companies.get(corporationId)!;
    // Makes the company a former employer under its short name. It need not be the full registered
    // name for the visit to stay hidden.
    resumes.get(userId)!.works = [{ ...anywhere!, corporationName: abbreviation, shieldCorporation: 1 }];
    const look = () => call("POST", "/post/publishPost/getPublishPost", { postId: String(id) });
    await look();
    const records = await call("GET", "/interview/interviewRecord/jobSeekerJobRecord?pageNum=1&pageSize=10&type=0");
    expect(records.data.postInfos.records[0]).toMatchObject({ id });

    // Opens a recruiter's session (role 2) for the post's publisher directly, so the test can read
    // the list of visitors from the company's side.
    const token = openSession(seeker, belonger, 2);
    const lookers = async () =>
      (await seeker.callAs("GET", "/alternately/look/getLookList?pageNum=1&pageSize=100", undefined, token)).data
        .resumeNotesCO.list;
    const isKnown = async () => (await lookers()).some((talent: Row) => talent.userId === userId);
    // Once the work entry is gone the seeker is no longer hidden, yet the earlier visit must not
    // come to light afterwards. Only the next visit makes them known and raises the count by one.
    resumes.get(userId)!.works = [];
    expect(await isKnown()).toBe(false);
    const { looks } = world.market.posts.peek(id)!;
    await look();
    expect([await isKnown(), world.market.posts.peek(id)!.looks]).toEqual([true, looks + 1]);
  });

  // The mark tells of new posts for one expectation, separately for full-time work and work on the
  // side. Reading the newest posts of one kind puts out the mark of that kind.
  test("a new one lights the mark, and stands first among the newest, of its own kind of work alone", async () => {
    const { call, find, clock, world } = await asSeeker("13903160001");
    const { postId } = (await call("GET", "/resume/jobExpectation/getJobExpectationList")).data[0];
    const isNew = async (sideline = false) =>
      (await call("GET", `/post/publishPost/getLatestMark?postId=${postId}&sideline=${sideline}`)).data.data;
    const newest = (sideline = false) => find({ postId, latest: true, sideline });
    // This first reading also puts the mark out, which is why `isNew` gives false a few lines
    // below.
    const before: Row[] = (await newest()).list;
    const isOwn = ({ postName }: Row) => postName === before[0].postName;
    const times = before.filter(isOwn).map(({ createTime }) => createTime);
    expect(before.slice(0, times.length).every(isOwn)).toBe(true);
    // The times are texts with the year first, so sorting them as text sorts them by date;
    // reversed, the newest stands first.
    expect(times).toEqual(times.toSorted().reverse());
    expect(await isNew()).toBe(false);

    clock.advance(MINUTE);
    // Takes the oldest post of the category, so that its later place at the top can come from
    // nothing but its new time.
    const { id } = before.findLast(isOwn)!;
    const similar = () => world.market.posts.get(id)!;
    // Made new as type 1, the post lights the mark for work on the side alone. Turned back to type
    // 0 it lights the other, and reading the list for work on the side in between must not put
    // that out.
    Object.assign(similar(), { createTime: clock.now(), type: 1 });
    expect([await isNew(), await isNew(true)]).toEqual([false, true]);
    similar().type = 0;
    expect(await isNew()).toBe(true);
    await newest(true);
    expect(await isNew()).toBe(true);
    expect((await newest()).list[0].id).toBe(id);
    expect(await isNew()).toBe(false);
  });

  // Cases at the edges of the rounding: 3 would round to 0 but reads as 10 m, 994 goes down to
  // 990, and 996 rounds up to 1000 and therefore changes to kilometres.
  test.each([
    [3, "10m"],
    [994, "990m"],
    [996, "1.0km"],
    [59_960, "60.0km"],
  ])("%i metres read %s", (metres, text) => expect(distanceText(metres)).toBe(text));

  // Minutes count first, then calendar days. 20 minutes ago is "just now" even across midnight,
  // but 50 minutes ago across midnight is no longer today. At 23:00 a visit at 00:05 of the same
  // date still is. After 6 days the week's text applies, after 16 the month's, and after 46
  // nothing is said.
  test.each([
    ["2026-01-01T00:10:00", "2025-12-31T23:50:00", "刚刚在线"],
    ["2026-01-01T00:40:00", "2025-12-31T23:50:00", "3日内活跃"],
    ["2026-01-01T23:00:00", "2026-01-01T00:05:00", "今日活跃"],
    ["2026-01-05T08:00:00", "2025-12-30T08:00:00", "7日内活跃"],
    ["2026-01-05T08:00:00", "2025-12-20T08:00:00", "30日内活跃"],
    ["2026-01-05T08:00:00", "2025-11-20T08:00:00", ""],
  ])("at %s, whoever was last here at %s is said to be %s", (now, seen, said) => {
    expect(activityOf(Date.parse(seen), Date.parse(now))).toBe(said);
  });
});

test("a new job seeker says who they are, then what they look for, three things at most", async () => {
  const { call } = await asSeeker();
  // What the app should ask next: 2 for the personal details, 1 for a first expectation, 0 once
  // both are there.
  const step = async () => (await call("GET", "/user/info")).data.step;
  const wish = {
    jobType: 0,
    postId: 10101,
    jobCityId: 30890,
    expectedMoneyStatus: 1,
    lowestMoney: 8,
    maximumMoney: 12,
    business: "",
  };
  const add = () => call("POST", "/resume/jobExpectation/add", wish);

  expect(await step()).toBe(2);
  await call("POST", "/user/userJobDetails/update", { avatar: "/storage/drawn/avatar/m1.svg", sex: 0 });
  await call("POST", "/user/userJobDetails/updateNick", { first: true, nickName: "小明" });
  // Picture, sex and name alone don't finish the first step; the birthday sent next does.
  expect(await step()).toBe(2);
  await call("POST", "/user/userJobDetails/update", { birthday: "1998-05-01" });
  expect(await step()).toBe(1);
  expect(await call("POST", "/resume/jobExpectation/add", { ...wish, postId: 1 })).toMatchObject({
    msg: "请选择期望职位",
  });
  expect(await add()).toMatchObject({ code: 200 });
  expect(await step()).toBe(0);

  // With the one added before, these make three, and the next is refused.
  await add();
  await add();
  expect(await add()).toMatchObject({ code: 500, msg: "最多添加3个求职期望" });
  const { data } = await call("GET", "/resume/jobExpectation/getJobExpectationList");
  expect(data).toMatchObject([{ postName: "Java", jobCityName: "三河市" }, {}, {}]);
  const remove = ({ id }: Row) => call("GET", `/resume/jobExpectation/removeById?id=${id}`);
  // Removing the same expectation twice succeeds both times, so a request repeated by the app does
  // no harm. The last one left can't be removed, which keeps the seeker from falling back to step
  // 1.
  for (const answer of [await remove(data[0]), await remove(data[0])]) expect(answer).toMatchObject({ code: 200 });
  expect(await remove(data[1])).toMatchObject({ code: 200 });
  expect(await remove(data[2])).toMatchObject({ code: 500 });
});

// Requests sent together must not slip past a limit by all reading the count before one of them
// raises it.
test("limits hold for requests that come all at once", async () => {
  const { call, codeOn, clock } = await asSeeker();
  const passed = async (requests: Promise<Envelope>[]) =>
    (await Promise.all(requests)).filter(({ code }) => code === 200).length;
  // Calls `ask` for each number at once and returns the promises, so all requests are under way
  // before the first answer is awaited. Awaiting inside would turn them into a queue and test
  // nothing of the kind.
  const times = <T>(count: number, ask: (nth: number) => T) => Array.from({ length: count }, (_, nth) => ask(nth));
  const wish = { postId: 10101, expectedMoneyStatus: 0 };
  expect(await passed(times(6, () => call("POST", "/resume/jobExpectation/add", wish)))).toBe(3);
  const rename = (nth: number) => call("POST", "/user/userJobDetails/updateNick", { nickName: `小明${nth}` });
  // Four of six pass: the first name, which doesn't count, and three changes.
  expect(await passed(times(6, rename))).toBe(4); // the first name is free
  clock.advance(MINUTE);
  const phone = "13900000002";
  await call("GET", `/sms/bind?phone=${phone}`);
  const move = () => call("PUT", "/user/set/changePhone", { phone, smscode: codeOn(phone) });
  expect(await passed(times(3, move))).toBe(3); // one change, and two who ask again
  expect((await call("GET", "/user/set/changePhoneCount")).data.leave).toBe(2);
});

// Follows one work entry through adding, changing, refused values, linking to a company and
// ordering, and then watches when such changes count as renewing the resume.
test("resume entries are added without an id, changed with one as far as they are sent, and never another's", async () => {
  const { call, clock, userId, world } = await asSeeker();
  const work = {
    id: null,
    corporationName: "云岚科技",
    postName: "Java",
    thenStartTime: "2020-01",
    thenEndTime: "2022-03",
  };
  const works = async () =>
    (await call("POST", "/resume/resumeNotes/getResumeNotes", { jobUserId: null, resumeId: null })).data
      .workExperienceList;
  const save = (entry: object) => call("POST", "/resume/workExperience/save", entry);
  await save(work);
  const [{ id }] = await works();
  // An entry that lasts to this day has an empty end; the flag and the empty end are sent
  // together.
  await save({ ...work, id, thenEndTime: "", endThisDay: 1 });
  expect(await works()).toMatchObject([{ id, endThisDay: 1, thenEndTime: "" }]);
  // Only the department is sent. The fields left out must keep their values, or an app that sends
  // just what was edited would wipe the rest.
  await save({ id, department: "研发部" });
  expect(await works()).toMatchObject([{ ...work, id, department: "研发部", endThisDay: 1, thenEndTime: "" }]);
  const company = world.market.companies.look()[0]!;
  // In turn: an end before the start, a start in the future, a thirteenth month, and ids that
  // match no occupation and no industry. The case is passed as the message, so a failure names it.
  for (const odd of [
    { thenEndTime: "2019-01" },
    { thenStartTime: "2999-01", thenEndTime: "", endThisDay: 1 },
    { thenStartTime: "2020-13" },
    { postId: 1 },
    { businessId: 1 },
  ])
    expect(await save({ ...work, ...odd }), JSON.stringify(odd)).toMatchObject({ code: 500 });
  // The company's id is sent with another company's name, so the link is dropped and reads null.
  // The occupation's id wins over the text beside it: 10101 turns "会计" into "Java". With the right
  // name, as saved next, the link stays.
  const named = { corporationId: company.id, postId: 10101, postName: "会计" };
  await save({ ...work, ...named, id });
  expect(await works()).toMatchObject([{ corporationId: null, postName: "Java" }]);
  await save({ id, corporationId: company.id, corporationName: company.name });
  expect(await works()).toMatchObject([{ corporationId: company.id }]);
  await save({ ...work, thenStartTime: "2022-04", thenEndTime: "", endThisDay: 1 });
  await save({ ...work, thenStartTime: "2015-04", thenEndTime: "2019-12" });
  // Ends the first entry so that two of them don't both last to this day. The list then comes
  // newest first, although the entry of 2015 was added last.
  await save({ id, endThisDay: 0, thenEndTime: "2022-03" });
  expect((await works()).map((one: Row) => one.thenStartTime)).toEqual(["2022-04", "2020-01", "2015-04"]);
  const renewed = () => world.market.resumes.get(userId)!.updateTime;
  const before = renewed();
  // A day must pass before saving the same values again. Otherwise an unchanged time could be due
  // to the limit on renewals and would not prove that an unchanged entry renews nothing.
  clock.advance(DAY);
  const [{ id: first, wokeDetails }] = await works();
  await save({ id: first, wokeDetails });
  await call("POST", "/resume/resumeNotes/save", { personalStrength: "", sex: accountOf({ world }, SEEKER).sex });
  expect(renewed(), "saved as it was").toBe(before);
  await call("POST", "/resume/resumeNotes/save", { personalStrength: "踏实" });
  const once = renewed();
  expect(once).toBeGreaterThan(before);
  // Only half a day after the last renewal, a real change is saved but leaves the time as it was.
  // So nobody can keep a resume at the front by editing it over and over.
  clock.advance(DAY / 2);
  await call("POST", "/resume/resumeNotes/save", { personalStrength: "踏实。" });
  expect(renewed(), "twice a day").toBe(once);
  // The entry of the first resume in the table that has works. Sending its id must neither be
  // accepted nor change its employer's name.
  const others = () => world.market.resumes.look().find((resume) => resume.works.length > 0)!.works[0]!;
  expect(await save({ ...work, id: others().id })).toMatchObject({ code: 500 });
  expect(others().corporationName).not.toBe(work.corporationName);
});

test("of those who have the app open, recruiters see who hides, and whoever looks for such work a new post", async () => {
  const backend = tryOut();
  const { world, im, phoneOf } = backend;
  const [seeker, recruiter] = [accountOf({ world }, "13903160001"), accountOf({ world }, ADMINISTRATOR)];
  const { postId } = world.market.resumes.get(seeker.id)!.expectations[0]!;
  const isOther = (userId: number) => !world.account.accounts.peek(userId)!.recruiter;
  // Picks somebody who is no recruiter and whose expectations all lie in other trades than the
  // seeker's. This person serves as the check that a new post isn't announced to everybody.
  const other = world.market.resumes
    .look()
    .find((one) => isOther(one.userId) && one.expectations.every((wish) => tradeOf(wish.postId) !== tradeOf(postId)))!;
  // Four connections: two of the recruiter, one of the seeker and one of the uninvolved person, in
  // the order in which the expected arrays below are written.
  const phones = [recruiter, recruiter, seeker, world.account.accounts.get(other.userId)!].map((account) => {
    const heard: string[] = [];
    const { receive, close } = im.connect((text) => {
      const { type, changed } = JSON.parse(text);
      if (type === "chats") heard.push(changed);
    });
    // Messages arrive for a person only after the connection has said whose it is, so the login
    // goes out before anything is changed.
    receive(imLogin(backend, account));
    return { heard, close };
  });
  // Empties each list while reading it, so each expectation sees just what was heard since the one
  // before.
  const heard = () => phones.map((phone) => phone.heard.splice(0));
  // The recruiter's first phone goes away and must hear nothing more, while the second keeps being
  // told: closing one connection must not sign the person off on the other.
  phones[0]!.close();

  const { call } = await phoneOf(seeker.phone, 1);
  await call("POST", "/user/jobSeekerPersonalSettings/setHomepageHideResume", { status: 1 });
  expect(heard()).toEqual([[], [seeker.hxUname], [seeker.hxUname], []]);

  const publisher = await phoneOf(ADMINISTRATOR, 2);
  const { id: postAddressId } = world.market.companies.get(recruiter.recruiter!.corporationId!)!.addresses[0]!;
  const post = {
    postId,
    title: "新职位",
    type: 0,
    postDuty: "见面谈",
    postAddressId,
    lowestMoney: 15,
    maximumMoney: 25,
  };
  expect(await publisher.call("POST", "/post/publishPost/save", post)).toMatchObject({ code: 200 });
  // The post has the seeker's own occupation, so the seeker hears of its recruiter. The
  // recruiter's open phone is told too, and the person of other trades is not.
  expect(heard()).toEqual([[], [recruiter.hxUname], [recruiter.hxUname], []]);

  phones[1]!.close();
  expect([...im.online.values()]).toEqual([seeker.id, other.userId]);
});

describe("a recruiter", () => {
  test("publishes, changes, orders and closes posts that job seekers then see", async () => {
    const { call, callAs, world, signIn, corporationId } = await asRecruiter();
    const address = world.market.companies.get(corporationId)!.addresses[0]!;
    const post = {
      postId: 10101,
      title: "高级后端",
      type: 0,
      postDuty: "写代码",
      lowestMoney: 15,
      maximumMoney: 25,
      postAddressId: address.id,
      background: "",
      experience: 4,
      monthMoney: "",
      tag: "Java",
    };
    expect(await call("POST", "/post/publishPost/save", post)).toMatchObject({ code: 200 });
    // "周末" is not a number among the working days, so the whole post is refused and nothing is
    // stored. The next one fails for a maximum below zero.
    const partTime = { ...post, type: 1, settlementMethod: 1, settlementUnit: 2, workDays: "1,周末" };
    expect(await call("POST", "/post/publishPost/save", partTime)).toMatchObject({ msg: "工作日不正确" });
    const below = { ...post, lowestMoney: 5, maximumMoney: -3 };
    expect(await call("POST", "/post/publishPost/save", below)).toMatchObject({ msg: "薪资范围不正确" });
    const rows = async () => (await call("GET", "/post/publishPost/getListByUserIdSort")).data;
    const { id } = (await rows()).find(({ salary }: Row) => salary === "15-25");

    const seeker = await signIn(SEEKER, 1);
    // The search may bring other posts that fit the words, so only those with exactly this title
    // are kept.
    const found = async () =>
      (await callAs("POST", HOME, { key: "高级后端", search: true }, seeker)).data.list.filter(
        ({ title }: Row) => title === "高级后端",
      );
    expect(await found()).toMatchObject([{ id, title: "高级后端", lowestMoney: 15, latitude: address.lat }]);

    // The post travels with its own id as "postId"; its category stays.
    await call("POST", "/post/publishPost/update", { ...post, id, postId: id, maximumMoney: 30 });
    expect(await found()).toMatchObject([{ id, postName: "Java", maximumMoney: 30 }]);
    // Reversing the present order makes sure that the order saved differs from the one already
    // there.
    const ids = (await rows()).map((row: Row) => row.id).reverse();
    await call("POST", "/post/publishPost/savePostSort", { idList: ids });
    expect((await rows()).map((row: Row) => row.id)).toEqual(ids);
    await call("POST", "/post/publishPost/over", { bossUserId: null, postId: id });
    expect(await found()).toEqual([]);
    // Saving a closed post opens it again. Here `postId` is the category, while the update further
    // up sent the post's own id in it; either way the category must stay.
    await call("POST", "/post/publishPost/update", { ...post, id });
    expect(await found()).toMatchObject([{ id }]);
  });

  // Takes a post through the desk: refused, corrected, waiting and passed. In between, its
  // recruiter reads the true text and state, while a seeker sees a closed post without the text.
  test("amends a post that the desk has refused, which nobody else sees meanwhile", async () => {
    const { call, callAs, desk, mine, signIn, store, token, world } = await asRecruiter();
    const post = mine.find(({ type, status }) => type === 1 && status === 1)!;
    const { belonger, duty: postDuty, addressId: postAddressId } = post;
    const { settlementMethod, settlementUnit, title } = post;
    const form = { title, postDuty, postAddressId, settlementMethod, settlementUnit, type: 0 };
    const amended = { id: post.id, ...form, lowestMoney: 0, maximumMoney: 0 };
    // The form says type 0, but an existing post keeps its type: full-time and part-time posts
    // have different fields, so an update must not turn one into the other.
    await call("POST", "/post/publishPost/update", amended);
    expect(world.market.posts.get(post.id)?.type).toBe(1);

    const reviews = () => deskEntries({ desk, store }, "posts");
    // Presses a button on the first entry at the desk. No request surrounds this, so the test
    // commits the store itself.
    const review = (label: string, cause = "") => {
      reviews()[0]!.press(label, cause);
      store.commit();
    };
    expect(reviews()[0]!.text).toMatch(/^兼职，.*面议/);
    review("驳回", "含有联系方式");
    expect(reviews()).toEqual([]);
    expect(world.support.notices.look().at(-1)).toMatchObject({ userId: belonger, title: "职位审核未通过" });
    const seeker = await signIn(SEEKER, 1);
    const states = () =>
      Promise.all(
        [token, seeker].map(async (who) => {
          const { data } = await callAs("POST", "/post/publishPost/getPublishPost", { postId: post.id }, who);
          const { sattus, postDuty: duty } = data.publishPostParam;
          // The text read equals the one stored in two cases: for the recruiter in whatever state,
          // and for the seeker only while the post is open.
          expect(duty === world.market.posts.peek(post.id)!.duty).toBe(who === token || sattus === 1);
          return sattus;
        }),
      );
    expect(await states()).toEqual([2, 0]);
    // Publishes a copy as a new post. The undefined id drops out of the JSON, and `postId` carries
    // the category, as publishing expects.
    const publish = async (title: string) => {
      const copy = { ...amended, title, id: undefined, type: 1, postId: post.category };
      expect(await call("POST", "/post/publishPost/save", copy)).toMatchObject({ code: 200 });
      return world.market.posts.where("belonger", belonger).at(-1)!;
    };
    const { id } = await publish("晚班");
    const copy = () => world.market.posts.peek(id)!;
    // After one refusal, a recruiter's new posts wait for the desk instead of opening at once.
    expect(copy()).toMatchObject({ status: 2, awaitsReview: true });
    review("通过");
    expect(copy().status).toBe(1);
    const unmended = { msg: "内容未通过审核，请修改后再发布" };
    // Sending the refused text again unchanged doesn't put it before the desk a second time. The
    // first changed text does, and while it waits it may be changed further or sent twice, as the
    // loop tries.
    expect(await call("POST", "/post/publishPost/update", amended)).toMatchObject(unmended);
    for (const duty of ["按小时收银", "按小时收银，含晚班", "按小时收银，含晚班"])
      expect(await call("POST", "/post/publishPost/update", { ...amended, postDuty: duty })).toMatchObject({
        code: 200,
      });
    // While a post waits, opening and closing by hand are both refused, since the desk's decision
    // settles its state.
    for (const way of ["up", "over"])
      expect(await call("POST", `/post/publishPost/${way}`, { postId: post.id })).toMatchObject({
        msg: "职位正在审核中，通过后自动开放",
      });
    expect(await states()).toEqual([2, 0]);
    const { rows }: Row = await call("GET", "/post/publishPost/pc/manager/list?pageSize=100");
    expect(rows.find(({ id }: Row) => id === post.id)).toMatchObject({ isInReview: true });
    review("通过");
    expect(await states()).toEqual([1, 1]);
    expect(world.support.notices.look().at(-1)).toMatchObject({ userId: belonger, title: "职位审核通过" });
    // With both posts passed, no refusal stands against the recruiter any longer and a new post
    // opens at once.
    expect(await publish("夜班")).toMatchObject({ status: 1 });
  });

  /** With an open post, and another one that was refused, so that changes wait for their review. */
  async function watched() {
    const { call, callAs, desk, mine, signIn, store, world, ...backend } = await asRecruiter();
    const [post, other] = mine.filter(({ type, status }) => type === 0 && status === 1);
    // State, text and top pay in the form that `read` gives, so it can be compared with what
    // seekers still see.
    const passed = `1 ${post!.duty} ${post!.maximumMoney}`;
    const seeker = await signIn(SEEKER, 1);
    // Sets the recruiter's other post to refused (2) or open (1). A refusal there is what makes
    // changes to the watched post wait.
    const stand = (status: 1 | 2) => {
      Object.assign(world.market.posts.get(other!.id)!, { status, refusedAt: backend.clock.now() });
      store.commit();
    };
    const edit = async (postDuty: string, maximumMoney: number) => {
      const { id, title, addressId: postAddressId } = post!;
      // Keeps the range valid when a test asks for a low maximum: a post of 8 to 12 edited to 6 is
      // sent as 6 to 6 and not refused for its pay.
      const lowestMoney = Math.min(post!.lowestMoney, maximumMoney);
      const sent = { id, title, postAddressId, postDuty, lowestMoney, maximumMoney, mayClose: false };
      const { data, msg } = await call("POST", "/post/publishPost/update", sent);
      // Four outcomes in one word or message: no data means refused, and its message is returned;
      // "asked" means the change would close the post and nothing was done, as `mayClose` is
      // false; "waits" means it lies at the desk; "shown" means it counts at once.
      return !data ? msg : data.wouldClose ? "asked" : data.isInReview ? "waits" : "shown";
    };
    /** What a job seeker reads of it, and what its recruiter does. */
    const read = async () => {
      // The same request asked by both sides. Seekers must get null for a waiting change; the
      // recruiter gets it beside the post, and without one the post itself is taken.
      const ask = ["POST", "/post/publishPost/getPublishPost", { postId: post!.id }] as const;
      const [theirs, own] = [(await callAs(...ask, seeker)).data, (await call(...ask)).data];
      expect(theirs.amended).toBeNull();
      return [theirs.publishPostParam, own.amended ?? own.publishPostParam].map(
        ({ sattus, postDuty, maximumMoney }) => `${sattus} ${postDuty} ${maximumMoney}`,
      );
    };
    const press = (label: string) => {
      // Demands exactly one entry at the desk, so several edits of one post must not pile up
      // there.
      const [entry, ...more] = deskEntries({ desk, store }, "posts");
      expect(more).toEqual([]);
      entry!.press(label);
      store.commit();
      return entry!.text;
    };
    return { ...backend, call, desk, edit, mine, passed, post, press, read, stand, store, world };
  }

  test("changes an open post that goes on as it has passed, while what is new waits since another one was refused", async () => {
    const { call, edit, mine, passed, post, press, read, stand, world } = await watched();
    // No other post is refused yet, so this change is shown without the desk having seen it. That
    // matters later: when the next change waits, seekers go back to the last text that passed, not
    // to this one.
    expect(await edit("收银", 6)).toBe("shown");
    stand(2);
    expect(await edit("收银，包住", 7)).toBe("waits");
    expect(await read()).toEqual([passed, "1 收银，包住 7"]); // nobody has passed "收银"
    // Sent twice, and still a single entry with the newest text: `press` fails if there are more.
    for (let time = 0; time < 2; time++) expect(await edit("收银，包午餐", 8)).toBe("waits");
    expect(press("通过")).toContain("收银，包午餐");
    expect(await read()).toEqual(["1 收银，包午餐 8", "1 收银，包午餐 8"]);
    expect(world.support.notices.look().at(-1)!.content).toContain("修改后的内容现已展示");

    // The new text has to wait, but the new last day counts at once. If it waited as well, the
    // post could run out while the desk decides.
    const { id, title, duty, addressId: postAddressId } = mine.find(({ type, status }) => type === 1 && status === 1)!;
    const prolonged = { id, title, postAddressId, postDuty: "发传单，包午餐", endTime: "2099-01-31" };
    expect((await call("POST", "/post/publishPost/update", prolonged)).data.isInReview).toBe(true);
    expect(world.market.posts.peek(id)).toMatchObject({ status: 1, duty, endTime: "2099-01-31" }); // it doesn't end meanwhile

    stand(1);
    // With no passed text to fall back on, a change that must wait would leave seekers nothing to
    // read. The recruiter is asked first, and the post stays as it was.
    world.market.posts.get(post!.id)!.awaitsReview = true; // as if nobody had ever passed it
    stand(2);
    expect([await edit("收银，包三餐", 9), (await read())[0]]).toEqual(["asked", "1 收银，包午餐 8"]);
  });

  // A refused change costs the recruiter that change alone as long as the post goes on with its
  // passed text. Once the new text was shown to others, a refusal takes the whole post down.
  test("loses only the change that is refused before others have read it: corrects it, or goes back to what has passed", async () => {
    const { call, desk, edit, passed, post, press, read, stand, store, world } = await watched();
    const { id, duty, maximumMoney } = post!;
    const why = async () => (await call("POST", "/post/publishPost/getPublishPost", { postId: id })).data.refusedFor;
    const told = () => world.support.notices.look().at(-1)!.content;
    stand(2);
    expect(await edit("加微信详谈", 9)).toBe("waits");
    // Refused without a cause, so the desk's general wording appears both in the answer and in the
    // notice.
    press("驳回");
    expect([await read(), await why()]).toEqual([[passed, "1 加微信详谈 9"], "内容不符合发布规范"]);
    expect(told()).toContain("的修改未通过审核：内容不符合发布规范。职位仍按原内容继续招聘。修改后可重新发布。");
    expect(await edit("加微信详谈", 9)).toBe("内容未通过审核，请修改后再发布");
    expect([await edit("加微信细谈", 9), await why()]).toEqual(["waits", null]);
    press("驳回");

    // Going back to exactly what has passed needs no decision: it is shown at once, the reason
    // disappears and the desk has nothing left to do. The second round shows that repeating it
    // changes nothing.
    for (let time = 0; time < 2; time++) expect(await edit(duty, maximumMoney)).toBe("shown");
    expect([await read(), await why(), deskEntries({ desk, store }, "posts")]).toEqual([[passed, passed], null, []]);
    stand(1);
    expect(await edit("加微信", 9)).toBe("waits"); // for 30 days, as after any refusal
    press("驳回");

    /** Found by its title, the operator's buttons: what was refused, and what goes on without it. */
    const found = () => deskEntries({ desk, store }, "posts", post!.title).filter((one) => one.id.startsWith(`${id}`));
    const decide = (nth: number, label: string) => {
      found()[nth]!.press(label);
      store.commit();
    };
    const buttons = () => found().map(({ actions }) => actions!.map(({ label }) => label).join());
    // Entry 0 is the refused change, which can still be passed; entry 1 is the text now shown,
    // which can still be refused. The positions given to `decide` follow this order.
    expect(buttons()).toEqual(["通过", "驳回"]);
    // Refusing the shown text too leaves seekers a closed post with a fixed sentence in place of
    // its duties. Passing entry 1 again brings back the earlier text, and passing entry 0 after
    // that replaces it with the change.
    decide(1, "驳回");
    expect(found().map(({ title }) => /修改未通过|未通过/.exec(title)?.[0])).toEqual(["修改未通过", "未通过"]);
    expect(await read()).toEqual([`0 该职位的内容暂不展示。 ${maximumMoney}`, "2 加微信 9"]);
    decide(1, "通过");
    expect([await read(), buttons()]).toEqual([
      [passed, "1 加微信 9"],
      ["通过", "驳回"],
    ]);
    decide(0, "通过");
    expect([await read(), buttons()]).toEqual([["1 加微信 9", "1 加微信 9"], ["驳回"]]);
    expect(await edit("收银", 9)).toBe("shown");
    press("驳回");
    expect(await read()).toEqual(["0 该职位的内容暂不展示。 9", "2 收银 9"]); // others have read that
  });

  // Equal posts are no mistake: a workshop may need the same worker several times. Publishing a
  // copy, editing a post until it equals another and reopening a closed twin must all succeed and
  // leave four open posts.
  test("publishes the same work as often as it is to be done", async () => {
    const { call, corporationId, world } = await asRecruiter();
    const { id: postAddressId } = world.market.companies.get(corporationId)!.addresses[0]!;
    const post = {
      postId: 10101,
      title: "普工",
      type: 0,
      postDuty: "二车间",
      lowestMoney: 5,
      maximumMoney: 6,
      postAddressId,
    };
    const publish = async (changes = {}) => {
      expect(await call("POST", "/post/publishPost/save", { ...post, ...changes })).toMatchObject({ code: 200 });
      return world.market.posts.look().at(-1)!.id;
    };
    const ids = [await publish(), await publish(), await publish({ lowestMoney: 4 })];
    expect(await call("POST", "/post/publishPost/update", { ...post, id: ids[2] })).toMatchObject({ code: 200 });
    await call("POST", "/post/publishPost/over", { postId: ids[0] });
    ids.push(await publish());
    expect(await call("POST", "/post/publishPost/up", { postId: ids[0] })).toMatchObject({ code: 200 });
    expect(ids.map((id) => world.market.posts.peek(id)!.status)).toEqual([1, 1, 1, 1]);
  });

  test("promises job seekers no red envelope that nobody could pay", async () => {
    const { call, callAs, mine, signIn, store, world, ...backend } = await asRecruiter();
    const post = mine.find(({ type, status }) => type === 0 && status === 1)!;
    await store.transaction(
      () => Object.assign(world.market.posts.get(post.id)!, { redPacket: 1, packetMoney: 200 }) && true,
    );
    const payers = { recruiterId: post.belonger, companyId: post.companyId };
    const seeker = await signIn(SEEKER, 1);
    // Three views of one post: whether a seeker finds it among those with envelopes, the sum the
    // seeker is told, and what the recruiter reads, which keeps the sum and adds whether coins are
    // lacking.
    const read = async () => {
      const body = { red: true, postId: post.category, pageNum: 1, pageSize: 100 };
      const { list } = (await callAs("POST", HOME, body, seeker)).data;
      const told = await callAs("POST", "/post/publishPost/getPublishPost", { postId: post.id }, seeker);
      const own = await call("POST", "/post/publishPost/getPublishPost", { postId: post.id });
      return [
        list.some(({ id }: Row) => id === post.id),
        told.data.publishPostParam.packetMoney,
        [own.data.publishPostParam.packetMoney, own.data.lacksCoins],
      ];
    };
    await store.transaction(() => {
      const all = { ...backend, store, world };
      // Takes from each possible payer what they have, so coins of the company or a colleague
      // can't step in, and then gives the publisher 199. The envelope costs 200, so one coin is
      // lacking: seekers read 0 and the recruiter still 200. The single coin added later is
      // exactly enough.
      for (const [id, has] of payersFor(all, payers)) moveCoins(all, id, -has, "purchase");
      moveCoins(all, post.belonger, 199, "deposit");
      return true;
    });
    expect(await read()).toEqual([false, 0, [200, true]]);
    await store.transaction(() => {
      moveCoins({ ...backend, store, world }, post.belonger, 1, "deposit");
      return true;
    });
    expect(await read()).toEqual([true, 200, [200, false]]);
  });

  test("changes a colleague's posts and hands on the company only as the administrator, and orders nobody else's posts", async () => {
    const { call, callAs, colleague, mine, signIn, userId, world, ...backend } = await asRecruiter();
    const { posts } = world.market;
    // Gives the colleague a post of their own, a copy under id 1, so both directions can be tried:
    // a member on the administrator's post and the administrator on a member's.
    posts.set(1, { ...mine[0]!, id: 1, belonger: colleague.id });
    const member = await signIn(colleague.phone, 2);
    const close = "/post/publishPost/over";
    expect((await callAs("POST", close, { bossUserId: userId, postId: mine[0]!.id }, member)).code).toBe(403);
    // An administrator may close or rewrite a colleague's post, but the order of posts is each
    // person's own, so sorting is refused even to them.
    expect((await call("POST", "/post/publishPost/savePostSort", { idList: [1] })).code).toBe(403);
    expect([mine[0]!.id, 1].map((id) => posts.get(id)?.status)).toEqual([1, 1]);
    expect((await call("POST", close, { postId: 1 })).code).toBe(200);
    expect(posts.get(1)?.status).toBe(0);

    const { title, duty, addressId: postAddressId, ...words } = posts.get(1)!;
    const rewrite = (postDuty: string) =>
      call("POST", "/post/publishPost/update", { ...words, id: 1, title, postDuty, postAddressId });
    // The refusal lies on the administrator's own post, not on the colleague's. Their rewriting of
    // the colleague's post must wait all the same, or editing through others' posts would get
    // round the desk.
    const refused = posts.get(mine[0]!.id)!;
    Object.assign(refused, { status: 2, refusedAt: backend.clock.now() });
    expect(await rewrite(`${duty}，双休`)).toMatchObject({ code: 200 });
    expect(posts.get(1)).toMatchObject({ status: 2, awaitsReview: true }); // as their own would
    // A penalty that runs for another day stops the administrator from rewriting and from opening
    // a post, here again on a colleague's.
    const penalty = { reason: "虚假招聘", result: "", until: backend.clock.now() + DAY, isClosed: false };
    Object.assign(world.support.complaints.where("status", 0)[0]!, { respondentId: userId, penalty });
    for (const change of [rewrite(duty), call("POST", "/post/publishPost/up", { postId: 1 })])
      expect((await change).msg).toContain("您被举报“虚假招聘”");

    expect((await callAs("GET", "/sms/changeAd", undefined, member)).msg).toBe("仅企业管理员可以操作");
    const colleagueNow = accountOf({ world }, colleague.phone);
    // After the colleague leaves the company's team, nobody answers for the post any more, so even
    // the administrator can't open it.
    new Members({ ...backend, world }).leave(colleagueNow, colleagueNow);
    const left = { msg: "该职位的发布人已不再负责招聘，请另外发布新职位" };
    expect(await call("POST", "/post/publishPost/up", { postId: 1 })).toMatchObject(left);
  });

  test("may do nothing for another company, nor a job seeker what is a recruiter's", async () => {
    const { call, callAs, foreign, mine, world, signIn } = await asRecruiter();
    // A deep copy, because the table's object may be changed in place; comparing it with itself
    // would prove nothing.
    const before = structuredClone(world.market.posts.get(foreign.id));
    const seeker = await signIn(SEEKER, 1);
    const company = world.market.companies.get(foreign.companyId)!;
    const address = company.addresses[0]!;
    const requests: [string, string, object?][] = [
      ["POST", "/post/publishPost/over", { postId: foreign.id }],
      ["POST", "/post/publishPost/update", { id: foreign.id, title: "x", postDuty: "x", postAddressId: address.id }],
      ["POST", "/post/publishPost/save", { postId: 10101, title: "x", postDuty: "x", postAddressId: address.id }],
      ["POST", "/post/publishPost/savePostSort", { idList: [foreign.id] }],
      ["PUT", "/company/address/update", { addrId: address.id, details: "x", mapDetails: "x", lat: 1, lon: 1 }],
      ["DELETE", `/company/boss/${company.seniors[0]!.id}`],
      ["GET", "/system/shieldCorporation/1"],
      [
        "PUT",
        "/company/colleague/invite/join",
        { inviteId: world.team.invitations.entries()[0]![0], name: "x", avatar: "/storage/x.png" },
      ],
    ];
    // Sends each request as a recruiter of another company and then as a job seeker. The path is
    // the message, so a failure tells which operation let somebody in.
    for (const [method, path, body] of requests) {
      expect((await call(method, path, body)).code, path).not.toBe(200);
      expect((await callAs(method, path, body, seeker)).code, path).not.toBe(200);
    }
    expect(world.market.posts.get(foreign.id)).toEqual(before);
    // Collecting a talent is allowed, but naming another company's post as the reason is not. The
    // answer isn't checked here: what counts is that no stored interest carries that post.
    const { userId: jobUserId } = world.market.resumes.look().at(-1)!;
    await call("POST", "/alternately/collect/doCollect", { type: 1, status: 1, jobUserId, positionId: foreign.id });
    const interests = world.market.marks.look().map(({ collected }) => collected.talents[jobUserId]);
    expect(interests).not.toContainEqual(expect.objectContaining({ positionId: foreign.id }));
    expect(await callAs("POST", "/post/publishPost/over", { postId: mine[0]!.id }, seeker)).toMatchObject({
      code: 500,
    });
    expect(await callAs("GET", "/company/view/", undefined, seeker)).toMatchObject({ msg: "您还没有加入公司" });
  });

  test("no longer counts who has cancelled their account, on either side", async () => {
    const backend = await asRecruiter();
    const { call, callAs, mine, signIn, world } = backend;
    const [post] = mine as [Post];
    // Two counters, one on each side: how many seekers are interested in the post, and the number
    // of collections the recruiter sees. Both must rise by one and fall back after the account is
    // cancelled.
    const counts = async () => [
      world.market.posts.get(post.id)!.interested,
      (await call("GET", "/message/messageChatSession/myPageInfo")).data.collectionCount,
    ];
    const before = await counts();
    const seeker = await signIn(SEEKER, 1);
    const { userId } = (await callAs("GET", "/user/info", undefined, seeker)).data.info;
    await callAs("POST", "/resume/resumeNotes/save", { personalStrength: "踏实肯干" }, seeker);
    await callAs("POST", "/alternately/collect/doCollect", { type: 2, status: 1, positionId: post.id }, seeker);
    await call("POST", "/alternately/collect/doCollect", { type: 1, status: 1, jobUserId: userId });
    expect(await counts()).toEqual(before.map((count) => count + 1));
    await cancelAccount(backend, world.account.accounts.get(userId)!);
    expect(await counts()).toEqual(before);

    const colleague = await signIn("13803160002", 1); // who looks for other work, unknown to the company
    // Collecting and taking back are both tried: the count must neither show a colleague's
    // interest nor sink below its start when that is withdrawn.
    for (const status of [1, 0]) {
      await callAs("POST", "/alternately/collect/doCollect", { type: 2, status, positionId: post.id }, colleague);
      expect(await counts()).toEqual(before);
    }
  });

  test("finds the talents who let themselves be found", async () => {
    const { call, world, corporationId, mine } = await asRecruiter();
    const list = async (wishes: object) =>
      (await call("POST", "/resume/resumeNotes/getListByScore", { pageNum: 1, pageSize: 100, ...wishes })).data;
    const category = mine.find(({ status }) => status === 1)!;
    const { list: fitting, total } = await list({ postId: category.id });
    expect(total).toBeGreaterThan(1);
    // Occupations share their leading digits within a wide group: 10101 / 10000 gives 1 and 70300
    // / 10000 gives 7. The talents must come from the post's own group.
    for (const { postId } of fitting) expect(Math.floor(postId / 10000)).toBe(Math.floor(category.category / 10000));
    for (const row of (await list({ jobWantedStatus: 0 })).list) expect(row.jobWantedStatus).toBe(0);

    // Four talents from the same list, each to be taken out for a different reason: hidden from
    // recruiters, resume closed, company shielded, and found unsuitable. Having stood in the list
    // before, they can be absent later only for that reason.
    const [hidden, closed, shielding, unsuitable] = fitting.map(({ userId }: Row) => userId);
    world.account.accounts.get(hidden)!.jobSeeker!.privacy.hideResumeFromBoss = 1;
    world.account.accounts.get(closed)!.jobSeeker!.privacy.homepageHideResume = 1;
    world.market.marks.set(shielding, { ...noMarks(), shielded: { [corporationId]: { at: 0 } } });
    await call("POST", MARK, { type: 1, status: 1, jobUserId: unsuitable, reason: "工作经验不符" });
    const left = (await list({ postId: category.id })).list.map(({ userId }: Row) => userId);
    for (const gone of [hidden, closed, shielding, unsuitable]) expect(left).not.toContain(gone);
  });

  // A mark may concern one post or, with position 0, all of them. Marked for the first post: 1, 0,
  // 0. Marked for all: 1, 1, 1. Taking it back at the other post lifts the general mark but leaves
  // the first post's own: 1, 0, 0. Taking back with 0 lifts everything.
  test("finds a talent unsuitable for one post or for all, until that is taken back", async () => {
    const { call, mine } = await asRecruiter();
    const [post, other] = mine.filter(({ status }) => status === 1);
    const { list } = (await call("POST", "/resume/resumeNotes/getListByScore", { postId: post!.id })).data;
    const jobUserId = list[0].userId;
    const mark = (status: number, positionId: number) =>
      call("POST", MARK, { type: 1, status, jobUserId, positionId, reason: "" });
    const marks = async () => {
      const read = (positionId: number) =>
        call("POST", "/resume/resumeNotes/getResumeNotes", { jobUserId, resumeId: null, positionId });
      const resumes = await Promise.all([post!.id, other!.id, 0].map(read));
      return resumes.map(({ data }) => data.inappropriate);
    };
    await mark(1, post!.id);
    expect(await marks()).toEqual([1, 0, 0]);
    await mark(1, 0);
    expect(await marks()).toEqual([1, 1, 1]);
    await mark(0, other!.id);
    expect(await marks()).toEqual([1, 0, 0]);
    await mark(0, 0);
    expect(await marks()).toEqual([0, 0, 0]);
  });

  test("reads the resumes that are not kept from the company", async () => {
    const { call, world, corporationId } = await asRecruiter();
    const { name } = world.market.companies.get(corporationId)!;
    const collected = async () =>
      (await call("GET", "/correlation/getCollectedResumeList?status&pageNum=1&pageSize=10")).data.total;
    const { accounts } = world.account;
    const { resumes, marks } = world.market;
    const [open, hidden, shielding, former] = resumes.look().filter(({ works }) => works.length > 0);
    accounts.get(open!.userId)!.jobSeeker!.privacy.hideResumeFromBoss = 1; // from searches, not from whom they know
    accounts.get(hidden!.userId)!.jobSeeker!.privacy.homepageHideResume = 1;
    marks.set(shielding!.userId, { ...noMarks(), shielded: { [corporationId]: { at: 0 } } });
    Object.assign(resumes.get(former!.userId)!.works[0]!, { corporationName: name, shieldCorporation: 1 });
    const before = await collected();
    const codes: number[] = [];
    // Four ways to keep a resume back, of which only the first still lets it be read here. The
    // other three are refused with 500, and although collecting was tried for each, the number of
    // collected resumes rises by one.
    for (const { userId } of [open!, hidden!, shielding!, former!]) {
      await call("POST", "/alternately/collect/doCollect", { type: 1, status: 1, jobUserId: userId });
      codes.push((await call("POST", "/resume/resumeNotes/getResumeNotes", { jobUserId: userId })).code);
    }
    expect([codes, await collected()]).toEqual([[200, 500, 500, 500], before + 1]);
  });

  test("meets nowhere who hides from the company as a former employer, however they write its name", async () => {
    const { call, callAs, signIn, world, corporationId, userId, mine } = await asRecruiter();
    const [company, other] = [world.market.companies.peek(corporationId)!, world.market.companies.look()[9]!];
    const seeker = await signIn("13903160001", 1);
    const { userId: jobUserId } = (await callAs("GET", "/user/info", undefined, seeker)).data.info;
    const { nickName } = world.account.accounts.get(jobUserId)!;
    const [{ id: postId }] = mine.filter(({ status }) => status === 1) as [Post];
    await callAs("POST", "/post/publishPost/getPublishPost", { postId }, seeker);
    await callAs("POST", "/alternately/collect/doCollect", { type: 2, status: 1, positionId: postId }, seeker);
    await call("POST", "/alternately/collect/doCollect", { type: 1, status: 1, jobUserId });
    const page = "?pageNum=1&pageSize=1000";
    // The five places where a recruiter could meet the talent: search, own collection, visitors,
    // people interested in them, and the resume itself. The setup above puts the talent into each,
    // so the first expectation is true five times.
    const lists = async () => {
      const found = [
        (await call("POST", "/resume/resumeNotes/getListByScore", { key: nickName })).data.list,
        (await call("GET", `/correlation/getCollectedResumeList${page}`)).data.list,
        (await call("GET", `/alternately/look/getLookList${page}`)).data.resumeNotesCO.list,
        (await call("GET", `/alternately/collect/getCollectedToMeList${page}`)).data.resumeNotesCO.list,
      ];
      const resume = await call("POST", "/resume/resumeNotes/getResumeNotes", { jobUserId });
      return [...found.map((rows: Row[]) => rows.some((row) => row.userId === jobUserId)), resume.code === 200];
    };
    const [everywhere, nowhere] = [Array(5).fill(true), Array(5).fill(false)];
    expect(await lists()).toEqual(everywhere);

    const work = { ...world.market.resumes.get(jobUserId)!.works[0]!, shieldCorporation: 1 };
    const save = async (entry: object) => callAs("POST", "/resume/workExperience/save", { ...work, ...entry }, seeker);
    // Built from the short name with a different ending, so it isn't the name the company is
    // registered under. It must be recognised regardless.
    const corporationName = `${company.abbreviation}有限责任公司`;
    const hiddenFrom = async (entry: object = {}) => {
      const query = new URLSearchParams({ corporationName, ...entry });
      const { data } = await callAs("GET", `/resume/workExperience/hiddenFrom?${query}`, undefined, seeker);
      return data.flatMap((row: Row) => (row.isHidden ? row.corporationName : []));
    };
    expect(await save({ corporationName })).toMatchObject({ code: 200 });
    expect([await hiddenFrom(), await lists()]).toEqual([[company.name], nowhere]);
    // The seeker says that another company is meant and that the one found by name is not. The
    // choice wins over the likeness of names: the first company sees the talent again and the
    // other one doesn't.
    const another = { shieldCorporationId: String(other.id), otherCorporationIds: corporationId };
    await save({ corporationName, ...another });
    expect([await hiddenFrom(another), await lists()]).toEqual([[other.name], everywhere]);
    // The reverse: the written name resembles nothing, but the company is named by its id, and
    // that alone hides the talent. With the id cleared, they are visible again.
    await save({ corporationName: "从前的公司", shieldCorporationId: corporationId });
    expect(await lists()).toEqual(nowhere);
    await save({ corporationName: "从前的公司", shieldCorporationId: null, otherCorporationIds: null });
    expect(await lists()).toEqual(everywhere);
    // The work entry is unchanged; the company gets a name that contains the written one. Matching
    // must therefore look at present names and not at those known when the entry was saved.
    world.market.companies.get(corporationId)!.name = "河北从前的公司"; // it joins later
    expect(await lists()).toEqual(nowhere);

    // Nor do colleagues learn that somebody looks for work.
    await save({ shieldCorporation: 0 });
    expect(await lists()).toEqual(everywhere);
    const { recruiter } = world.account.accounts.get(userId)!;
    world.account.accounts.get(jobUserId)!.recruiter = { ...recruiter!, role: "2" };
    expect(await lists()).toEqual(nowhere);
  });

  test("reads 300 new resumes a day, each of whom is told, and goes on with people they know", async () => {
    const { call, clock, world, userId, mine } = await asRecruiter("13803160002");
    const talents = world.market.resumes.look().filter(({ works }) => works.length > 0);
    // Counts visits that talents are told of. Secret ones are left out, so this equals the number
    // of new resumes that were used up.
    const told = () => world.market.visits.look().filter((one) => one.userId === userId && !one.isSecret).length;
    // A read with a position counts as looking at a talent and gives the full entries. With an
    // empty body it is what a chat needs, and the details of the works are left out.
    const read = (jobUserId: number, body: object = { positionId: mine[0]!.id }) =>
      call("POST", "/resume/resumeNotes/getResumeNotes", { jobUserId, ...body });
    const details = ({ data }: Row) => data.workExperienceList.some(({ wokeDetails }: Row) => wokeDetails);
    const before = told();
    const answers = [];
    for (const { userId: id } of talents.slice(0, 340)) answers.push(await read(id));
    const refused = answers.filter(({ code }) => code !== 200);
    expect(refused[0]).toMatchObject({ msg: "查看新人才已达上限，请24小时后再试" });
    expect(answers.filter(({ code }) => code === 200)).toHaveLength(340 - refused.length);
    expect([told() - before, answers.some((one) => one.code === 200 && details(one))]).toEqual([300, true]);

    const [next, other] = talents.slice(340) as [Resume, Resume];
    expect(details(await read(talents[0]!.userId, {}))).toBe(false); // what a chat needs of them
    const collect = { type: 1, status: 1, jobUserId: other.userId };
    await call("POST", "/alternately/collect/doCollect", collect);
    // Collecting a talent doesn't turn them into somebody known: after 300 new ones their resume
    // stays closed. One that was read before the limit can still be opened.
    expect(await read(other.userId)).toMatchObject({ code: 500 });
    expect(await read(talents[0]!.userId)).toMatchObject({ code: 200 });
    const list = async (pageNum: number) =>
      (await call("POST", "/resume/resumeNotes/getListByScore", { pageNum, pageSize: 100 })).code;
    // Ten different pages a day pass and reading one again is free: the repeated 1 and the last 10
    // succeed, the 11 is refused. A day later page 11 is accepted as the first, so it is the count
    // that matters and not the page's number.
    const pages = [1, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 10];
    const codes = [];
    for (const page of pages) codes.push(await list(page));
    expect(codes).toEqual(pages.map((page) => (page > 10 ? 500 : 200)));
    clock.advance(DAY);
    expect([(await read(next.userId)).code, await list(11)]).toEqual([200, 200]);
  });

  // The recruiter collected this talent earlier and may go on reading the resume. Once it is
  // hidden from recruiters, though, whatever tells of plans turns empty: the status and the city
  // become null, the expectations vanish and the search finds nobody.
  test("learns nothing of the plans of somebody whose resume is hidden, whatever they ask", async () => {
    const { call, world } = await asRecruiter();
    const { userId, expectations } = world.market.resumes.look()[0]!;
    const account = () => world.account.accounts.get(userId)!;
    const { nickName } = account();
    account().jobSeeker!.jobWantedStatus = 2;
    await call("POST", "/alternately/collect/doCollect", { type: 1, status: 1, jobUserId: userId });
    const plans = async () => {
      const resume = (await call("POST", "/resume/resumeNotes/getResumeNotes", { jobUserId: userId })).data;
      const [collected] = (await call("GET", "/correlation/getCollectedResumeList?pageNum=1&pageSize=10")).data.list;
      const talents = await call("POST", "/resume/resumeNotes/getListByScore", { key: nickName });
      return [
        resume.jobWantedStatus,
        resume.jobExpectationList.length,
        collected.jobExpectationList.length,
        collected.jobCityId,
        talents.data.list.some((row: Row) => row.userId === userId),
      ];
    };
    expect(await plans()).toEqual([2, expectations.length, expectations.length, SERVICE_AREA, true]);
    account().jobSeeker!.privacy.hideResumeFromBoss = 1;
    expect(await plans()).toEqual([null, 0, 0, null, false]);
  });

  test("sees a post closed once its last day is over, and opens it only with a new one", async () => {
    const { call, callAs, signIn, world, clock, mine } = await asRecruiter();
    const { id } = mine.find(({ type }) => type === 1)!;
    // The last day is a date without a time, so the stamp of tomorrow is cut to its first ten
    // characters.
    Object.assign(world.market.posts.get(id)!, { status: 1, endTime: stamp(clock.now() + DAY).slice(0, 10) });
    const seeker = await signIn(SEEKER, 1);
    const state = async () =>
      (await callAs("POST", "/post/publishPost/getPublishPost", { postId: id }, seeker)).data.publishPostParam.sattus;
    expect(await state()).toBe(1);
    clock.advance(3 * DAY);
    expect(await state()).toBe(0);
    const open = () => call("POST", "/post/publishPost/up", { postId: id });
    expect(await open()).toMatchObject({ code: 500 });
    const { publishPostParam } = (await call("POST", "/post/publishPost/getPublishPost", { postId: id })).data;
    // Sends back just what the server gave, with its old last day. That is refused like opening by
    // hand, so a post that has run out can't come back without a new date.
    expect(await call("POST", "/post/publishPost/update", publishPostParam)).toMatchObject({
      code: 500,
      msg: "截止时间不能小于当前时间",
    });
    // Today's date is enough: a last day counts until it is over.
    world.market.posts.get(id)!.endTime = stamp(clock.now()).slice(0, 10);
    expect([(await open()).code, await state()]).toEqual([200, 1]);
  });
});

test("a post that nobody has watched for 60 days pauses, a week after its recruiter was told, until somebody wants it open", async () => {
  const { callAs, signIn, clock, colleague, userId, world, ...back } = await asRecruiter();
  const backend = { ...back, world, clock };
  const posts = () => world.market.posts.peekWhere("belonger", colleague.id);
  // Posts with a last day are left out, since they end by themselves and would disturb the counts
  // below.
  const open = () => posts().filter(({ status, endTime }) => status === 1 && !endTime);
  const [mine, theirs] = open().map(({ id }) => id);
  const count = open().length;
  const told = () => world.support.notices.peekWhere("userId", colleague.id).filter(({ title }) => /暂停/.test(title));
  // Lets days pass and runs the pausing twice ("12" has two characters), so a second run that told
  // people again would show. It returns the number of notices and of open posts.
  const pass = async (days: number) => {
    clock.advance(days * DAY);
    for (const _ of "12") await pauseUnwatched(backend);
    return [told().length, open().length];
  };
  const own = await signIn(colleague.phone, 2);
  // The days add up: after 52 nothing happens, after 53.1 the notice is sent, seven days short of
  // 60, and after 59.1 the posts are still open.
  expect([await pass(52), await pass(1.1), await pass(6)]).toEqual([
    [0, count],
    [1, count],
    [1, count],
  ]);
  // Any visit starts the count again, so the next seven days bring nothing. After 53.1 days a
  // second notice comes, and after 60.1 the posts are paused.
  await callAs("GET", "/user/info", undefined, own); // they are back in time
  expect([await pass(7), await pass(46.1), await pass(7)]).toEqual([
    [1, count],
    [2, count],
    [2, 0],
  ]);
  const paused = world.market.posts.look().filter(({ isPaused }) => isPaused);
  expect(new Set(paused.map(({ belonger }) => belonger))).toEqual(new Set([userId, colleague.id])); // no sample people

  const seeker = await signIn(SEEKER, 1);
  // What a seeker sees of a post: its state, whether they are told of a pause, how many posts the
  // colleague offers, and whether the table of open posts lists it. A paused post must look simply
  // closed, hence undefined for the second.
  const seen = async (postId?: number) => {
    const { data } = await callAs("POST", "/post/publishPost/getPublishPost", { postId }, seeker);
    const offers = await callAs(
      "GET",
      `/post/publishPost/getActiveListByUserId?userId=${colleague.id}`,
      undefined,
      seeker,
    );
    const listed = back.store.select("SELECT 1 FROM open_posts WHERE id = :id AND until > 0", { id: postId! });
    return [data.publishPostParam.sattus, data.isPaused, offers.data.length, listed.length];
  };
  expect(await seen(theirs)).toEqual([0, undefined, 0, 0]);

  // The administrator finds it among the company's posts, and opens it in place of whoever is away.
  const administrator = await signIn(ADMINISTRATOR, 2);
  const { data } = await callAs("GET", "/company/postManager?pageSize=1000", undefined, administrator);
  expect(data.records.map((one: Row) => one.publishPostId)).toContain(theirs);
  // Opened by the administrator, the post must stay open through the next runs, although its own
  // recruiter is still away.
  await callAs("POST", "/post/publishPost/up", { postId: theirs }, administrator);
  expect([await pass(1), await seen(theirs)]).toEqual([
    [2, 1],
    [1, undefined, 1, 1],
  ]);

  // Whoever is back reads which are paused, and they stay so until they are opened.
  const rows = async () =>
    Object(await callAs("GET", "/post/publishPost/pc/manager/list?pageSize=1000", undefined, own)).rows;
  // All but the one the administrator opened are still paused. Coming back doesn't open them: the
  // next line passes another day and counts one open post, until the recruiter opens the second.
  expect((await rows()).filter((one: Row) => one.isPaused).length).toBe(count - 1);
  expect(await pass(1)).toEqual([2, 1]);
  await callAs("POST", "/post/publishPost/up", { postId: mine }, own);
  expect([await pass(1), (await rows()).find(({ id }: Row) => id === mine).isPaused]).toEqual([[2, 2], false]);
});

// Sends odd bodies to the operations of three areas, as a recruiter and as a seeker. The field
// names are the ones these operations read, so strange values reach the places where they are
// used.
test("no malformed request breaks an operation", async () => {
  const keys =
    "id postId positionId bossUserId jobUserId resumeId userId corporationId industryId townId cityId type status category categories key name title location lat lon latitude longitude distance industryList idList pageNum pageSize handleType newObject annex fileUrl albumId bossName avatar otherWelfare business workTimes startTime corporationIds shieldStatus recruiterUserId jobSeekerId lowestMoney maximumMoney";
  const bodies = [null, [], 5, "text", [{ fileUrl: 5 }], ...oddBodies(keys)];
  const backend = tryOut();
  const routes = [marketRoutes, ownCompanyRoutes, referenceRoutes].flatMap((area) => area(backend).routes);
  // A lower bound on the number of routes, so the test can't pass by having found few or none to
  // ask.
  expect(routes.length).toBeGreaterThan(80);
  await askOddly(backend, routes, bodies, [await backend.signIn(ADMINISTRATOR, 2), await backend.signIn(SEEKER, 1)]);
});
