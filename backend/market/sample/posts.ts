import type { Account } from "../../account/world.ts";
import { day } from "../../clock.ts";
import type { Random } from "../../random.ts";
import { Category, nameOf } from "../../reference/dictionaries.ts";
import { type Occupation, type Trade, trades } from "../../reference/occupations.ts";
import { welfaresOf } from "../welfares.ts";
import type { Company, Post } from "../world.ts";
import { dutiesOf } from "./duties.ts";
import { DAY, type Sampler } from "./sampler.ts";
import { ATTITUDES } from "./texts.ts";

/** What every company hires for, beside its own trades. */
const OFFICE = new Set(["人力资源", "行政", "会计", "销售", "高级管理"]);

/** Trades in which many work by the hour, the day or the job; in the others a few do. */
const PART_TIME = new Set(
  "客服、市场/营销、门店销售、仓储、物流/配送、餐饮、酒店、零售、美容/健身、家政/维修、安保、教师、直播、影像/动画、普工/技工、编辑/审核".split(
    "、",
  ),
);

/** Fields that ask for hands rather than for degrees. */
const HANDS = new Set(["生产制造", "物流/仓储/司机", "餐饮/酒店/旅游", "零售/生活服务", "农林/环保"]);

/** Most titles carry none. */
const ADDITIONS = ["", "", "", "", ..."（双休） （包吃住） （五险一金） （急聘） （提供培训） （就近安排）".split(" ")];
const PART_TIME_ADDITIONS = ["兼职", "（时间自由）", "（周末班）"];

export interface Employer {
  company: Company;
  /** Names of the trades that it hires for. */
  trades: readonly string[];
  recruiters: readonly Account[];
}

/** A few posts of every category, so that nobody looks in vain; large companies have more of them. */
export function samplePosts(sampler: Sampler, employers: readonly Employer[]): Post[] {
  const { random } = sampler;
  return trades.flatMap((trade) => {
    const hiring = employers
      .filter((one) => OFFICE.has(trade.name) || one.trades.includes(trade.name))
      .flatMap((one) => Array<Employer>(one.company.scale ** 2).fill(one));
    return trade.posts.flatMap((category) => {
      const turns = [...new Set(random.sample(hiring, 10))];
      return Array.from({ length: random.int(4, 7) }, (_, nth) =>
        samplePost(sampler, turns[nth % turns.length]!, trade, category, nth),
      );
    });
  });
}

/** The first of a category is open, full-time and has a red envelope; the others have what chance gives them. */
export function samplePost(
  sampler: Sampler,
  { company, recruiters }: Employer,
  trade: Trade,
  category: Occupation,
  nth: number,
): Post {
  const { random, id, daysAgo, now } = sampler;
  const isPartTime = nth > 0 && random.chance(PART_TIME.has(trade.name) ? 0.55 : 0.08);
  const isRed = nth === 0 || random.chance(0.05);
  const status = nth === 0 ? 1 : random.chance(0.06) ? 0 : random.chance(0.02) ? 2 : 1;
  const experience = isPartTime ? 0 : random.pick([0, 0, 1, 2, 3, 3, 3, 4, 4, 5]);
  const background = random.pick(
    HANDS.has(trade.field) ? [0, 0, 0, 1, 2, 3] : trade.pay[1] > 15 ? [4, 5, 5, 5, 6] : [0, 3, 4, 4, 4, 5],
  );
  const skills = random.sample(trade.skills, random.int(2, 3));
  const createTime = daysAgo(Math.floor(330 * random.next() ** 1.9));
  const looks = random.int(5, 60) + Math.round((now - createTime) / DAY);
  const addition = random.pick(isPartTime ? PART_TIME_ADDITIONS : ADDITIONS);
  // A language or a tool is a category, but no job title.
  const title = (/^[ -~]+$/.test(category.name) ? `${category.name}工程师` : category.name) + addition;
  const pay = isPartTime ? partTimePay(random) : fullTimePay(random, trade, experience);
  return {
    id: id(),
    companyId: company.id,
    belonger: random.pick(recruiters).id,
    category: category.code,
    title,
    type: isPartTime ? 1 : 0,
    ...pay,
    experience,
    background,
    tag: skills.join(","),
    duty: dutyText(random, company, trade, category.name, experience, background),
    redPacket: isRed ? 1 : 0,
    packetMoney: isRed ? random.pick([10, 20, 30, 50, 88]) : 0,
    urgent: addition === "（急聘）" ? 1 : 0,
    status,
    addressId: random.pick(company.addresses).id,
    industry: String(company.trade),
    workTimes: [],
    ...(isPartTime ? partTimeHours(random, now, addition) : { workDays: null, endTime: null, workTimeMode: null }),
    createTime,
    updateTime: createTime,
    sort: 0,
    looks,
    interested: Math.round(looks * random.next() * 0.2),
  };
}

/** More experience, more pay; one post in twenty leaves it open. */
function fullTimePay(random: Random, trade: Trade, experience: number) {
  const months = {
    monthMoney: random.pick([12, 12, 12, 12, 13, 13, 14]),
    settlementMethod: null,
    settlementUnit: null,
  };
  if (random.chance(0.05)) return { lowestMoney: 0, maximumMoney: 0, ...months };
  const [low, high] = trade.pay;
  const seniority = Math.max(0, experience - 1) / 5;
  const lowestMoney = Math.max(2, Math.round(low + (high - low) * (seniority * 0.6 + random.next() * 0.2)));
  const maximumMoney = Math.max(lowestMoney + 1, Math.round(lowestMoney * (1.3 + random.next() * 0.4)));
  return { lowestMoney, maximumMoney, ...months };
}

/** Settlement method, unit, range of the lowest pay, its step. */
const PART_TIME_PAY = [
  [1, 1, 15, 35, 5],
  [1, 2, 120, 260, 20],
  [2, 1, 18, 40, 5],
  [2, 3, 800, 1500, 100],
  [3, 2, 130, 240, 10],
  [3, 4, 1500, 4000, 500],
  [4, 2, 150, 300, 50],
] as const;

function partTimePay(random: Random) {
  const [settlementMethod, settlementUnit, from, to, step] = random.pick(PART_TIME_PAY);
  const lowestMoney = Math.round(random.int(from, to) / step) * step;
  return {
    settlementMethod,
    settlementUnit,
    lowestMoney,
    maximumMoney: lowestMoney + step * random.int(1, 4),
    monthMoney: 0,
  };
}

/** As the title says, where it says anything. */
function partTimeHours(random: Random, now: number, addition: string) {
  const free = random.chance(0.4) || addition === "（时间自由）";
  const workDays = random.pick(["0", "6,7", "1,2,3,4,5", "5,6,7"]);
  return {
    workDays: addition === "（周末班）" ? "6,7" : workDays,
    endTime: day(now + random.int(20, 120) * DAY),
    workTimeMode: free ? 2 : 1,
    workTimes: free
      ? []
      : [
          random.pick([
            { startTime: "09:00", endTime: "17:00" },
            { startTime: "17:30", endTime: "21:30" },
          ]),
        ],
  };
}

const listed = (lines: readonly string[]) => `${lines.map((line, nth) => `${nth + 1}、${line}`).join("；\n")}。`;

function dutyText(
  random: Random,
  company: Company,
  trade: Trade,
  post: string,
  experience: number,
  background: number,
): string {
  const schooling = background === 0 ? "学历不限" : `${nameOf(Category.education, background)}及以上学历`;
  const years =
    experience < 2 ? "有无经验均可，欢迎应届生" : `${nameOf(Category.experience, experience)}${post}相关工作经验`;
  const demands = [`${schooling}，${years}`, ...random.sample(ATTITUDES, 3)];
  const offers = random.sample(welfaresOf(company.welfares), 4).map(({ label }) => label);
  return [
    "岗位职责：",
    listed(dutiesOf(trade.name)),
    "",
    "任职要求：",
    listed(demands),
    "",
    `福利待遇：${offers.join("、")}。`,
    `工作时间：${company.workStart}-${company.workEnd}，${nameOf(Category.restTime, company.breakStatus)}。`,
  ].join("\n");
}
