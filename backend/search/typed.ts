import { asTyped } from "../../src/shared/as_seen.ts";
import { inOneWord, Level } from "../../src/shared/kind_search.ts";
import { type Area, areaOf, areasBelow, HOME_CITY, type Level as Rank } from "../reference/areas.ts";
import { kinds, type Occupation, type Trade, tradeOf, trades } from "../reference/occupations.ts";
import { isWord, sortOf } from "./chinese.ts";
import { Reader } from "./reading.ts";
import { AROUND, BETWEEN, COMMON, NOT, NUMBER, REFUSED, WORKPLACE } from "./said.ts";
import { inTerms, isCondition, OPPOSITES, termWords } from "./terms.ts";

/** Trades by their names and places, and by a part of a longer name: 餐饮 is nobody's post, and means all in it. */
const wholes = new Map<string, Trade[]>();
const parts = new Map<string, Trade[]>();
for (const trade of trades) {
  const { name, places, field } = trade;
  const add = (to: typeof wholes, names: readonly string[]) => {
    for (const one of names.map(inOneWord)) to.set(one, [...(to.get(one) ?? []), trade]);
  };
  add(wholes, [name, ...places]);
  for (const one of [name, field]) if (one.includes("/")) add(parts, one.split("/"));
}
parts.delete("其他");

const below = (id: number, ...levels: Rank[]) => levels.flatMap((level) => areasBelow(id, level));
/** As people say them: 燕郊镇 and 燕郊. */
const namesOf = (areas: readonly Area[]) =>
  new Set(areas.flatMap(({ name }) => [name, name.replace(/(?<=..)(?:街道|社区|[省市县区镇村])$/, "")]).map(inOneWord));
const places = namesOf([areaOf(HOME_CITY)!, ...below(HOME_CITY, "DISTRICT", "QUARTER", "STREET", "VILLAGE")]);
const elsewhere = namesOf(below(0, "PROVINCE", "CITY", "DISTRICT"));

/** What is looked for here, by all its names. */
const looked = [...kinds.names, ...wholes.keys(), ...parts.keys(), ...termWords, ...places].map(inOneWord);
const around = [AROUND, COMMON, NOT, BETWEEN, REFUSED].flatMap((words) => [...words]);

let reader: Reader | undefined;
const reading = () => (reader ??= new Reader(looked, around));

/** Before anybody searches, so that the first one need not wait for it. */
export function learnWords(): void {
  reading().wordsOf("会记");
  kinds.nearest("");
}

/** Changes whenever a text may be cut into other words than before. */
export const vocabulary = (): string => [...looked, ...around].join(" ");

/** What was cut last: one search asks for the same few texts again and again. */
const cut = new Map<string, readonly string[]>();
const MOST_CUT = 100;

function wordsOf(text: string): readonly string[] {
  const words = cut.get(text) ?? reading().wordsOf(text);
  if (cut.size >= MOST_CUT) cut.clear();
  cut.set(text, words);
  return words;
}

const isSlip = (word: string) => reading().nameOf(word) !== word;

/** By the name of the one kind of work that is called so, if it is one; a part of that name means more: 销售 is not only 销售专员. */
function named(word: string): string {
  const [one, another] = kinds.calledSo(word);
  const name = one && !another ? inOneWord(one.name) : word;
  return name.includes(word) ? word : name;
}

/** As a keyboard shows pinyin: "chu shi", "chu'shi". */
const SPELT = /[a-z]+(?:[\s'’]+[a-z]+)+/g;
const inOne = (spelt: string) => {
  const letters = spelt.replace(/[\s'’]/g, "");
  return isSlip(letters) ? letters : spelt;
};

/** What stands between marks, pictures or spaces. Those in C++, C#, .NET and Node.js are part of the word. */
export const partsOf = (text: string) =>
  inOneWord(
    asTyped(text)
      .toLowerCase()
      .replace(SPELT, inOne)
      .replace(/[\s、，,;；|/·。！!？?…()（）[\]【】{}<>《》"“”'‘’:：~～—_&\p{So}\p{Sk}\p{Cf}\p{VS}]+/gu, "\n")
      .replace(/\n+/g, "、"),
  )
    .split("、")
    .filter((part) => /[\p{L}\p{N}]/u.test(part));

/** A text whose words stand apart, so that none is found across two of them: 电工 is not in 弱电 工程师. */
export const wordsApart = (text: string) =>
  partsOf(text)
    .map((part) => wordsOf(part).map(named).join(" "))
    .join(" ");

export interface Word {
  said: string;
  /** The same by the name that things have here. */
  text: string;
  /** The kinds of work that it means, by their codes, and how well each answers it. */
  kinds: ReadonlyMap<number, number>;
  /** Whether it tells where or on which terms. */
  isKnown: boolean;
  /** Whether something may be called so: 星巴克 and 声音, and not 轻松. */
  isName: boolean;
  /** Whether it tells where work is done rather than which: 食品厂. */
  isWorkplace: boolean;
}

function meaningOf(said: string): Word {
  const text = inTerms(reading().nameOf(said));
  const isKnown = isCondition(text) || (places.has(text) && kinds.calledSo(text).length === 0);
  const meant = isKnown ? new Map<number, number>() : kindsFor(text);
  return {
    said,
    text: isKnown ? text : named(text),
    kinds: meant,
    isKnown,
    isName: !isKnown && meant.size === 0 && (elsewhere.has(said) || /^(?:n|x|j|s|eng|o)/.test(sortOf(said) ?? "x")),
    isWorkplace: WORKPLACE.test(said),
  };
}

/** Whether one person, place or thing alone is called so: 星巴克, and neither 声音 nor 女主播. Who names an employer does so first. */
export const isOwnName = ({ said, isName }: Word): boolean =>
  isName && (elsewhere.has(said) || /^(?:n[rstz]|j|x|o)/.test(sortOf(said) ?? "x"));

function kindsFor(text: string): Map<number, number> {
  const found = new Map<number, number>();
  const called = kinds.calledSo(text);
  // 普工 is a post, and not all that 普工/技工 holds.
  const meant = wholes.get(text) ?? (called.length > 0 ? [] : (parts.get(text) ?? []));
  for (const { posts } of meant) for (const { code } of posts) found.set(code, Level.among);
  // A longer name may be that of another trade: 汽车销售 is one of 销售, 遗体化妆师 no 化妆师.
  const fields = new Set(
    [...called.map(({ code }) => tradeOf(code)!), ...(wholes.get(text) ?? [])].map(({ field }) => field),
  );
  const answers = text.length > 1 ? kinds.answersTo(text) : new Map<Occupation, number>();
  for (const [{ code }, level] of answers) {
    const isKin = fields.size === 0 || fields.has(tradeOf(code)!.field);
    if (level > Level.among) found.set(code, isKin ? level : Level.among);
  }
  return found.size > 0 ? found : new Map([...answers].map(([{ code }, level]) => [code, level])); // AE is said in 广告AE
}

/** Who types more letters has not mistyped one word. */
const LONGEST_NAME = 6;
/** More than anybody asks for at once. */
const MOST_WORDS = 8;

/** What somebody did is not what they want, if they say that: 以前开出租，现在想开公交. */
const BEFORE = /(?:以前|之前|原来|原先|曾经).+?(?=现在|想)/;

/** 不要销售, 不想再做销售 and 销售就算了. */
function isRefused(words: readonly Word[], at: number): boolean {
  const before = words.slice(0, at).findLast(({ said }) => !BETWEEN.has(said));
  const next = words.slice(at + 1).find(({ said }) => !AROUND.has(said));
  return NOT.has(before?.said ?? "") || REFUSED.has(next?.said ?? "");
}

/** What those want who refuse that: 长白班 for 夜班. */
function insteadOf({ text }: Word): Word[] {
  const other = OPPOSITES[text];
  return other ? [meaningOf(other)] : [];
}

/** Whether a kind of work is called so. */
export const isKind = ({ kinds }: Word) => [...kinds.values()].some((level) => level >= Level.isCalled);
/** Whether that is what is looked for, be it one kind or a whole trade. */
const isCalled = (word: Word) => !word.isWorkplace && (wholes.has(word.said) || isKind(word));

const isTelling = ({ said, isKnown }: Word) => !isKnown && !AROUND.has(said) && !NUMBER.test(said);

/** With the kinds of work that are called something like all that is said, where no word names one: 修工厂机器. */
function withNearest(words: Word[], all: readonly Word[]): Word[] {
  // 星巴克 says where, and 叽里呱啦 nothing.
  const telling = all.filter((word) => isTelling(word) && !word.isWorkplace && !isOwnName(word));
  if (telling.length < 2 || words.some(isCalled)) return words;
  const said = telling.map((word) => word.said).join("");
  const nearest = [...kinds.nearest(said)].map(([{ code }, likeness]) => [code, Level.isNamed * likeness] as const);
  return nearest.length > 0 ? [...words, { ...meaningOf(said), kinds: new Map(nearest), isName: false }] : words;
}

/** Whoever names a kind of work wants that: its workplace only adds to it, and what many have in common says nothing more. */
function weighed(words: readonly Word[]): readonly Word[] {
  const isOwn = ({ said, kinds, isWorkplace }: Word) => kinds.size > 0 && !isWorkplace && !COMMON.has(said);
  if (!words.some(isOwn)) return words;
  const lesser = (kinds: Word["kinds"]) => new Map([...kinds].map(([code]) => [code, Level.among] as const));
  return words
    .filter(({ said }) => !COMMON.has(said))
    .map((word) => (word.isWorkplace ? { ...word, kinds: lesser(word.kinds) } : word));
}

/** A part whose words say nothing, or are slips, is a name if it stands somewhere as it is: 王府井 isn't 王 and an 辅警. */
function readPart(part: string, stands: (part: string) => boolean): Word[] {
  const words = wordsOf(part);
  const isGuess = words.length > 1 && words.every((word) => word.length === 1 || isSlip(word));
  if (!isGuess || !stands(part)) return words.map(meaningOf);
  return [{ said: part, text: part, kinds: new Map(), isKnown: false, isName: true, isWorkplace: false }];
}

/**
 * What somebody looks for, word by word, without what is only said around it; nothing where that is all. `stands` tells whether a text is
 * found somewhere as it is.
 */
export function wordsIn(typed: string, stands: (part: string) => boolean = () => false): readonly Word[] {
  const now = typed.replace(BEFORE, "、");
  const wanted = now === typed ? [] : wordsIn(now, stands);
  if (wanted.some(({ kinds }) => kinds.size > 0)) return wanted;
  const all = partsOf(typed).flatMap((part) => {
    const words = readPart(part, stands);
    const refused = new Set(words.flatMap(({ kinds }, at) => (isRefused(words, at) ? [...kinds.keys()] : [])));
    return words
      .flatMap((word, at) => (isRefused(words, at) ? insteadOf(word) : word))
      .map((word) => ({ ...word, kinds: new Map([...word.kinds].filter(([code]) => !refused.has(code))) }));
  });
  const telling = all.filter(({ said }) => !AROUND.has(said) && !REFUSED.has(said) && !NUMBER.test(said));
  // Whoever types 招聘 alone may look for a post in it, and 急聘 for one that is urgent.
  const only = all.filter((word) => isCondition(word.text) || isKind(word));
  // One letter out of more tells nothing: 中班 is not 中医.
  const words = (telling.length > 0 ? telling : only).filter(
    ({ said }) => said.length > 1 || lettersIn(typed).length === 1,
  );
  return weighed(withNearest([...new Map(words.map((word) => [word.text, word])).values()].slice(0, MOST_WORDS), all));
}

/** What is typed, in one, without what is only said before and after it. */
export function coreOf(typed: string): string {
  const words = partsOf(typed).flatMap((part) => wordsOf(part));
  const isTelling = (word: string) => !AROUND.has(word);
  return words.slice(words.findIndex(isTelling), words.findLastIndex(isTelling) + 1).join("");
}

/** Letters that say nothing here; "" where somebody only says that they look for something. */
export function unreadIn(typed: string): string | undefined {
  if (lettersIn(typed) === "" || typed.includes("、")) return; // the mark stands for pay, which is looked for
  const isWish = partsOf(typed)
    .flatMap((part) => wordsOf(part))
    .every((word) => AROUND.has(word) || REFUSED.has(word) || COMMON.has(word) || NUMBER.test(word));
  return isWish || lettersIn(typed).length > LONGEST_NAME ? "" : lettersIn(typed);
}

/** Whether it means some kind of work, and doesn't only stand in its name: 河北 is in 河北梆子. */
const isWork = ({ kinds }: Word) => [...kinds.values()].some((level) => level > Level.holds);

/** Whether a name holds more than what is looked for anyway: 小满包装 does, and 会计 doesn't. */
export const isOwn = (name: string) =>
  wordsOf(inOneWord(name)).some((said) => {
    const word = meaningOf(said);
    return isSlip(said) || !(isWork(word) || word.isKnown || AROUND.has(said));
  });

/** Whether somebody may mean something else by it: 祥和 is a word, and 会记 was meant to be 会计. */
export const isElse = (name: string) => isWord(name) || isSlip(name);

/** Which of some names stand in a text without a part of what else is looked for: 河保 doesn't in 三河保安. */
export const namesIn = (text: string, names: ReadonlySet<string>) =>
  new Set(
    reading()
      .wordsOf(text, names)
      .filter((word) => names.has(word)),
  );

/** Tells whether a part of a text ends where one of its words does: 开发区普 doesn't in 开发区普工. */
export function endsIn(text: string): (part: string) => boolean {
  const words = wordsOf(text);
  const beginnings = words.map((_, nth) => words.slice(0, nth + 1).join(""));
  return (part) => beginnings.some((one) => one.endsWith(part));
}

/** The kinds of work to offer while that is typed. A term means none, and a word is no slip: 大专 is not 打桩. */
export function offeredFor(typed: string) {
  const text = inOneWord(typed);
  return isCondition(inTerms(text)) ? [...kinds.answersTo(text).keys()] : kinds.find(typed, !isWord(text));
}

/** What is meant by a word that is found nowhere: the word with which it begins or, if it is all that is typed, what sounds so: 白斑 is 白班. */
export function otherwise(word: Word, typed: string): Word[] {
  const { said } = word;
  const beginnings = Array.from(said, (_, at) => said.slice(0, -1 - at)).filter(({ length }) => length > 1);
  const isMeant = (part: string) => !isOwnName(word) || isWork(meaningOf(part));
  const begun = beginnings.find((part) => (isWord(part) || isNamed(part)) && isMeant(part));
  const meant = begun ?? (said === lettersIn(typed) ? reading().meantBy(said) : undefined);
  return meant ? [meaningOf(meant)] : [];
}

/** Whether that is a kind of work, a place or a term, or only said around them. */
export const isNamed = (text: string) => reading().has(text);

/** All letters of what is typed, without marks. */
export const lettersIn = (typed: string) => partsOf(typed).join("");

/** Tells which names hold all that is typed: as it stands there, or word by word. All do where nothing is typed. */
export function namedBy(typed: string): (name: string) => boolean {
  const parts = partsOf(typed).map((part) => ({ part, words: wordsOf(part) }));
  return (name) => {
    const seen = inOneWord(name);
    return parts.every(({ part, words }) => seen.includes(part) || words.every((word) => seen.includes(word)));
  };
}
