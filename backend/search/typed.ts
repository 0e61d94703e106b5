import { inOneWord, Level, soundsOf, workIn } from "../../src/shared/kind_search.ts";
import { type Area, areaOf, areasBelow, HOME_CITY, type Level as Rank } from "../reference/areas.ts";
import { kinds, posts, type Trade, tradeOf, trades } from "../reference/occupations.ts";
import { chineseWith, isWord } from "./chinese.ts";
import { AROUND, BETWEEN, COMMON, DONE_BY, EMPLOYERS, MISCUT, NOT, NUMBER, REFUSED, WORKPLACE } from "./said.ts";
import { inTerms, isCondition, termSoundingLike, termWords } from "./terms.ts";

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
const townsBySound = new Map(
  [...namesOf([areaOf(HOME_CITY)!, ...below(HOME_CITY, "DISTRICT", "QUARTER")])].map((name) => [soundsOf(name), name]),
);
const elsewhere = namesOf(below(0, "PROVINCE", "CITY", "DISTRICT"));

/** What is said here beyond ordinary Chinese: texts are cut into words by it. */
function ownWords(): string[] {
  const names = posts.flatMap(({ name, remark }) => [name, ...(remark?.split("、") ?? [])]);
  const phrases = [...AROUND].filter(({ length }) => length > 3); // 在家附近 is not 在家
  const own = [...names, ...names.map(workIn), ...places, ...termWords, ...phrases, ...wholes.keys(), ...parts.keys()];
  return [...new Set(own.map(inOneWord))].filter((word) => !/^[a-z]+$/.test(word));
}

/** Changes whenever a text may be cut into other words than before. */
export const vocabulary = (): string => [...ownWords(), ...MISCUT].join(" ");

const cutter = chineseWith(ownWords, MISCUT);

/** Before anybody searches, so that the first one need not wait for it. */
export function learnWords(): void {
  cutter();
  kinds.nearest("");
  kinds.soundingLike("");
}

const cut = (text: string) => cutter().cut(text, false);

/** The same, but for single letters side by side, which are one word that nobody knows: 清和, say. */
function wordsOf(text: string): string[] {
  const words: string[] = [];
  let isOpen = false;
  for (const word of cut(text)) {
    const isLetter = word.length === 1 && !AROUND.has(word);
    if (isLetter && isOpen) words.push(words.pop() + word);
    else words.push(word);
    isOpen = isLetter;
  }
  return words;
}

/** By the name of the one kind of work that is called so, if it is one; a part of that name means more: 销售 is not only 销售专员. */
function named(word: string): string {
  const [one, another] = kinds.calledSo(word);
  const name = one && !another ? inOneWord(one.name) : word;
  return name.includes(word) ? word : name;
}

/** What stands between marks or spaces. Those in C++, C#, .NET and Node.js are part of the word. */
const partsOf = (text: string) =>
  inOneWord(text.replace(/[\s、，,;；|/·。！!？?…()（）[\]【】{}<>《》"“”'‘’:：~～—_&]+/g, "\n").replace(/\n+/g, "、"))
    .split("、")
    .filter((part) => /[\p{L}\p{N}]/u.test(part));

/** A text whose words stand apart, so that none is found across two of them: 电工 is not in 弱电 工程师. */
export const inWords = (text: string) =>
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
  /** Whether others stand before it that tell what is looked for. */
  isLater: boolean;
  /** Whether it is all that is said, in one, and only tells which of the others' answers are nearer to it. */
  isAll: boolean;
}

function meaningOf(said: string): Word {
  // 电工证 is what an 电工 has, and 女护士 are 护士.
  const holder = said.endsWith("证") ? said.slice(0, -1) : "";
  const person = /^[男女老]../.test(said) && !kinds.calledSo(said).length ? said.slice(1) : "";
  const text = [holder, person].find((one) => kinds.calledSo(one).length > 0 || COMMON.has(one)) ?? inTerms(said);
  const isKnown = isCondition(text) || (places.has(text) && kinds.calledSo(text).length === 0);
  const meant = isKnown ? new Map<number, number>() : kindsFor(text);
  const isOpen = !isKnown && meant.size === 0 && kinds.soundingLike(said).length === 0; // 受医 is 兽医 rather than 手艺
  const sounding = isOpen && (termSoundingLike(said) ?? townsBySound.get(soundsOf(said)));
  if (sounding && !isWord(said)) return { ...meaningOf(sounding), said };
  return {
    said,
    text: isKnown ? text : named(text),
    kinds: meant,
    isKnown,
    isName: !isKnown && meant.size === 0 && (elsewhere.has(said) || isNoun(said)),
    isWorkplace: WORKPLACE.test(said),
    isLater: false,
    isAll: false,
  };
}

const sortsIn = (word: string) =>
  cutter()
    .tag(word, false)
    .map(({ tag }) => tag);

/** What Chinese has no word for is one, too, and so are mere sounds: 叽里呱啦. */
function isNoun(word: string): boolean {
  const [sort = "", ...others] = sortsIn(word);
  return others.length > 0 || /^(?:n|x|j|s|eng|o)/.test(sort) || (sort === "z" && !isWord(word));
}

/** Whether one person, place or thing alone is called so: 星巴克, and neither 声音 nor 女主播. Who names an employer does so first. */
export function isOwnName(word: Word): boolean {
  const [sort = "", ...others] = sortsIn(word.said);
  const isUnknown = others.length > 0 || /^(?:x|eng|o|z)/.test(sort);
  if (!isWord(word.said) && otherwise(word).some(({ kinds }) => kinds.size > 0)) return false;
  if (elsewhere.has(word.said)) return word.isName;
  return word.isName && !word.isLater && (isUnknown || /^(?:n[rstz]|j)/.test(sort));
}

function kindsFor(text: string): Map<number, number> {
  const found = new Map<number, number>();
  const called = kinds.calledSo(text);
  // 普工 is a post, and not all that 普工/技工 holds.
  const meant = wholes.get(text) ?? (called.length > 0 ? [] : (parts.get(text) ?? []));
  for (const { posts } of meant) for (const { code } of posts) found.set(code, Level.among);
  // A longer name may be that of another trade: 汽车销售 is one of 销售, 遗体化妆师 no 化妆师.
  const own = [...called.map(({ code }) => tradeOf(code)!), ...(wholes.get(text) ?? [])];
  const isClear = own.length > 0 || meant.length > 0 || isWord(text) || kinds.soundingLike(text).length > 0;
  const misspelt = isClear ? [] : kinds.misspelt(text);
  if (misspelt.length === 1) return kindsFor(inOneWord(misspelt[0]!.name));
  if (misspelt.length > 0) return new Map(misspelt.map(({ code }) => [code, Level.isCalled]));
  const fields = new Set(own.map(({ field }) => field));
  for (const [{ code }, level] of text.length > 1 ? kinds.answersTo(text) : []) {
    const isKin = fields.size === 0 || fields.has(tradeOf(code)!.field);
    if (level > Level.among && isKin) found.set(code, level);
    else if (level > Level.among) found.set(code, Level.among);
  }
  return found;
}

/** Who types more letters has not mistyped one word. */
const LONGEST_NAME = 6;
/** More than anybody asks for at once. */
const MOST_WORDS = 8;

/** 海底 and 捞 are one name. */
function joined(words: readonly Word[], word: Word): Word[] {
  const last = words.at(-1);
  const isRest = last?.isName && [last, word].every(({ said }) => !AROUND.has(said)) && word.said.length === 1;
  return isRest ? [...words.slice(0, -1), meaningOf(last.said + word.said)] : [...words, word];
}

/** What somebody did is not what they want, if they say that: 以前开出租，现在想开公交. */
const BEFORE = /(?:以前|之前|原来|原先|曾经).+?(?=现在|想)/;

/** 不要销售, 不想再做销售 and 销售就算了. */
function isRefused(words: readonly Word[], at: number): boolean {
  const before = words.slice(0, at).findLast(({ said }) => !BETWEEN.has(said));
  const next = words.slice(at + 1).find(({ said }) => !AROUND.has(said));
  return NOT.has(before?.said ?? "") || REFUSED.has(next?.said ?? "");
}

const isSaid = (text: string) => kinds.calledSo(text).length > 0 || isCondition(inTerms(text));

/** What stands between may only tell whose a thing is, or where: 辅导孩子作业 is 辅导作业, and 修工厂机器 is 修机器. */
function together(words: readonly string[]): string[] {
  for (const [at, word] of words.entries())
    for (let next = at + 2; next < words.length; next++)
      if (words[next]!.length > 1 && isSaid(word + words[next]))
        return together([
          ...words.slice(0, at),
          word + words[next],
          ...words.slice(at + 1, next),
          ...words.slice(next + 1),
        ]);
  return [...words];
}

/** Whether it is a name of one or more kinds of work, and not a part of one. */
const isCalled = ({ said, kinds, isWorkplace }: Word) =>
  !isWorkplace && (wholes.has(said) || [...kinds.values()].some((level) => level >= Level.isCalled));

/** With the kinds of work that are called something like all that is said: they are meant where no word names one. */
function withNearest(words: Word[], all: readonly Word[]): Word[] {
  // 星巴克 says where, and 叽里呱啦 nothing.
  const telling = all.filter((word) => isTelling(word) && !word.isWorkplace && !isOwnName(word));
  const own = telling.map(({ said }) => said).filter((said) => !COMMON.has(said));
  const said = own.join("");
  const isNamed = words.some(isCalled);
  if (telling.length < 2 || said.length < 2) return words;
  // What somebody is stands last: 材料会计 is 会计.
  const last = words.findLast(isCalled)?.kinds;
  const nearest = [...kinds.nearest(said)].map(
    ([{ code }, likeness]) => [code, Level.isNamed * likeness + Number(last?.get(code) === Level.isNamed)] as const,
  );
  const doneBy = DONE_BY[own[0]!];
  if (nearest.length === 0) return doneBy && !isNamed ? [...words, meaningOf(doneBy)] : words;
  const one = { ...meaningOf(""), said, text: said, kinds: new Map(nearest), isAll: isNamed };
  return [...words, one];
}

/** A word that only adds to what another one means. */
const lesser = (word: Word): Word => ({
  ...word,
  text: word.said,
  kinds: new Map([...word.kinds].map(([code, level]) => [code, Math.min(level, Level.begins)])),
});

/**
 * Whoever names a kind of work wants that: its workplace only adds to it, and what many have in common says nothing more. Beside a
 * workplace alone that adds something, too: 学徒 in a 面包房.
 */
function weighed(words: readonly Word[]): readonly Word[] {
  const works = words.filter(({ kinds }) => kinds.size > 0);
  if (works.some(({ said, isWorkplace }) => !isWorkplace && !COMMON.has(said)))
    return words.filter(({ said }) => !COMMON.has(said)).map((word) => (word.isWorkplace ? lesser(word) : word));
  if (!works.some(({ isWorkplace }) => isWorkplace)) return words;
  return words.map((word) => (COMMON.has(word.said) ? lesser(word) : word));
}

const isTelling = ({ said, isKnown }: Word) => !isKnown && !AROUND.has(said) && !NUMBER.test(said);

/** The kinds of work that are called something of the same sound, and by three letters of nearly the same: 会记 is 会计, and 外交 a word of its own. */
function soundingLike(said: string): Word[] {
  if (isWord(said)) return [];
  const same = kinds.soundingLike(said).map(({ name }) => inOneWord(name));
  const names = same.length > 0 || said.length < 3 ? same : kinds.soundingNearly(said);
  return names.map((name) => ({ ...meaningOf(name), said }));
}

/** The same for the longest piece of a text that was cut into letters: 招会记; or what else may be meant by it: 操工. */
function soundingWithin(text: string): Word[] {
  const pieces: string[] = [];
  for (let size = Math.min(text.length, LONGEST_NAME); size > 1; size--)
    for (let at = 0; at + size <= text.length; at++) pieces.push(text.slice(at, at + size));
  const mistyped = (said: string) =>
    isWord(said) ? [] : [said, ...kinds.soundingNearly(said)].map(meaningOf).filter(({ kinds }) => kinds.size > 0);
  for (const find of [soundingLike, mistyped])
    for (const piece of pieces) {
      const words = find(piece);
      if (words.length > 0) return words;
    }
  return [];
}

/** What somebody looks for, word by word, without what is only said around it; nothing where that is all. */
export function wordsIn(typed: string): Word[] {
  const now = typed.replace(BEFORE, "、");
  const wanted = now === typed ? [] : wordsIn(now);
  if (wanted.some(({ kinds }) => kinds.size > 0)) return wanted;
  const all = partsOf(typed).flatMap((part) => {
    const whole = meaningOf(part);
    if (whole.kinds.size > 0 || isCondition(whole.text)) return whole;
    const telling = wordsOf(part).filter((word) => !AROUND.has(word));
    const isRead = telling.length > 0 && telling.every((word) => isSaid(word) || places.has(word));
    const sounding = isRead ? [] : soundingLike(part); // 招电工 is not 早点工
    if (sounding.length > 0) return sounding;
    const words = together(wordsOf(part)).map(meaningOf).reduce(joined, []);
    const refused = new Set(words.flatMap(({ kinds }, at) => (isRefused(words, at) ? [...kinds.keys()] : [])));
    return words
      .filter((_, at) => !isRefused(words, at))
      .map((word, at, all) => ({
        ...word,
        kinds: new Map([...word.kinds].filter(([code]) => !refused.has(code))),
        isWorkplace: word.isWorkplace || EMPLOYERS.has(all[at + 1]?.said ?? ""),
        isLater: all.slice(0, at).some(isTelling),
      }));
  });
  const telling = weighed(all.filter(({ said }) => !AROUND.has(said) && !REFUSED.has(said) && !NUMBER.test(said)));
  // Whoever types 招聘 alone may look for a post in it, and 上午的工作 is done in the morning.
  const only = all.filter(
    ({ said, text, kinds }) =>
      isCondition(text) ||
      [...kinds.values()].some((level) => level >= Level.isCalled) ||
      (wholes.has(said) && said === lettersIn(typed)),
  );
  const some = telling.length > 0 ? telling : only;
  // One letter out of more tells nothing: 中班 is not 中医.
  const words = some.filter(({ said }) => said.length > 1 || lettersIn(typed).length === 1);
  if (words.length === 0 && some.length > 0) return soundingWithin(lettersIn(typed));
  return withNearest([...new Map(words.map((word) => [word.text, word])).values()].slice(0, MOST_WORDS), all);
}

/** What is typed, in one, without what is only said before and after it. */
export function coreOf(typed: string): string {
  const words = partsOf(typed).flatMap((part) => cut(part));
  const isTelling = (word: string) => !AROUND.has(word);
  return words.slice(words.findIndex(isTelling), words.findLastIndex(isTelling) + 1).join("");
}

/** Letters that say nothing here; "" where somebody only says that they look for something. */
export function unreadIn(typed: string): string | undefined {
  if (lettersIn(typed) === "" || typed.includes("、")) return; // the mark stands for pay, which is looked for
  const isWish = partsOf(typed)
    .flatMap((part) => cut(part))
    .every((word) => AROUND.has(word) || REFUSED.has(word) || COMMON.has(word) || NUMBER.test(word));
  return isWish || lettersIn(typed).length > LONGEST_NAME ? "" : lettersIn(typed);
}

/** Whether a name holds more than what is looked for anyway: 小满包装 does, and 会计 doesn't. */
export const isOwn = (name: string) =>
  cut(inOneWord(name))
    .map(meaningOf)
    .some(({ said, kinds, isKnown }) => kinds.size === 0 && !isKnown && !AROUND.has(said));

/** Whether somebody may mean something else by it: 祥和 is a word, and 会记 was meant to be 会计. */
export const isElse = (name: string) => isWord(name) || soundingLike(name).length > 0;

/** The kinds of work to offer while that is typed. A term means none, and a word is no slip: 大专 is not 打桩. */
export function offeredFor(typed: string) {
  const text = inOneWord(typed);
  return isCondition(inTerms(text)) ? [...kinds.answersTo(text).keys()] : kinds.find(typed, !isWord(text));
}

/** Whether a name stands in a text without a part of what else is looked for: 河保 doesn't in 三河保安. */
export function standsAlone(name: string, text: string): boolean {
  const words = cut(text);
  const others = words
    .map((word, nth) => ({ word, from: words.slice(0, nth).join("").length }))
    .filter(({ word }) => word.length > 1 && (isElse(word) || !isOwn(word)));
  const isCut = (at: number) => others.some(({ word, from }) => from < at && at < from + word.length);
  for (let at = text.indexOf(name); at >= 0; at = text.indexOf(name, at + 1))
    if (!isCut(at) && !isCut(at + name.length)) return true;
  return false;
}

/** What else a word may mean that is found nowhere: a part of some other name, one that sounds the same, or the words of which it is made. */
export function otherwise({ said }: Word): Word[] {
  const others = said.length > 1 ? [...kinds.answersTo(said).keys()] : [];
  if (others.length > 0) return others.map(({ name }) => meaningOf(inOneWord(name)));
  const sounding = kinds.soundingLike(said);
  if (sounding.length > 0 && !isWord(said)) return sounding.map(({ name }) => meaningOf(inOneWord(name)));
  const shorter = cutter()
    .cutForSearch(said, true)
    .filter((part) => part !== said && part.length > 1);
  const telling = shorter.filter((part) => !AROUND.has(part) && !COMMON.has(part));
  return (telling.length > 0 || isWord(said) ? telling : kinds.soundingNearly(said)).map(meaningOf);
}

/** All letters of what is typed, without marks. */
export const lettersIn = (typed: string) => partsOf(typed).join("");

/** Tells which names hold all that is typed: as it stands there, or word by word. All do where nothing is typed. */
export function namedBy(typed: string): (name: string) => boolean {
  const parts = partsOf(typed).map((part) => ({ part, words: cut(part) }));
  return (name) => {
    const seen = inOneWord(name);
    return parts.every(({ part, words }) => seen.includes(part) || words.every((word) => seen.includes(word)));
  };
}
