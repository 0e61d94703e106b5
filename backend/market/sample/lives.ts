import { type Occupation, posts, type Trade, tradeOf } from "../../reference/occupations.ts";
import type { Company } from "../world.ts";
import { educationIn, isReady, rankOf, yearsFor } from "./demands.ts";
import { drawnBeside } from "./kinds.ts";
import { lineOf } from "./lines.ts";
import { monthsTo, type Sampler } from "./sampler.ts";

/** Somebody's life as far as a resume tells it; its months are counted through. */
export interface Life {
  /** What they want to work as, now that they look. */
  aim: Occupation;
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
  const openings = new Map(posts.map(({ code }) => [code, [] as { company: Company; since: number }[]]));
  const firms = companies.map((company) => ({ company, since: monthsTo(company.registration!.founded) + 1 }));
  for (const firm of firms.sort((a, b) => a.since - b.since)) {
    for (const code of lineOf(firm.company.trade).jobs) openings.get(code)!.push(firm);
  }
  return openings;
}

/** How old people are when they leave school, by the code of their education. */
const AGES = [0, 16, 18, 18, 21, 22, 25, 28];
const GROWN_UP = 19;
const LONGEST = 27;

/** How many letters two posts share, those aside with which half of them end. */
const likeness = (one: Occupation, other: Occupation) =>
  [...one.name].filter((letter) => !"工员师".includes(letter) && other.name.includes(letter)).length;

/** What somebody begins with who is to lead: the post of the trade that sounds most like it, or selling. */
function beginningOf(aim: Occupation): Occupation {
  if (yearsFor(aim) === 0) return aim;
  const inTrade = drawnBeside(aim).filter((post) => rankOf(post) === 1);
  const among = inTrade.length > 0 ? inTrade : drawnBeside(SELLER).filter((post) => rankOf(post) === 1);
  return among.reduce((best, post) => (likeness(post, aim) > likeness(best, aim) ? post : best));
}
const SELLER = posts.find(({ name }) => name === "销售专员")!;

export function sampleLife(sampler: Sampler, aim: Occupation, openings: Openings, least = 0): Life {
  const { random, today } = sampler;
  const now = monthsTo(today);
  const trade = tradeOf(aim.code)!;
  const background = random.pick(educationIn(trade).had);
  const age = AGES[background]!;
  const lastJune = Math.floor((now - 6) / 12) * 12 + 5;
  const oldest = openings.get(beginningOf(aim).code)![0]!.since;
  const fewest = Math.max(least, GROWN_UP - age, yearsFor(aim));
  const most = isReady(aim, LONGEST) ? Math.min(LONGEST, Math.floor((lastJune - oldest) / 12)) : fewest;
  const years = fewest + Math.floor((most - fewest + 1) * random.next() ** 1.4);
  const leftSchool = lastJune - years * 12;
  const life = { aim, trade, born: leftSchool - age * 12 - random.int(0, 9), background, leftSchool, jobs: [], years };
  if (years > 0) work(sampler, life, leftSchool + random.int(1, 5), openings);
  return life;
}

/** One job after the other until today, or until lately, at firms that were there by then. */
function work({ random, today }: Sampler, { aim, jobs }: Life, began: number, openings: Openings): void {
  const now = monthsTo(today);
  const isEmployed = random.chance(0.55);
  const end = isEmployed ? now : now - random.int(0, 4);
  const count = Math.min(5, 1 + Math.floor((end - began) / random.int(20, 60)));
  const turns = Array.from({ length: count }, (_, nth) =>
    nth === 0 ? began : began + Math.round(((end - began) * (nth + random.next() * 0.5 - 0.25)) / count),
  );
  for (const from of turns) {
    const post = from - began < yearsFor(aim) * 12 ? beginningOf(aim) : aim;
    const hiring = openings
      .get(post.code)!
      .filter(({ company, since }) => since <= from && !jobs.some((job) => job.company === company));
    if (hiring.length === 0) continue; // they stay where they are
    const last = jobs.at(-1);
    if (last) last.until = Math.max(last.from + 1, from - random.int(0, 2));
    jobs.push({ company: random.pick(hiring).company, post, from, until: null });
  }
  if (!isEmployed) jobs.at(-1)!.until = end;
}

/** What somebody looks for, and often something of the kind. */
export function wishesOf({ random }: Sampler, { aim, years }: Life): Occupation[] {
  const others = drawnBeside(aim).filter((post) => isReady(post, years) && likeness(post, aim) > 0);
  return [...new Set([aim, random.pick([aim, ...others])])];
}
