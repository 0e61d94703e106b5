import { Level } from "../../src/utils/kind_search.ts";
import { DAY, HOUR } from "../clock.ts";
import type { Input } from "../input.ts";
import type { Caller } from "../kit.ts";
import { AtWork } from "../props/at_work.ts";
import { liesIn } from "../reference/areas.ts";
import { bandOf, Category, educationRank, FRESH_GRADUATE, nameOf } from "../reference/dictionaries.ts";
import { industryFits } from "../reference/industries.ts";
import { isKin, kinship } from "../reference/occupations.ts";
import { metresBetween, type Point } from "../reference/places.ts";
import { answersTo, holds } from "../search/answers.ts";
import type { Word } from "../search/typed.ts";
import { atOnce } from "../steps.ts";
import { isAvoided, type Market, monthlyPay } from "./market.ts";
import { isPromiseGood } from "./promise.ts";
import { type Opening, shelf } from "./shelves.ts";
import type { Company, Post, WorkAddress } from "./world.ts";

/** A company's open posts, to be read only. */
export function openPostsOf({ shelves, now }: Market, companyId: number): Readonly<Post>[] {
  const all = shelves.openings.on(shelf.company(companyId));
  return all.flatMap(({ post, until }) => (until > now ? post : []));
}

/** A search names no page: it gets all it can be expected to read through. */
export const SEARCH_SIZE = 200;

/** A map covers the whole world; anything else is no place to measure from. */
export function pointOf(input: Input): Point | null {
  if (!input.has("latitude") || !input.has("longitude")) return null;
  const [lat, lon] = [input.number("latitude"), input.number("longitude")];
  return Math.abs(lat) <= 90 && Math.abs(lon) <= 180 && (lat !== 0 || lon !== 0) ? { lat, lon } : null;
}

/** The filters of one request; 0 and an absent value both mean "any". */
function readWishes(input: Input) {
  const code = (key: string) => input.int(key, 0);
  return {
    category: code("postId"),
    background: code("background"),
    experience: code("startWorkDate"),
    scale: code("scale"),
    financeStage: code("financeStage"),
    nature: code("enterpriseNature"),
    settlementMethod: code("settlementMethod"),
    area: code("areaId"),
    industries: codesIn(input.raw("industryList")),
    lowest: input.number("lowestMoney", 0),
    highest: input.number("maximumMoney", 0) || Number.POSITIVE_INFINITY,
    radius: bandOf(nameOf(Category.distance, code("distance"))).to * 1000,
    key: input.text("key", "", 100),
    onlyRed: input.raw("red") === true,
    type: typeIn(input),
  };
}

/** Part-time or full-time, as job seekers have a list for each; a search finds both. */
function typeIn(input: Input): Post["type"] | null {
  const isPartTime = String(input.raw("sideline"));
  return isPartTime === "true" ? 1 : isPartTime === "false" ? 0 : null;
}

/** By which visits it is known what somebody has seen of the newest posts of a category. */
export const newestIn = (input: Input) => (typeIn(input) === 1 ? "newestPartTime" : "newest");

/** The app sends null for an industry without a code. */
const codesIn = (value: unknown) =>
  Array.isArray(value) ? value.filter((code): code is number => Number.isSafeInteger(code) && code !== 0) : [];

type Wishes = ReturnType<typeof readWishes>;

interface Found {
  post: Post;
  company: Readonly<Company>;
  /** How well it answers. */
  rank: number;
  /** How many of its company come before it, where equals take turns. */
  turn: number;
  /** How far away it is, where the nearest come first. */
  metres: number;
  at: number;
}

export const bestFirst = (a: Found, b: Found) =>
  b.rank - a.rank || a.turn - b.turn || a.metres - b.metres || b.at - a.at || b.post.id - a.post.id;

/** Days begin at midnight in China. */
const EAST = 8 * HOUR;

/** Of what a company publishes in a day, so many stand where they belong, and each further so many these rows behind that. */
const [AT_ONCE, ROWS] = [3, 15];

/** No company fills a list, whoever publishes for it: equals take turns, and a day's burst is spread over it. */
function takeTurns(all: readonly Found[], areEqual: boolean, isPaid: (one: Found) => boolean): void {
  const companies = new Map<number, Found[]>();
  for (const one of all) {
    if (isPaid(one)) continue;
    const own = companies.get(one.company.id);
    if (own) own.push(one);
    else companies.set(one.company.id, [one]);
  }
  const later = new Map<Found, number>();
  for (const own of companies.values()) {
    const days = new Map<number, number>();
    for (const [turn, one] of own.sort(bestFirst).entries()) {
      const day = Math.floor((one.at + EAST) / DAY);
      const before = days.get(day) ?? 0;
      days.set(day, before + 1);
      if (before >= AT_ONCE) later.set(one, ROWS * Math.floor(before / AT_ONCE));
      if (areEqual) one.turn = turn;
    }
  }
  if (later.size === 0) return;
  let row = 0;
  const places = all.toSorted(bestFirst).map((one) => {
    const rows = later.get(one);
    return { one, rank: rows === undefined ? -row++ : 0.5 - row - rows };
  });
  for (const { one, rank } of places) Object.assign(one, { rank, turn: 0 });
}

/**
 * The open posts that a job seeker's list, map or search asks for. What answers best comes first, then the very category
 * asked for before its kin. The nearest and the newest come first without regard to kin.
 */
export function findPosts(market: Market, me: Caller, input: Input): Found[] {
  const wishes = readWishes(input);
  const from = pointOf(input);
  const views = market.views(me.account.id);
  const isNearest = input.raw("nearBy") === true && from !== null;
  const isByKin = !isNearest && input.raw("latest") !== true;
  const shown = new AtWork(market.backend).shown();

  const { now } = market;
  const found: Found[] = [];
  const { openings } = market.shelves;
  const answers = atOnce(answersTo(wishes.key, searchIn(market)));
  const within = answers?.keys() ?? (wishes.category === 0 ? openings.on() : openings.on(shelf.trade(wishes.category)));
  // Whoever has such work mostly has more that is near it: a nursery before a university.
  const employers = new Set<number>();
  if (wishes.category !== 0 && isByKin)
    for (const { post, company } of openings.on(shelf.trade(wishes.category)))
      if (post.category === wishes.category) employers.add(company.trade);
  for (const opening of within) {
    if (opening.until <= now || (wishes.category !== 0 && !isKin(opening.post.category, wishes.category))) continue;
    const { post, company, address } = opening;
    if (!postFits(post, wishes) || isAvoided(views, post)) continue;
    if (!companyFits(company, address, wishes)) continue;
    const metres =
      from && address ? metresBetween(from.lat, from.lon, address.lat, address.lon) : Number.POSITIVE_INFINITY;
    if (from && metres > wishes.radius) continue;
    const kin = 10 * kinship(post.category, wishes.category) + (employers.has(company.trade) ? 5 : 0);
    const rank = 100 * (answers?.get(opening) ?? 0) + (isByKin ? kin + (shown.has(post.id) ? 2 : post.urgent) : 0);
    found.push({ post, company, rank, turn: 0, metres: isNearest ? metres : 0, at: post.createTime });
  }
  takeTurns(found, isByKin, ({ post }) => shown.has(post.id));
  return found;
}

/** The same where red envelopes are asked for. Who could pay is looked up for as many as are read, and not for those behind them. */
export function withoutEmptyPromises({ backend }: Market, found: readonly Found[], read: number): Found[] {
  const sorted = found.toSorted(bestFirst);
  const good: Found[] = [];
  let at = 0;
  for (; at < sorted.length && good.length < read; at++)
    if (isPromiseGood(backend, sorted[at]!.post)) good.push(sorted[at]!);
  return [...good, ...sorted.slice(at)];
}

function postFits(post: Post, wishes: Wishes): boolean {
  if (wishes.type !== null && post.type !== wishes.type) return false;
  // Who asks for nothing asks for what everybody has.
  if (wishes.background !== 0 && educationRank(post.background) > educationRank(wishes.background)) return false;
  if (wishes.experience !== 0 && !isExperienced(wishes.experience, post.experience)) return false;
  if (wishes.settlementMethod !== 0 && post.settlementMethod !== wishes.settlementMethod) return false;
  if (wishes.onlyRed && post.redPacket !== 1) return false;
  if (wishes.lowest === 0 && wishes.highest === Number.POSITIVE_INFINITY) return true;
  // Ranges that only touch do not overlap: 8-12K is no answer to 5-8K.
  const pay = monthlyPay(post);
  return pay === null || (pay.from < wishes.highest && pay.to > wishes.lowest);
}

/** What is for newcomers alone is nothing for the others. */
const isExperienced = (had: number, asked: number) => (asked === FRESH_GRADUATE ? had === asked : asked <= had);

function companyFits(company: Company, address: WorkAddress | undefined, wishes: Wishes): boolean {
  if (wishes.scale !== 0 && company.scale !== wishes.scale) return false;
  if (wishes.financeStage !== 0 && company.financeStage !== wishes.financeStage) return false;
  if (wishes.nature !== 0 && company.nature !== wishes.nature) return false;
  if (wishes.industries.length > 0 && !wishes.industries.some((asked) => industryFits(company.trade, asked)))
    return false;
  return wishes.area === 0 || liesIn(address?.areaId ?? 0, wishes.area);
}

/** Where a job seeker's words are looked for: what has closed is no answer. */
const searchIn = ({ shelves: { openings, companies }, now }: Market) => ({
  all: openings.on(),
  ofKinds: (codes: readonly number[]) => [...new Set(codes.map(shelf.trade))].flatMap((trade) => openings.on(trade)),
  withLetters: (text: string) => openings.onShortest(shelf.letters(text)),
  has: ({ title, text, terms, until }: Opening, word: string) =>
    until > now && (terms.includes(word) || text.includes(word) || title.includes(word)),
  isNameOfOthers: (name: string) => companies.onShortest(shelf.letters(name)).some(({ text }) => text.includes(name)),
  level({ post, title, text, terms, until }: Opening, { text: word, kinds }: Word) {
    if (until <= now) return Level.none;
    if (title === word) return Level.isNamed;
    const level = kinds.get(post.category) ?? Level.none;
    const isTitled = kinds.size > 0 ? ` ${title} `.includes(` ${word} `) : holds(title, word);
    if (level > Level.none || isTitled) return Math.max(level, isTitled ? Level.ends : Level.none);
    if (text.includes(`,${word},`)) return Level.among; // a keyword
    return holds(text, word) || terms.includes(word) ? Level.holds : Level.none;
  },
  inDetail(text: string) {
    const isIn = /[a-z]/.test(text)
      ? (duty: string) => duty.toLowerCase().includes(text)
      : (duty: string) => duty.includes(text);
    return openings.on().filter(({ post }) => isIn(post.duty));
  },
});
