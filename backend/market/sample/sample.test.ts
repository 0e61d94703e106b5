/*
 * Checks the generated sample world for contradictions, then tries two things that its users meet
 * through the backend's own interface. Companies, posts, people, past jobs and chats are read once
 * from one shared backend and joined into flat rows. Every entry of the rule table searches those
 * rows, or the live tables, and returns the offenders, so an empty list means that the rule holds.
 * The first test runs all the rules and reports them together; the other two sign in as a sample
 * job seeker and fetch the videos of companies.
 */
import { expect, test } from "vitest";
import { besideStreet } from "../../../src/shared/street_plan.ts";
import { GREETINGS } from "../../account/greetings.ts";
import { industryGroup, industryName } from "../../reference/industries.ts";
import { kinship, postOf, tradeOf } from "../../reference/occupations.ts";
import { mapPoint } from "../../reference/places.ts";
import { newBackend, tryOut } from "../../testing.ts";
import type { Company, Post, WorkEntry } from "../world.ts";

const backend = newBackend();
const { world, fetch } = backend;
const { account, market, chat } = world;
const companies = new Map(market.companies.look().map((company) => [company.id, company]));
/**
 * Each post carries its whole company, so that a rule can compare the two without a lookup of its
 * own.
 */
const posts = market.posts.look().map((post) => ({ ...post, company: companies.get(post.companyId)! }));
/**
 * The works are turned round in a copy, because reverse() changes an array in place and the stored
 * resume has to stay as it is. The rules on careers rely on this order, oldest job first. Where
 * resume and account share a key, the account's value wins, as it is spread later.
 */
const people = market.resumes.look().map((resume) => {
  const person = account.accounts.peek(resume.userId)!;
  return { ...resume, ...person, works: [...resume.works].reverse(), name: `${person.nickName} ${person.phone}` };
});
/**
 * One row for each past job, with the name and phone of whoever had it, so that a failing example
 * tells whose resume to look at.
 */
const jobs = people.flatMap(({ works, name }) => works.map((work) => ({ ...work, name })));
const talks = chat.chats.look();

/** Posts that only firms of some groups of industries have. */
const AT_HOME: [RegExp, RegExp][] = [
  [/^汽车销售/, /汽车/],
  [/^(护士|全科医生|中医|医疗器械销售)/, /医疗/],
  [/^(房产|置业)/, /房地产/],
  [/^(幼儿园|小学)教师/, /教育/],
  [/^(饲养员|兽医|大棚)/, /农林/],
  [/^(Java|算法|图像算法)/, /互联网|金融/],
];
/**
 * A pair binds only the posts whose name it matches: 兽医 needs an industry group with 农林 in its
 * name, while a post that matches no pattern passes in any company. It judges open posts and the
 * past jobs of resumes alike.
 */
const isTrustedDevice = (post: string, { trade }: Company) =>
  AT_HOME.every(([posts, groups]) => !posts.test(post) || groups.test(industryName(industryGroup(trade))));

/** Words in titles and keywords that have to be true, and what the text then says. */
const PROMISES: [RegExp, (post: Post, company: Company) => boolean, RegExp][] = [
  [/双休/, ({ type }, { breakStatus }) => type === 0 && breakStatus === 1, /双休/],
  [
    /包吃住|包食宿/,
    ({ type }, { welfares }) => type === 0 && welfares.includes(10) && welfares.includes(11),
    /包吃、包住/,
  ],
  [/五险一金/, ({ type }, { welfares }) => type === 0 && welfares.includes(1), /五险一金/],
  [/时间自由|接单自由/, ({ workTimeMode }) => workTimeMode === 2, /时间自由/],
  [/周末班/, ({ workDays }) => workDays === "6,7", /周六、周日，\d/],
];

/**
 * The end of the name counts for 总经理, so that 总经理助理 is no leader by it.
 */
const isLeader = (name: string) => /总监|总经理$|厂长/.test(name);
/**
 * Lower ends of the pay of full-time posts in one trade. Posts with a maximum of 0 state no pay
 * and are left out, as they would pull the minimum down to nothing. If no post matches, Math.min
 * gives Infinity and Math.max -Infinity, and the comparison of leaders with assistants finds no
 * offence.
 */
const lowestPay = (trade: number, names: RegExp) =>
  posts
    .filter(({ type, maximumMoney, category }) => type === 0 && maximumMoney > 0 && tradeOf(category)!.code === trade)
    .filter(({ category }) => names.test(postOf(category)!.name))
    .map(({ lowestMoney }) => lowestMoney);

/** How old people are when they leave a school, by its code. */
const AGES = [0, 16, 18, 18, 21, 22, 25, 28];
/**
 * Counts in whole months and ignores the day, so "2001-09" and "2001-09-30" are the same. From
 * 2001-09 to 2020-06 it is 24246 - 24021 = 225 months, or 18.75 years.
 */
const years = (from: string, to: string) =>
  (Number(to.slice(0, 4)) * 12 + Number(to.slice(5, 7)) - Number(from.slice(0, 4)) * 12 - Number(from.slice(5, 7))) /
  12;
const today = new Date().toISOString();

/**
 * Anchored at both ends: only the whole name counts, and a longer one that contains it passes.
 */
const FAMOUS = /^(马云|李娜|李宁|姚明|刘洋|黄磊|邓超|汪洋|张一鸣|林俊杰|任志强|杨颖|丁磊|张勇)$/;

/** Whatever contradicts itself, by the rule that it breaks. */
const RULES: Record<string, () => unknown[]> = {
  "a post asks for an education that not everybody has": () =>
    posts.filter(({ background, duty }) => background === 1 || duty.includes("以下及以上")),
  "who has to have worked for years is no fresh graduate": () =>
    posts.filter(({ experience, duty }) => experience > 1 && duty.includes("应届")),
  "what a title or a keyword promises is true, and said in the text": () =>
    posts.filter((post) =>
      PROMISES.some(
        ([words, isTrue, said]) =>
          words.test(post.title + post.tag) && !(isTrue(post, post.company) && said.test(post.duty)),
      ),
    ),
  "a title has room in the form": () => posts.filter(({ title }) => title.length > 10),
  "a part-time post has hours of its own, and is called part-time by the app alone": () =>
    posts.filter(({ type, title, duty, company, workTimes: [time] }) =>
      type === 0
        ? !duty.includes(`${company.workStart}-${company.workEnd}`)
        : title.includes("兼职") || !duty.includes(time ? `${time.startTime}-${time.endTime}` : "时间自由"),
    ),
  "whoever leads many has worked for years, and works full-time": () =>
    posts.filter(
      ({ category, experience, type }) => isLeader(postOf(category)!.name) && (experience < 5 || type === 1),
    ),
  "whoever leads earns more than who assists": () =>
    [20100, 20200].filter((trade) => Math.min(...lowestPay(trade, /总监/)) <= Math.max(...lowestPay(trade, /助理/))),
  "a firm has work of its trade": () => [
    ...posts.filter(({ category, company }) => !isTrustedDevice(postOf(category)!.name, company)),
    ...jobs.filter(({ corporationId, postName }) => !isTrustedDevice(postName, companies.get(corporationId!)!)),
  ],
  "a firm has been there before anybody worked in it": () =>
    jobs.filter((job) => companies.get(job.corporationId!)!.registration!.founded.slice(0, 7) > job.thenStartTime),
  "people leave school at its age, and then begin to work": () =>
    people.filter(({ birthday, educations, startWorkDate }) =>
      educations.some(
        ({ background, schoolEndTime }) =>
          Math.abs(years(birthday!, schoolEndTime!) - AGES[background]!) > 1 ||
          (startWorkDate !== "" && startWorkDate! <= schoolEndTime!),
      ),
    ),
  "one job follows the other, from the first day of work on": () =>
    people.filter(({ works, startWorkDate }) => {
      // The first job has to start exactly when working life does, each later one no earlier than
      // the one before it ended. Months are compared as text, which works because they are padded:
      // after an end in 2020-03, a start in 2020-03 passes and one in 2020-02 doesn't.
      const follows = ({ thenStartTime }: WorkEntry, nth: number) =>
        nth === 0 ? thenStartTime === startWorkDate : works[nth - 1]!.thenEndTime <= thenStartTime;
      // Without any job the start of work has to be empty too; every() alone would accept an empty
      // list whatever the date says.
      return works.length === 0 ? startWorkDate !== "" : !works.every(follows);
    }),
  "who is employed has a job, and who isn't had one lately": () =>
    people.filter(({ works, jobSeeker }) => {
      // The newest job, as the works run from old to new; undefined for who has never worked, who
      // then counts as not employed.
      const last = works.at(-1);
      const isEmployed = last?.endThisDay === 1;
      // The comparison with 0 binds first: being employed has to go with a status above 0, and
      // being without a job with 0. Whoever has left their last job may have done so at most a
      // year ago, and who never had one is spared that check.
      return (
        isEmployed !== jobSeeker!.jobWantedStatus! > 0 || (last && !isEmployed && years(last.thenEndTime, today) > 1)
      );
    }),
  "not everybody began in the same month": () =>
    new Set(people.map(({ startWorkDate }) => startWorkDate!.slice(5))).size > 4 ? [] : ["all"],
  "a company counts its people, and is as old as it says": () =>
    market.companies
      .look()
      .filter(
        ({ introduction, registration }) =>
          /\D0-/.test(introduction) || !introduction.includes(`成立于${registration!.founded.slice(0, 4)}年`),
      ),
  "nobody has the name of somebody whom everybody knows": () =>
    [
      ...account.accounts.look().map(({ nickName }) => nickName),
      ...[...companies.values()].flatMap(({ seniors }) => seniors.map(({ name }) => name)),
    ].filter((name) => FAMOUS.test(name ?? "")),
  "an address lies beside a street of the map": () =>
    [...companies.values()]
      .flatMap(({ addresses }) => addresses)
      .filter(({ lat, lon }) => {
        const [x, y] = mapPoint(lat, lon);
        const [nearX, nearY] = besideStreet(x, y);
        // A distance of up to 3 in the map's own units still counts as beside the street: 2 off
        // both ways is about 2.83 and passes, 3 and 1 is about 3.16 and doesn't.
        return Math.hypot(nearX - x, nearY - y) > 3;
      }),
  "people talk about posts that fit them, and of the work that they have done": () =>
    talks.filter(({ jobSeekerId, positionId }) => {
      const { expectations, works } = market.resumes.peek(jobSeekerId)!;
      const { category } = market.posts.peek(positionId!)!;
      // One wish that is akin to the post is enough, however far off the others are.
      return works.length === 0 || !expectations.some(({ postId }) => kinship(postId, category) > 0);
    }),
  "people take an interest in posts that fit them": () =>
    market.marks.entries().filter(([id, { collected }]) =>
      Object.keys(collected.posts).some((post) => {
        // Whoever has marks but no resume has no wishes either, so any post that they have
        // collected is reported.
        const wishes = market.resumes.peek(Number(id))?.expectations ?? [];
        const { category } = market.posts.peek(Number(post))!;
        return !wishes.some(({ postId }) => kinship(postId, category) > 0);
      }),
    ),
  "no company pays for overtime that nobody works, or for meals that it gives": () =>
    market.companies
      .look()
      .filter(
        ({ overtime, welfares }) =>
          (overtime === 1 && welfares.includes(9)) || (welfares.includes(10) && welfares.includes(12)),
      ),
  "nobody says what nobody would": () => [
    ...GREETINGS.map(({ template }) => template.replace(/\$\{experience\}/, "暂无经验")).filter((text) =>
      /有暂无|暂无经验的/.test(text),
    ),
    ...chat.messages.look().filter(({ body }) => /早上|作品|undefined|\{\w+\}/.test(String(body.msg ?? ""))),
  ],
};

test("nothing in the sample world contradicts itself", () => {
  // Were one of these lists empty, the product would be 0; without this, rules could hold merely
  // because there is nothing to search.
  expect(people.length * posts.length * jobs.length * talks.length).toBeGreaterThan(0);
  const broken = Object.entries(RULES).map(([rule, find]) => [rule, find()] as const);
  // Keeps the rule, the number of offenders and the first of them, so that one failed run shows
  // every broken rule with an example.
  const examples = broken
    .filter(([, found]) => found.length > 0)
    .map(([rule, found]) => [rule, found.length, found[0]]);
  expect(examples).toEqual([]);
});

test("a sample job seeker has yet to open what home shows first, and has opened some of the rest", async () => {
  const { call } = await tryOut(backend).phoneOf("13903160001", 1);
  const { expectations } = people.find(({ phone }) => phone === "13903160001")!;
  // The first wish of the resume decides which posts are asked for.
  const asked = { postId: expectations[0]!.postId, sideline: false, pageSize: 10 };
  const page = async (pageNum: number): Promise<{ latest: boolean }[]> =>
    (await call("POST", "/post/publishPost/getListByHome", { ...asked, pageNum })).data.list;
  // Ten times true also demands a full page: a shorter list fails as well.
  expect((await page(1)).map(({ latest }) => latest)).toEqual(Array(10).fill(true));
  // One opened post on the second and third page together is enough.
  expect([...(await page(2)), ...(await page(3))].some(({ latest }) => !latest)).toBe(true);
});

test("some companies have a video, which comes piece by piece, and whose still is a picture", async () => {
  const videos = [...companies.values()].flatMap(({ album }) => album.filter(({ type }) => type === 2));
  // A Request needs an absolute address, while albums hold paths, hence the host in front.
  const get = (address: string, headers = {}) => fetch(new Request(`http://localhost${address}`, { headers }));
  // Companies may share a video, so each address is fetched once, and there have to be at least
  // two different ones.
  const addresses = new Set(videos.map(({ url }) => url));
  expect(addresses.size).toBeGreaterThan(1);
  for (const address of addresses) {
    // Both ends of a range count, so this asks for 8 bytes. An MP4 file starts with a length of
    // four bytes, followed by the box type "ftyp" and the brand, here "isom".
    const piece = await get(address, { range: "bytes=4-11" });
    expect([piece.status, piece.headers.get("content-type"), await piece.text()]).toEqual([
      206,
      "video/mp4",
      "ftypisom",
    ]);
    const still = await get(`${address}?x-oss-process=video/snapshot,t_1000,m_fast`);
    expect(still.headers.get("content-type")).toBe("image/svg+xml");
  }
});
