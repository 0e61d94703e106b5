import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import { Jieba } from "@node-rs/jieba";
import { inOneWord, Level, workIn } from "../../src/utils/kind_search.ts";
import { type Area, areaOf, areasBelow, HOME_CITY, type Level as Rank } from "../reference/areas.ts";
import { kinds, posts, type Trade, tradeOf, trades } from "../reference/occupations.ts";
import { inTerms, isCondition, termWords } from "./terms.ts";

/** Said around what is looked for, and looked for itself where nothing else is said. */
const AROUND = listed(`
证、工、班、岁、月薪、工资、高、区、市区、工资高、人才、这样、那样、招聘、招工、招人、招、聘、还、不、吗、没、急聘、急招
诚聘、诚招、高薪、直招、大量、长期、找、找个、找份、找工作、想找、求职、应聘、工作、活、活儿、岗位、职位、岗
附近、离家近、就近、有没有、有、哪里、哪儿、哪家、要人、缺人、一个、一份、个、份、我、我想、想、想要、需要
要、的、了、呢、吧、和、或、或者、以及、与、及、做、干、当、在、去、到、从事、相关、类、方面、公司、单位、厂
厂家、店、人、人员、员工、工人、急、名、若干、数名、一名、两名、几名、会、能、可以、什么、啥、请问、谁、家
这边、本地、当地、本地人、周边、信息、上班、打工、干活、找活、班上、能干、干点、干什么、适合、就、随时、马上
立刻、当天、到岗、男、女、男士、女士、男的、女的、男人、女人、年龄、年纪、多岁、大龄、年龄大、中年、中年人、老年人
经验、限、不限、不用、不要、不想、以上、以下、以内、左右、缺、招不招、待遇、电话、地址、联系方式、怎么样、有限公司
离家、近、近点、一点、点、轻松、稳定、随便、简单、好、靠谱、单位、地方、多、少、多少、多少钱、钱、事、事儿、提成、底薪、加、先、着、都、行、带过、时薪、日薪、期望
企业、车间、孩子、老公、老婆、朋友、小姑娘、小伙子、夫妻、夫妻俩、两口子、宝妈、退休、白领、换、换个、学
`);

/** Ranks and the like, which many have in common: alone they mean everybody, beside another kind of work nobody. */
const COMMON = listed(`
工程师、经理、主管、专员、助理、总监、组长、领班、顾问、技术员、操作员、操作工、师傅、阿姨、高级、中级、初级
资深、普通、学徒、学徒工、实习、实习生、老板、开发、设计、管理、服务、部门、部
`);

/** What follows is not looked for. */
const NOT = listed("不是、不要、不想、不做、不干、除了");

/** Words of ordinary Chinese that may end where another begins: 招聘会计 is 招聘 and 会计. */
const MISCUT = ["招聘会", "学会", "招工会", "机会"];

/** Ages, years and pay. */
const NUMBER = /^[\d一二三四五六七八九十百千]+(?:多?岁.*|年|元|块)?$/;

function listed(words: string): ReadonlySet<string> {
  return new Set(words.trim().split(/[、\n]/));
}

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

/** A line for each Chinese word: how often it is said stands behind it. */
const dictionary = () => readFileSync(createRequire(import.meta.url).resolve("@node-rs/jieba/dict.txt"));

const asked = new Map<string, boolean>();
const MOST_ASKED = 10_000;

/** Whether people say that: what stands in no text, and is no such word, was mistyped. */
function isWord(text: string): boolean {
  const known = asked.get(text) ?? isInDictionary(text);
  if (asked.size >= MOST_ASKED) asked.clear();
  asked.set(text, known);
  return known;
}

function isInDictionary(text: string): boolean {
  const lines = dictionary();
  const at = lines.indexOf(`\n${text} `) + 1;
  const [, often, sort] = lines.toString("utf8", at, lines.indexOf("\n", at)).trim().split(" ");
  return at > 0 && Number(often) >= 10 && sort !== "nr"; // 宝洁 is a name
}

/** What is said here beyond ordinary Chinese: texts are cut into words by it. */
function ownWords(): string[] {
  const names = posts.flatMap(({ name, remark }) => [name, ...(remark?.split("、") ?? [])]);
  const own = [...names, ...names.map(workIn), ...places, ...termWords, ...wholes.keys(), ...parts.keys()];
  return [...new Set(own.map(inOneWord))].filter((word) => !/^[a-z]+$/.test(word));
}

/** Changes whenever a text may be cut into other words than before. */
export const vocabulary = (): string => ownWords().join(" ");

let jieba: Jieba | undefined;

/** Knows Chinese, and beyond that what is said here. It takes a moment to learn that, and does so when first asked. */
function cutter(): Jieba {
  if (jieba) return jieba;
  jieba = Jieba.withDict(dictionary());
  // Two letters may stand side by side by chance: 箱包 in 冰箱包装.
  const own = ownWords().map((word) => `${word} ${word.length > 2 ? 20000 : 200}\n`);
  jieba.loadDict(Buffer.from([...own, ...MISCUT.map((word) => `${word} 1\n`)].join("")));
  return jieba;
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
    .filter(Boolean);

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
}

function meaningOf(said: string): Word {
  // 电工证 is what an 电工 has.
  const holder = said.endsWith("证") ? said.slice(0, -1) : "";
  const text = kinds.calledSo(holder).length > 0 ? holder : inTerms(said);
  const isKnown = isCondition(text) || (places.has(text) && kinds.calledSo(text).length === 0);
  const meant = isKnown ? new Map<number, number>() : kindsFor(text);
  return {
    said,
    text: isKnown ? text : named(text),
    kinds: meant,
    isKnown,
    isName: !isKnown && meant.size === 0 && (elsewhere.has(said) || isNoun(said)),
  };
}

const sortsIn = (word: string) =>
  cutter()
    .tag(word, false)
    .map(({ tag }) => tag);
/** What Chinese has no word for is one, too. */
const isNoun = (word: string) => sortsIn(word).length > 1 || /^(?:n|x|j|s|eng)/.test(sortsIn(word)[0]!);

/** Whether one person, place or thing alone is called so: 星巴克, and neither 声音 nor 女主播. */
export function isOwnName(word: Word): boolean {
  const [sort = "", ...others] = sortsIn(word.said);
  const isUnknown = others.length > 0 || sort === "x" || sort === "eng";
  if (isUnknown && otherwise(word).some(({ kinds }) => kinds.size > 0)) return false;
  return word.isName && (isUnknown || elsewhere.has(word.said) || /^(?:n[rstz]|j)/.test(sort));
}

function kindsFor(text: string): Map<number, number> {
  const found = new Map<number, number>();
  const called = kinds.calledSo(text);
  // 普工 is a post, and not all that 普工/技工 holds.
  const meant = wholes.get(text) ?? (called.length > 0 ? [] : (parts.get(text) ?? []));
  for (const { posts } of meant) for (const { code } of posts) found.set(code, Level.among);
  // A longer name may be that of another trade: 汽车销售 is one of 销售, 遗体化妆师 no 化妆师.
  const own = [...called.map(({ code }) => tradeOf(code)!), ...(wholes.get(text) ?? [])];
  const fields = new Set(own.map(({ field }) => field));
  for (const [{ code }, level] of text.length > 1 ? kinds.answersTo(text) : []) {
    const isKin = fields.size === 0 || fields.has(tradeOf(code)!.field);
    if (level > Level.among && isKin) found.set(code, level);
    else if (level > Level.among) found.set(code, Level.among);
  }
  return found;
}

/** More than anybody asks for at once. */
const MOST_WORDS = 8;

/** 海底 and 捞 are one name. */
function joined(words: readonly Word[], word: Word): Word[] {
  const last = words.at(-1);
  const isRest = last?.isName && word.said.length === 1 && !AROUND.has(word.said);
  return isRest ? [...words.slice(0, -1), meaningOf(last.said + word.said)] : [...words, word];
}

/** What somebody looks for, word by word, without what is only said around it; nothing where that is all. */
export function wordsIn(typed: string): Word[] {
  const all = partsOf(typed).flatMap((part) => {
    const whole = meaningOf(part);
    const isMistyped = part.length > 2 && kinds.soundingLike(part).length > 0;
    if (whole.kinds.size > 0 || isCondition(whole.text) || isMistyped) return whole;
    const words = wordsOf(part).map(meaningOf).reduce(joined, []);
    return words.filter(({ kinds }, at) => kinds.size === 0 || !NOT.has(words[at - 1]?.said ?? ""));
  });
  const meant = all.filter(({ said }) => !AROUND.has(said) && !NUMBER.test(said));
  const hasWork = meant.some(({ said, kinds }) => kinds.size > 0 && !COMMON.has(said));
  const telling = hasWork ? meant.filter(({ said }) => !COMMON.has(said)) : meant;
  // Whoever types 招聘 alone may look for a post in it.
  const only = all.filter(({ kinds }) => [...kinds.values()].some((level) => level >= Level.isCalled));
  const some = telling.length > 0 ? telling : only;
  // One letter out of more tells nothing: 中班 is not 中医.
  const whole = lettersIn(typed);
  const isLong = ({ said }: Word) => said.length > 1 || whole.length === 1;
  const words = some.length === 0 || some.some(isLong) ? some.filter(isLong) : [meaningOf(whole)];
  return [...new Map(words.map((word) => [word.text, word])).values()].slice(0, MOST_WORDS);
}

/** What is typed, in one, without what is only said before and after it. */
export function coreOf(typed: string): string {
  const words = partsOf(typed).flatMap((part) => cut(part));
  const isTelling = (word: string) => !AROUND.has(word);
  return words.slice(words.findIndex(isTelling), words.findLastIndex(isTelling) + 1).join("");
}

/** Whether a name stands for nothing else: 小满包装 does, and neither 会计 nor 安心. */
export const isOnlyName = (name: string) =>
  !isWord(name) &&
  cut(inOneWord(name))
    .map(meaningOf)
    .some(({ said, kinds, isKnown }) => kinds.size === 0 && !isKnown && !AROUND.has(said));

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
  return telling.map(meaningOf);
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
