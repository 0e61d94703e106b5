import { Category, PostType } from "../../../src/shared/codes.ts";
import type { Account } from "../../account/world.ts";
import { DAY, day } from "../../clock.ts";
import type { Random } from "../../random.ts";
import { bandOf, nameOf } from "../../reference/dictionaries.ts";
import { type Occupation, posts, type Trade, tradeOf } from "../../reference/occupations.ts";
import { welfaresOf } from "../../reference/welfares.ts";
import type { Company, Post } from "../world.ts";
import { SHIFTS } from "./companies.ts";
import { EXPERIENCE, educationIn, isCommon, keywordsOf, payFrom, payTo, rankOf } from "./demands.ts";
import { dutiesOf } from "./duties.ts";
import type { Line } from "./lines.ts";
import type { Sampler } from "./sampler.ts";
import { ATTITUDES } from "./texts.ts";

/** Trades in which many work by the hour, the day or the job; in the others a few do. */
const PART_TIME = new Set(
  "客服、市场/营销、门店销售、仓储、物流/配送、餐饮、酒店、零售、美容/健身、家政/维修、安保、教师、直播、影像/动画、普工/技工、编辑/审核、食品加工、印刷/纸制品、汽车美容/加油站、缝纫/制衣、建筑工人、环卫/回收、本地生活、景区/娱乐、生鲜/熟食、便民服务、婚庆服务、保育/托育、体育教练、演艺/模特、绘画、影楼/照相馆、翻译、实习/储备、零活/杂工".split(
    "、",
  ),
);

/** What titles add where it is true; most add nothing. */
const ADDITIONS = ["", "", "", "双休", "包吃住", "五险一金", "急聘", "提供培训"];
const PART_TIME_ADDITIONS = ["", "", "时间自由", "周末班"];
/** In characters, as the form has it. */
const LONGEST_TITLE = 10;

type Terms = Pick<
  Post,
  | "type"
  | "experience"
  | "lowestMoney"
  | "maximumMoney"
  | "monthMoney"
  | "settlementMethod"
  | "settlementUnit"
  | "workDays"
  | "endTime"
  | "workTimeMode"
  | "workTimes"
>;

/** Which of the company's welfares a word in a title or among the keywords promises. */
const WELFARES: [RegExp, number[]][] = [
  [/包吃住|包食宿/, [10, 11]],
  [/五险一金/, [1]],
  [/培训/, [21]],
];

/** Part-timers get these of the company's welfares. */
const FOR_ALL = new Set([10, 12, 13, 15, 16, 21]);

/** What else such a word says about the hours, the pay or whom they look for; what is in no row is true everywhere. */
const CLAIMS: [RegExp, (terms: Terms, company: Company) => boolean][] = [
  [/双休/, ({ type }, { breakStatus }) => type === PostType.fullTime && breakStatus === 1],
  [/提供培训/, ({ experience }) => experience < 4], // nobody trains who has done it for years
  [
    /两班倒|轮班|早晚班|夜班|月休四天/,
    ({ type }, { breakStatus }) => type === PostType.fullTime && breakStatus === SHIFTS,
  ],
  [/长白班/, ({ type }, { breakStatus }) => type === PostType.fullTime && breakStatus !== SHIFTS],
  [/排班灵活/, ({ type }, { breakStatus }) => type === PostType.partTime || breakStatus === SHIFTS],
  [/时间自由|接单自由/, ({ workTimeMode }) => workTimeMode === 2],
  [/周末班/, ({ workDays }) => workDays === "6,7"],
  [/底薪|寒暑假/, ({ type }) => type === PostType.fullTime],
  [/按工结算/, ({ settlementMethod }) => settlementMethod === 4],
  [/经验丰富|带团经验|驾龄|客户资源|行业资源/, ({ experience }) => experience > 2],
];

/** What each word means, looked up once. */
const meanings = new Map<string, { welfares: number[]; claims: (typeof CLAIMS)[number][1][] }>();
function meaningOf(word: string) {
  const known = meanings.get(word);
  if (known) return known;
  const meaning = {
    welfares: WELFARES.flatMap(([pattern, ids]) => (pattern.test(word) ? ids : [])),
    claims: CLAIMS.flatMap(([pattern, holds]) => (pattern.test(word) ? [holds] : [])),
  };
  meanings.set(word, meaning);
  return meaning;
}

function isTrue(word: string, terms: Terms, company: Company): boolean {
  const { welfares, claims } = meaningOf(word);
  const offers = (id: number) => company.welfares.includes(id) && (terms.type === PostType.fullTime || FOR_ALL.has(id));
  return welfares.every(offers) && claims.every((holds) => holds(terms, company));
}

export interface Employer {
  company: Company;
  line: Line;
  recruiters: readonly Account[];
}

/** A few posts of each category, so that nobody looks in vain; large companies have more of them. */
export function samplePosts(
  sampler: Sampler,
  categories: readonly Occupation[],
  leaders: readonly Employer[],
  firms: readonly Employer[],
): Post[] {
  const { random } = sampler;
  return categories.flatMap((category) => {
    const hires = ({ line }: Employer) => line.jobs.has(category.code);
    const large = leaders.filter(hires);
    const hiring = large.length > 0 ? large : firms.filter(hires);
    const turns = [...new Set(Array.from({ length: 10 }, () => oneOf(random, hiring)))];
    return Array.from({ length: isCommon(category) ? random.int(3, 6) : random.int(1, 2) }, (_, nth) =>
      samplePost(sampler, turns[nth % turns.length]!, category, nth === 0),
    );
  });
}

const weightOf = ({ company }: Employer) => company.scale ** 2;

function oneOf(random: Random, employers: readonly Employer[]): Employer {
  let rest = random.next() * employers.reduce((sum, one) => sum + weightOf(one), 0);
  for (const one of employers) {
    rest -= weightOf(one);
    if (rest < 0) return one;
  }
  return employers[0]!;
}

/** One post in each of the trades of a smaller firm, up to four. */
export const sampleFirmPosts = (sampler: Sampler, firm: Employer): Post[] =>
  sampler.random.sample(firm.line.own, 4).map((posts) => samplePost(sampler, firm, sampler.random.pick(posts)));

const listed = (lines: readonly string[]) => `${lines.map((line, nth) => `${nth + 1}、${line}`).join("；\n")}。`;
const dutyLists = new Map(posts.map((category) => [category, listed(dutiesOf(category))]));

const mayBePartTime = ({ random }: Sampler, category: Occupation) =>
  rankOf(category) < 2 && random.chance(PART_TIME.has(tradeOf(category.code)!.name) ? 0.55 : 0.08);

/** The first of a category is open, names its pay, has a red envelope and is full-time; the others have what chance gives them. */
export function samplePost(
  sampler: Sampler,
  { company, recruiters }: Employer,
  category: Occupation,
  isFirst = false,
  isPartTime = !isFirst && mayBePartTime(sampler, category),
): Post {
  const { random, id, daysAgo, now } = sampler;
  const trade = tradeOf(category.code)!;
  const isRed = isFirst || random.chance(0.12);
  const status = isFirst ? 1 : random.chance(0.06) ? 0 : random.chance(0.02) ? 2 : 1;
  const experience = isPartTime ? 0 : random.pick(EXPERIENCE[rankOf(category)]!);
  const background = random.pick(educationIn(trade).asked);
  const createTime = daysAgo(Math.floor(330 * random.next() ** 1.9));
  const terms: Terms = isPartTime
    ? { ...partTimePay(random, trade), ...partTimeHours(random, now), type: PostType.partTime, experience }
    : fullTimeTerms(random, trade, category, experience, !isFirst && random.chance(0.05));
  const holds = (words: string) => isTrue(words, terms, company);
  // A language or a tool is a category, but no job title.
  const name = /^[ -~]+$/.test(category.name) ? `${category.name}工程师` : category.name;
  const thought = random.pick(isPartTime ? PART_TIME_ADDITIONS : ADDITIONS);
  const addition = holds(thought) && `${name}（${thought}）`.length <= LONGEST_TITLE ? thought : "";
  const keywords = random.sample(keywordsOf(category).filter(holds), random.int(2, 3));
  return {
    ...terms,
    id: id(),
    companyId: company.id,
    belonger: random.pick(recruiters).id,
    category: category.code,
    title: addition ? `${name}（${addition}）` : name,
    background,
    tag: keywords.join(","),
    duty: [
      "岗位职责：",
      dutyLists.get(category),
      "",
      "任职要求：",
      listed([demandOf(category, experience, background), ...random.sample(ATTITUDES, 3)]),
      "",
      ...offersOf(random, company, terms, [addition, ...keywords]),
    ].join("\n"),
    redPacket: isRed ? 1 : 0,
    packetMoney: isRed ? random.pick([10, 20, 30, 50, 88]) : 0,
    urgent: addition === "急聘" ? 1 : 0,
    status,
    addressId: random.pick(company.addresses).id,
    industry: String(company.trade),
    createTime,
    updateTime: createTime,
    sort: 0,
    looks: 0,
    interested: 0,
  };
}

/** How many years each code of experience begins with. */
const YEARS_ASKED = [0, 1, 2, 3, 4, 5, 6].map((code) => bandOf(nameOf(Category.experience, code)).from);

/** More experience and a higher rank, more pay. */
function fullTimeTerms(
  random: Random,
  trade: Trade,
  category: Occupation,
  experience: number,
  isNegotiable: boolean,
): Terms {
  const lowestMoney = isNegotiable ? 0 : payFrom(trade, category, YEARS_ASKED[experience]!, random.next());
  return {
    type: PostType.fullTime,
    experience,
    lowestMoney,
    maximumMoney: isNegotiable ? 0 : payTo(lowestMoney, random.pick([1.3, 1.5, 1.7])),
    monthMoney: random.pick([12, 12, 12, 12, 13, 13, 14]),
    settlementMethod: null,
    settlementUnit: null,
    workDays: null,
    endTime: null,
    workTimeMode: null,
    workTimes: [],
  };
}

/** Settlement method, unit, how many of these earn a month's pay, step between two amounts, the highest that can be chosen. */
const PART_TIME_PAY = [
  [1, 1, 176, 5, 150],
  [1, 2, 22, 20, 400],
  [2, 1, 176, 5, 150],
  [2, 3, 8, 100, 4000],
  [3, 2, 22, 10, 400],
  [3, 4, 2, 500, 15000],
  [4, 2, 22, 50, 400],
] as const;

function partTimePay(random: Random, { pay }: Trade) {
  const [settlementMethod, settlementUnit, units, step, top] = random.pick(PART_TIME_PAY);
  const lowestMoney = Math.min(0.8 * top, Math.ceil((pay[0] * 1000) / units / step) * step);
  return {
    settlementMethod,
    settlementUnit,
    lowestMoney,
    maximumMoney: Math.min(top, lowestMoney + step * random.int(1, 4)),
    monthMoney: 0,
  };
}

const DAYS: Record<string, string> = {
  "0": "每天均可",
  "6,7": "周六、周日",
  "1,2,3,4,5": "周一至周五",
  "5,6,7": "周五至周日",
};

function partTimeHours(random: Random, now: number) {
  const endTime = day(now + random.int(20, 120) * DAY);
  if (random.chance(0.4)) return { workDays: "0", endTime, workTimeMode: 2, workTimes: [] };
  const [startTime = "", end = ""] = random.pick(["09:00-17:00", "17:30-21:30"]).split("-");
  return {
    workDays: random.pick(Object.keys(DAYS)),
    endTime,
    workTimeMode: 1,
    workTimes: [{ startTime, endTime: end }],
  };
}

function demandOf({ name }: Occupation, experience: number, background: number): string {
  const schooling = background === 0 ? "学历不限" : `${nameOf(Category.education, background)}及以上学历`;
  const years =
    experience < 2 ? "有无经验均可，欢迎应届生" : `${nameOf(Category.experience, experience)}${name}相关工作经验`;
  return `${schooling}，${years}`;
}

/** The welfares that were promised come first. */
function offersOf(random: Random, company: Company, terms: Terms, promises: readonly string[]): string[] {
  if (terms.type === PostType.fullTime) {
    const offered = [
      ...new Set([...promises.flatMap((word) => meaningOf(word).welfares), ...random.sample(company.welfares, 4)]),
    ].slice(0, 5);
    return [
      `福利待遇：${labelsOf(offered)}。`,
      `工作时间：${company.workStart}-${company.workEnd}，${nameOf(Category.restTime, company.breakStatus)}。`,
    ];
  }
  const [time] = terms.workTimes;
  const offered = company.welfares.filter((id) => FOR_ALL.has(id));
  return [
    ...(offered.length > 0 ? [`福利待遇：${labelsOf(offered)}。`] : []),
    `工作时间：${time ? `${DAYS[terms.workDays!]}，${time.startTime}-${time.endTime}` : "时间自由，提前约定即可"}。`,
    `结算方式：${nameOf(Category.settlementMethod, terms.settlementMethod)}。`,
  ];
}

const labelsOf = (ids: readonly number[]) =>
  welfaresOf(ids)
    .map(({ label }) => label)
    .join("、");
