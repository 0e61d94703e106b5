import { type Occupation, posts, type Trade, tradeOf, trades } from "../../reference/occupations.ts";
import type { Company } from "../world.ts";
import { educationIn, isReady, rankOf, yearsFor } from "./demands.ts";
import { lineOf } from "./lines.ts";
import { monthsTo, type Sampler } from "./sampler.ts";

/** Somebody's life as far as a resume tells it; its months are counted through. */
export interface Life {
  trade: Trade;
  born: number;
  /** Code of their education, and the June in which it ended. */
  background: number;
  leftSchool: number;
  /** The oldest first. */
  jobs: Job[];
  /** What they can do by now. */
  years: number;
}

interface Job {
  company: Company;
  post: Occupation;
  from: number;
  /** Null when they still have it. */
  until: number | null;
}

/** Who has work for each post category, by its code, and since when; the oldest first. */
export type Openings = ReadonlyMap<number, readonly { company: Company; since: number }[]>;

export function openingsAt(companies: readonly Company[]): Openings {
  const firms = companies
    .map((company) => ({
      company,
      since: monthsTo(company.registration.founded) + 1,
      jobs: lineOf(company.trade).jobs,
    }))
    .sort((a, b) => a.since - b.since);
  return new Map(posts.map(({ code }) => [code, firms.filter(({ jobs }) => jobs.has(code))]));
}

/** How old people are when they leave school, by the code of their education. */
const AGES = [0, 16, 18, 18, 21, 22, 25, 28];
const GROWN_UP = 19;
const LONGEST = 27;

/** Who leads a whole firm has begun by selling. */
const isBeginning = (trade: Trade) => trade.posts.some((post) => yearsFor(post) === 0);
const SELLING = trades.find(({ name }) => name === "销售")!;

export function sampleLife(sampler: Sampler, trade: Trade, openings: Openings, least = 0): Life {
  const { random, today } = sampler;
  const now = monthsTo(today);
  const background = random.pick(educationIn(trade).had);
  const age = AGES[background]!;
  const lastJune = Math.floor((now - 6) / 12) * 12 + 5;
  const begins = isBeginning(trade) ? trade : SELLING;
  const firsts = begins.posts.filter((post) => yearsFor(post) === 0);
  const oldest = Math.min(...firsts.map(({ code }) => openings.get(code)![0]!.since));
  const fewest = Math.max(least, GROWN_UP - age, Math.min(...trade.posts.map(yearsFor)));
  const most = Math.min(LONGEST, Math.floor((lastJune - oldest) / 12));
  const years = fewest + Math.floor((most - fewest + 1) * random.next() ** 1.4);
  const leftSchool = lastJune - years * 12;
  const life: Life = {
    trade,
    born: leftSchool - age * 12 - random.int(-2, 9),
    background,
    leftSchool,
    jobs: [],
    years,
  };
  if (years > 0) work(sampler, life, leftSchool + random.int(1, 5), openings);
  return life;
}

/** One job after the other until today, or until lately, at firms of the trade that were there by then. */
function work({ random, today }: Sampler, { trade, jobs }: Life, began: number, openings: Openings): void {
  const now = monthsTo(today);
  const isEmployed = random.chance(0.55);
  const end = isEmployed ? now : now - random.int(0, 4);
  const count = Math.min(5, 1 + Math.floor((end - began) / random.int(20, 60)));
  const turns = Array.from({ length: count }, (_, nth) =>
    nth === 0 ? began : began + Math.round(((end - began) * (nth + random.next() * 0.5 - 0.25)) / count),
  );
  for (const from of turns) {
    const last = jobs.at(-1);
    const suits = (post: Occupation) =>
      isReady(post, (from - began) / 12) && (!last || rankOf(post) >= rankOf(last.post));
    const firmsFor = ({ code }: Occupation) =>
      openings.get(code)!.filter(({ company, since }) => since <= from && !jobs.some((job) => job.company === company));
    const ready = trade.posts.filter(suits);
    const among = ready.length > 0 || last ? ready : SELLING.posts.filter(suits);
    const post = random.sample(among, among.length).find((one) => firmsFor(one).length > 0);
    if (!post) continue; // they stay where they are
    if (last) last.until = Math.max(last.from + 1, from - random.int(0, 2));
    jobs.push({ company: random.pick(firmsFor(post)).company, post, from, until: null });
  }
  if (!isEmployed) jobs.at(-1)!.until = end;
}

/** What somebody looks for: more of the same, or what they are ready for. */
export function wishesOf({ random }: Sampler, { trade, jobs, years }: Life): Occupation[] {
  const ready = trade.posts.filter((post) => isReady(post, years));
  const last = jobs.at(-1)?.post;
  const first = last && tradeOf(last.code) === trade ? last : random.pick(ready);
  return [...new Set([first, random.pick(ready)])];
}
