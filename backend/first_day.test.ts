/*
 * Plays the first days of a town that starts without sample people: companies are founded and job
 * seekers sign up through requests, then the tests look at what each of them is shown. `newTown`
 * makes a back end on a database of its own and returns `employer` and `jobSeeker`, which go
 * through the whole registration and hand back functions for the later requests. These requests
 * fail the test on any code but 200 and add their answers to `answers`, which the whole file
 * shares. The environment has to be set before the back end's modules are loaded, so these are
 * imported dynamically.
 */
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test, vi } from "vitest";
import type { Envelope } from "./testing.ts";

// The settings have to stand before anything reads them.
const TOWN = {
  DEFAULT_CITY_NAME: "深圳市",
  DEFAULT_DISTRICT_NAME: "南山区",
  DEFAULT_PLACE: "22.5333,113.9304",
  TOWN_STREETS:
    "粤海街道 22.5212,113.9386|南头街道 22.5440,113.9190|西丽街道 22.5800,113.9520|蛇口街道 22.4850,113.9150",
};
for (const [name, value] of Object.entries(TOWN)) vi.stubEnv(`VITE_${name}`, value);
/**
 * Static imports would be evaluated before the loop above, whatever their place in the file; the
 * type import further up is erased and loads nothing.
 */
const { createBackend } = await import("./app.ts");
const { day } = await import("./clock.ts");
const { Store } = await import("./store/store.ts");
const { deskEntries, tryOut } = await import("./testing.ts");
const { kinds } = await import("./reference/occupations.ts");
const { SERVICE_AREA } = await import("./reference/areas.ts");

type Row = Envelope["data"];

const LICENCE = "/storage/drawn/scene/office-1.svg";
/**
 * Takes the first hit; a work that the list of occupations doesn't know ends in a TypeError here.
 */
const codeOf = (work: string) => kinds.find(work)[0]!.code;

/** All that anybody has been answered; nobody there has heard of the sample town. */
const answers: string[] = [];

function newTown() {
  const store = new Store(join(tmpdir(), `${crypto.randomUUID()}.sqlite`), false);
  const backend = tryOut(createBackend({ store, sample: false, standIns: true }));
  const phoneOf = async (phone: string, dignity: 1 | 2) => {
    const { call } = await backend.phoneOf(phone, dignity);
    return async (method: string, path: string, body?: unknown) => {
      const answer = await call(method, path, body);
      answers.push(JSON.stringify(answer));
      // Fails at the request that went wrong, with its path and message, rather than later at some
      // missing field.
      expect(answer.code, `${path}: ${answer.msg}`).toBe(200);
      return answer.data as Row;
    };
  };

  /** Founds a company, and has an address there. */
  async function employer(phone: string, name: string, street: string) {
    const call = await phoneOf(phone, 2);
    const send = (step: string, said: object = {}) => call("POST", "/company/createflow", { step, ...said });
    // The order of the steps matters: the identity check, whose id the second request takes from
    // the first, comes between "1" and "3", and the licence is handed in last.
    await send("1", { corporationName: `深圳市${name}有限公司`, outPost: "店长", avatar: "" });
    const face = await call("PUT", "/user/face/initFace", { name: "方晓", cardId: "131082199001011234" });
    await call("GET", `/user/face/checkFace?certifyId=${face}`);
    await send("3", { corporationAbbreviation: name, trade: 101, scale: 2 });
    await call("GET", "/company/createflow/retrieve");
    await send("4");
    await send("5", { businessLicense: LICENCE });
    // Approves the first entry on the desk, so employers have to be founded one after the other,
    // each awaited before the next.
    deskEntries(backend, "reviews")[0]!.press("通过");
    await call("GET", "/user/page/rm");
    // Every company gets the same point, that of 粤海街道 in TOWN_STREETS, whatever `street` says; the
    // companies' addresses differ in their text only.
    const [lat, lon] = [22.5212, 113.9386];
    await call("POST", "/company/address/add", { details: "3号", mapDetails: street, lat, lon });
    // The company founded last is taken for this one, which is another reason not to found two at
    // once.
    const { id: postAddressId } = backend.world.market.companies.look().at(-1)!.addresses[0]!;
    // `work` decides the occupation and, unless `more` names another, the title as well. `more` is
    // spread last and so replaces any of the defaults.
    const publish = (work: string, more: object = {}) =>
      call("POST", "/post/publishPost/save", {
        postId: codeOf(work),
        title: work,
        type: 0,
        postDuty: "见面谈",
        postAddressId,
        lowestMoney: 5,
        maximumMoney: 8,
        ...more,
      });
    const talents = async (wishes: object = {}) =>
      call("POST", "/resume/resumeNotes/getListByScore", { pageSize: 10, ...wishes });
    const posts = () => call("GET", "/post/publishPost/getListByUserIdSort");
    return { call, publish, talents, posts };
  }

  /** Signs up to look for some work. */
  async function jobSeeker(phone: string, nickName: string, work: string, jobType = 0) {
    const call = await phoneOf(phone, 1);
    await call("POST", "/user/userJobDetails/update", { avatar: "/storage/drawn/avatar/m1.svg", sex: 0 });
    await call("POST", "/user/userJobDetails/updateNick", { first: true, nickName });
    await call("POST", "/user/userJobDetails/update", { birthday: "1975-05-01" });
    await call("POST", "/resume/jobExpectation/add", {
      jobType,
      postId: codeOf(work),
      jobCityId: SERVICE_AREA,
      expectedMoneyStatus: 0,
    });
    // Names no occupation, so the search words decide; `home` adds the wished occupation and
    // whether side work is wanted.
    const find = (wishes: object = {}) =>
      call("POST", "/post/publishPost/getListByHome", { pageSize: 10, areaId: SERVICE_AREA, ...wishes });
    const home = (wishes: object = {}) => find({ postId: codeOf(work), sideline: jobType === 1, ...wishes });
    return { call, find, home };
  }
  return { ...backend, employer, jobSeeker };
}

const names = ({ list }: Row) => list.map(({ postName }: Row) => postName);

test("from nobody to three companies and five job seekers no list is empty while there is something to show", async () => {
  const { employer, jobSeeker } = newTown();
  const accountant = await jobSeeker("13712340011", "小周", "会计");
  // Only here may the list be empty, as there isn't a single post yet; nothing is named as missing
  // either.
  expect(await accountant.home()).toMatchObject({ list: [], notFound: null });

  const tea = await employer("13712340001", "山脚茶业", "西丽街道");
  await tea.publish("采摘工");
  const here = { latitude: 22.52, longitude: 113.93 };
  // The only post isn't what an accountant looks for, but it is shown all the same, and `notFound`
  // names the wish that wasn't met. This has to hold for each way of sorting.
  for (const wishes of [{}, { latest: true }, { nearBy: true, ...here }])
    expect(await accountant.home(wishes)).toMatchObject({ list: [{ postName: "采摘工" }], notFound: "会计" });
  // An occupation that nobody offers and two words that fit any post: none of them may end in an
  // empty list.
  for (const key of ["会计", "招聘", "工作"])
    expect(names(await accountant.find({ key, search: true })), key).toEqual(["采摘工"]);

  // Whoever looks for full-time work sees the same by the day before any other.
  const builder = await employer("13712340002", "大冲建筑", "粤海街道");
  const byDay = { type: 1, settlementMethod: 1, settlementUnit: 2, lowestMoney: 300, maximumMoney: 400 };
  await builder.publish("瓦工", { ...byDay, postDuty: "会砌墙贴砖" });
  await builder.publish("电工");
  const mason = await jobSeeker("13712340012", "老李", "瓦工");
  // The mason wished for `jobType` 0 and the post has `type` 1, so it is shown with the mark
  // `otherWork`. As the occupation does fit, `notFound` stays null.
  expect(await mason.home()).toMatchObject({ list: [{ postName: "瓦工", type: 1, otherWork: true }], notFound: null });
  expect(names(await mason.find({ key: "砌墙", search: true }))[0]).toBe("瓦工");
  const nextDoor = await mason.find({ key: "宝安 电工", search: true }); // and no 保安
  // One word of the two is enough to find the post; the other is named in `notFound`.
  expect([names(nextDoor)[0], nextDoor.notFound]).toEqual(["电工", "宝安"]);

  const shop = await employer("13712340003", "海边小吃", "蛇口街道");
  await shop.publish("服务员");
  const [post] = await shop.posts();
  // The phone numbers end in 20, 21 and 22, clear of the two job seekers who signed up before.
  for (const [nth, work] of ["司机", "保洁", "采摘工"].entries())
    await jobSeeker(`1371234002${nth}`, `小${work}`, work);
  const found = await shop.talents({ postId: post.id });
  // The accountant, the mason and these three make five. None of them looks for work as a waiter,
  // so all are shown and `notFound` says what was wanted.
  expect([found.list.length, found.notFound]).toEqual([5, "服务员"]);
  expect(found.list.every(({ startWorkDate }: Row) => startWorkDate === null)).toBe(true);

  const school = `/system/dictionary/school?key=${encodeURIComponent("学")}`;
  // Asked only for their answers, which the check below goes through together with all the earlier
  // ones.
  for (const ask of ["/system/area/list", "/job/map/around?location=22.52,113.93", school]) await shop.call("GET", ask);
  expect(answers.filter((answer) => /三河|廊坊|燕郊/.test(answer))).toEqual([]);
});

test("what stands in a post's title or address finds that post, and is no slip of something else", async () => {
  const { employer, jobSeeker } = newTown();
  const seeker = await jobSeeker("13712340011", "小周", "会计");
  const workshop = await employer("13712340001", "远山精工", "王府井百货");
  // Title and occupation differ on purpose, so a hit on "CNC" can only come from the title.
  await workshop.publish("普工", { title: "CNC操作员" });
  const school = await employer("13712340002", "小青藤教育", "来福士广场");
  await school.publish("英语教师", { title: "少儿英语老师" });
  await school.publish("室内设计师", { title: "家装设计师" });
  await school.publish("保洁", { title: "钟点工" });
  await school.publish("电工");
  // The key on the left has to bring the title on the right to the top. 点工 also stands inside 钟点工,
  // but it sounds like 电工, and the electrician has to come first. 王府井 occurs only in the
  // workshop's address. 来福士 fits all four of the school's posts, so there the second word decides.
  for (const [key, title] of [
    ["CNC", "CNC操作员"],
    ["少儿英语", "少儿英语老师"],
    ["家装", "家装设计师"],
    ["点工", "电工"],
    ["王府井", "CNC操作员"],
    ["王府井 普工", "CNC操作员"],
    ["来福士 电工", "电工"],
  ]) {
    // `notFound` has to be null, as a hit in a title or an address is a full one and no
    // substitute.
    const { list, notFound } = await seeker.find({ key, search: true });
    expect([list[0]?.title, notFound], key).toEqual([title, null]);
  }
});

test("a company that was founded there shows that its licence was approved, and no entry that nobody has registered", async () => {
  const { employer, jobSeeker, clock, world } = newTown();
  await employer("13712340001", "山脚茶业", "西丽街道");
  const { call } = await jobSeeker("13712340011", "小周", "会计");
  const { id, name } = world.market.companies.look()[0]!;
  for (const page of [`view/${id}`, `businessInfo?corporationId=${id}`]) {
    const shown = await call("GET", `/company/${page}`);
    expect(shown).toMatchObject({ name, licenceCheckedAt: day(clock.now()) });
    // 方晓 is the name from the founder's identity check, which isn't for others to see. The next
    // words belong to an entry in a business register, and "undefined" would betray a text that
    // was put together from a missing value.
    expect(JSON.stringify(shown)).not.toMatch(/方晓|存续|人民币|有限责任|监督管理局|undefined/);
  }
});
