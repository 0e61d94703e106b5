/*
 * Checks that repeated requests, kept records and pushed notices stay within bounds. The first
 * test drives bare `RateLimit` objects and moves their clock by hand. The others set up a backend
 * of their own, call its endpoints as phones or push through its message connection, and then look
 * at the answers, at what `world` keeps or at the texts heard. Within a test the order of calls
 * matters, since each step builds on the counts before it.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { HOUR, MINUTE } from "./clock.ts";
import { twoPeople } from "./interviews/testing.ts";
import { noMarks } from "./market/world.ts";
import { RateLimit } from "./rate_limits.ts";
import { accountOf, imLogin, newBackend, tryOut } from "./testing.ts";

test("who asks too much waits alone, and reads how long", () => {
  const { clock } = newBackend();
  const measure = new RateLimit(clock, 10, 3 * HOUR);
  measure.take("a", 9);
  clock.advance(HOUR);
  for (const who of ["a", "b"]) measure.take(who);
  // The window of "a" began an hour ago and lasts three, so two hours remain.
  expect(() => measure.take("a")).toThrow("操作过于频繁，请2小时后再试");
  measure.take("b", 9);
  clock.advance(HOUR + 30 * MINUTE);
  expect(() => measure.take("a")).toThrow("请30分钟后再试");
  clock.advance(30 * MINUTE);
  measure.take("a", 10);
  // The window of "b" began an hour after the first of "a": 60 minutes remain, which `waitInWords`
  // turns into one hour.
  expect(() => measure.take("b")).toThrow("请1小时后再试");
  for (let time = 0; time < 20; time++) measure.take(undefined);

  const hourly = new RateLimit(clock, 10, HOUR, new RateLimit(clock, 15, 24 * HOUR));
  hourly.take("a", 10);
  // The hourly limit refuses before it asks the longer one, so these attempts leave the daily
  // count at 10, and 5 more fit later.
  for (let time = 0; time < 20; time++) expect(() => hourly.take("a")).toThrow("请1小时后再试");
  clock.advance(HOUR);
  hourly.take("a", 5);
  // Now the daily limit refuses, at 15 and with 23 hours left. It throws before the hourly count
  // is raised, which stays at 5; otherwise the sixth attempt would name the hourly wait.
  for (let time = 0; time < 20; time++) expect(() => hourly.take("a")).toThrow("请23小时后再试");
});

test("who has no phone number is counted alone", async () => {
  const town = tryOut();
  const ask = async (number: string, times: number) => {
    const { call } = await town.phoneOf(number, 1);
    accountOf(town, number).phone = ""; // somebody else has it now
    const body = { type: 1, opinionText: "很好" };
    let last: { code: number; msg: string } | undefined;
    for (let time = 0; time < times; time++) last = await call("POST", "/opinion/add", body);
    return last;
  };
  // If both accounts were counted under the empty number, the second one's first request would be
  // refused too.
  expect(await ask("13903160001", 301)).toMatchObject({ msg: expect.stringContaining("操作过于频繁") });
  expect(await ask("13903160002", 1)).toMatchObject({ msg: "操作成功" });
});

test("whatever somebody asks for again and again, what is kept of it has an end", async () => {
  const { phoneOf, world } = tryOut();
  const [recruiter, seeker] = [await phoneOf("13803160001", 2), await phoneOf("13903160001", 1)];
  const { relationId } = (await recruiter.call("GET", "/company/colleague/listSimple")).data.at(-1);
  const company = () => world.market.companies.peek(1001)!;
  const place = { lat: 39.95, lon: 117, details: "1号", mapDetails: "汀禾大厦" };
  const senior = { avatar: "/storage/drawn/avatar/f1.svg", introduction: "您好", post: "经理" };
  // `most` is how much the list may grow, not how long it may be: the sample data may have filled
  // it already.
  const lists: [most: number, kept: () => number, ask: (nth: number) => unknown][] = [
    [
      0,
      () => world.market.visits.look().length,
      (nth) => seeker.call("POST", "/post/publishPost/getListByHome", { latest: true, postId: 900_000_000 + nth }),
    ],
    [200, () => world.storage.credentials.look().length, () => seeker.call("GET", "/aliyun/upload/credential")],
    [100, () => company().addresses.length, () => recruiter.call("POST", "/company/address/add", place)],
    [
      50,
      () => company().seniors.length,
      (nth) => recruiter.call("POST", "/company/boss", { ...senior, bossName: `林${nth}` }),
    ],
    [
      300,
      () => world.team.log.look().length,
      (nth) => recruiter.call("PUT", "/company/colleague/changePost", { relationId, interiorPost: 1 + (nth % 2) }),
    ],
  ];
  for (const [most, kept, ask] of lists) {
    const before = kept();
    for (let nth = 0; nth < most + 10; nth++) await ask(nth);
    // The source text of `ask` serves as the message, to tell which list failed.
    expect(kept() - before, String(ask)).toBeLessThanOrEqual(most);
  }
});

test("of what somebody collects or waves away there is an end", async () => {
  const { phoneOf, world } = tryOut();
  const { call } = await phoneOf("13903160001", 1);
  const { id } = accountOf({ world }, "13903160001");
  const [post] = world.market.posts.look();
  // Keys and times both run from 0 to 2999, so entry 0 is the oldest.
  const many = () => Object.fromEntries(Array.from({ length: 3_000 }, (_, nth) => [nth, { at: nth }]));
  const marks = noMarks();
  marks.unsuitable.posts = many();
  world.market.marks.set(id, marks);
  const positionId = post!.id;
  await call("POST", "/alternately/inappropriate/doInappropriate", { type: 3, status: 1, positionId });
  const { posts } = world.market.marks.get(id)!.unsuitable;
  // One more in a full list pushes out the oldest and keeps the size.
  expect([Object.keys(posts).length, 0 in posts, positionId in posts]).toEqual([3_000, false, true]);
  const collect = (status: number) => call("POST", "/alternately/collect/doCollect", { type: 2, status, positionId });
  const { collected } = world.market.marks.get(id)!;
  Object.assign(collected, { talents: many(), companies: many() }); // in another role, and on another list
  expect((await collect(1)).code).toBe(200);
  world.market.marks.get(id)!.collected.posts = many();
  expect((await collect(1)).msg).toContain("最多收藏3000个");
  // A full list must still let go of entries, or nobody could make room.
  expect((await collect(0)).code).toBe(200);
});

test("who hides and shows themselves all the time keeps no recruiter's phone busy", async () => {
  const { phoneOf } = tryOut();
  const { call } = await phoneOf("13903160001", 1);
  // The status alternates, so that each call changes something.
  const toggle = (status: number) =>
    call("POST", "/user/jobSeekerPersonalSettings/setHomepageHideResume", { status: status % 2 });
  for (let time = 0; time < 300; time++) await toggle(time);
  expect((await toggle(0)).msg).toBe("操作过于频繁，请24小时后再试");
});

test("who has moved as many interviews as a day allows can still recharge", async () => {
  const { call, invite, terms } = await twoPeople();
  const edit = { ...terms(), interviewRecordId: invite() };
  // The time switches between one and two hours after the first one, so each edit is a real move.
  const move = (nth: number) =>
    call(2, "POST", "/interview/interviewRecord/edit", {
      ...edit,
      interviewTime: edit.interviewTime + (1 + (nth % 2)) * HOUR,
    });
  for (let nth = 0; nth < 300; nth++) expect((await move(nth)).code).toBe(200);
  expect((await move(0)).msg).toBe("操作过于频繁，请24小时后再试");
  // Orders are counted under a key of their own, which the moves haven't used up.
  expect((await call(2, "POST", "/pay/createOrder", { productId: 3, payType: 2 })).code).toBe(200);
});

test("whoever changes something all the time has others look now and then, and once more after the last change", async () => {
  // Only `setTimeout` is faked: the delayed notices wait for it.
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  const backend = newBackend();
  const { im, store } = backend;
  const account = accountOf(backend, "13903160001");
  const name = account.hxUname;
  const heard: string[] = [];
  const { receive } = im.connect((text) => heard.push(text));
  receive(imLogin(backend, account));
  const hears = (change: () => void) => {
    heard.length = 0;
    change();
    store.commit();
    return heard.length;
  };
  const change = (changed: string) => () => im.pushChats(name, { changed });
  expect([hears(change("one")), hears(change("one")), hears(change("another"))]).toEqual([1, 0, 1]);
  // 600 changes, 100 ms apart, fill one minute.
  const inAMinute = hears(() => {
    for (let time = 0; time < 600; time++) {
      change("one")();
      store.commit();
      vi.advanceTimersByTime(100);
    }
  });
  expect(inAMinute).toBeLessThan(10);
  // The last change was held back and is told once; then silence, until a new change is told at
  // once.
  expect(hears(() => vi.advanceTimersByTime(20_000))).toBe(1);
  expect(hears(() => vi.advanceTimersByTime(60_000))).toBe(0);
  expect(hears(change("one"))).toBe(1);
  // Nobody else waits for it, nor does what has been read: it would be told after newer words.
  heard.length = 0;
  // Person 1 is heard once for two changes, and person 2 at once despite them.
  for (const who of [1, 1, 2])
    await store.transaction(() => {
      change("one")();
      return true;
    }, who);
  expect(heard).toHaveLength(2);
  const read = () => im.pushChats(name, { read: "one" });
  expect([hears(read), hears(read)]).toEqual([1, 1]);
});
