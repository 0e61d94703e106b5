import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import { Jieba } from "@node-rs/jieba";
import { inOneWord, Level, workIn } from "../../src/utils/kind_search.ts";
import { type Area, areaOf, areasBelow, HOME_CITY, type Level as Rank } from "../reference/areas.ts";
import { kinds, posts, type Trade, tradeOf, trades } from "../reference/occupations.ts";
import { inTerms, isCondition, termSoundingLike, termWords } from "./terms.ts";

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
俺、咱、您、你、你们、他、她、我家、家里、家有、家里人、老家、俩、娃、本人、今年、刚、完、过、从、过来、给、让、跟、把、也、又、才、太、很、最
么、嘛、啊、呀、哈、这、那、那种、是、但、但是、因为、所以、最好、希望、帮忙、介绍、下班、下午、上午、太晚、早点上班、早点下班、早点回家、身体、不好、轻省、轻快
轻巧、省力、站着、坐着、站、坐、毕业、身份证、没有、别的、不会、小时、早班、本、哈哈、小学生、中学生、高中生、女生、男生、懂、中心、脏活、累活、重活、轻活、带孩子一起、带着孩子、在家附近、在家门口、在家旁边
`);

/** Ranks and the like, which many have in common: alone they mean everybody, beside another kind of work nobody. */
const COMMON = listed(`
工程师、经理、主管、专员、助理、总监、组长、领班、顾问、技术员、操作员、操作工、师傅、阿姨、高级、中级、初级
资深、普通、学徒、学徒工、实习、实习生、老板、开发、设计、管理、服务、部门、部
技师、操作、辅导、推销、临时工、小工、女工、男工、坐班、学生、暑假、寒假、暑假工、寒假工、店员、营业员、教师、董事长、总裁
`);

/** Beside a kind of work these only tell where it is done: 食品厂 and 装修公司, but not 打扫办公室. */
const WORKPLACE =
  /^(?!看|扫|打扫|进|开).*(?:厂|厂里|店|院|馆|所|园|中心|场|站|吧|廊|面包房|健身房|药房|公司|学校|工地|超市)$/;
const EMPLOYERS = listed("公司、单位、企业、厂、厂家、店");

/** What follows is not looked for, nor what stands before the others. */
const NOT = listed("不、别、不是、不要、不想、不做、不干、除了");
const BETWEEN = listed("在、再、做、干、当、去、搞");
const REFUSED = listed("算了、就算、除外、勿扰、免谈、不考虑、不去、慢");

/** Words of ordinary Chinese that may end where another begins: 招聘会计 is 招聘 and 会计. */
const MISCUT = ["招聘会", "学会", "招工会", "机会", "招收", "招录", "做人"];

/** Ages, years, hours and pay. */
const NUMBER = /^[\d一二三四五六七八九十百千]+(?:多?岁.*|年|元|块|点)?$/;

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

let read: Buffer | undefined;
/** A line for each Chinese word, in order: how often it is said stands behind it, and what sort of word it is. */
const dictionary = () => (read ??= readFileSync(createRequire(import.meta.url).resolve("@node-rs/jieba/dict.txt")));

function lineOf(text: string): string[] {
  const [lines, word] = [dictionary(), Buffer.from(text)];
  let [from, to] = [0, lines.length];
  while (from < to) {
    const middle = (from + to) >> 1;
    const start = middle === 0 ? 0 : lines.lastIndexOf("\n", middle - 1) + 1;
    const end = lines.indexOf("\n", start);
    const order = word.compare(lines, start, lines.indexOf(" ", start));
    if (order === 0) return lines.toString("utf8", start, end).trim().split(" ");
    if (order < 0) to = start;
    else from = end + 1;
  }
  return [];
}

/** Whether people say that: what stands in no text, and is no such word, was mistyped. */
function isWord(text: string): boolean {
  const [, often, sort] = lineOf(text);
  return Number(often) >= 10 && sort !== "nr"; // 宝洁 is a name
}

/** What is said here beyond ordinary Chinese: texts are cut into words by it. */
function ownWords(): string[] {
  const names = posts.flatMap(({ name, remark }) => [name, ...(remark?.split("、") ?? [])]);
  const phrases = [...AROUND].filter(({ length }) => length > 3); // 在家附近 is not 在家
  const own = [...names, ...names.map(workIn), ...places, ...termWords, ...phrases, ...wholes.keys(), ...parts.keys()];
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

/** Before anybody searches, so that the first one need not wait for it. */
export const learnWords = (): void => void cutter();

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
  /** Whether it tells where work is done rather than which: 食品厂. */
  isWorkplace: boolean;
  /** Whether others stand before it that tell what is looked for. */
  isLater: boolean;
}

function meaningOf(said: string): Word {
  // 电工证 is what an 电工 has, and 女护士 are 护士.
  const holder = said.endsWith("证") ? said.slice(0, -1) : "";
  const person = /^[男女老]../.test(said) && !kinds.calledSo(said).length ? said.slice(1) : "";
  const text = [holder, person].find((one) => kinds.calledSo(one).length > 0) ?? inTerms(said);
  const isKnown = isCondition(text) || (places.has(text) && kinds.calledSo(text).length === 0);
  const meant = isKnown ? new Map<number, number>() : kindsFor(text);
  const sounding = !isKnown && meant.size === 0 && termSoundingLike(said);
  if (sounding && !isWord(said)) return { ...meaningOf(sounding), said };
  return {
    said,
    text: isKnown ? text : named(text),
    kinds: meant,
    isKnown,
    isName: !isKnown && meant.size === 0 && (elsewhere.has(said) || isNoun(said)),
    isWorkplace: WORKPLACE.test(said),
    isLater: false,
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
  const fields = new Set(own.map(({ field }) => field));
  for (const [{ code }, level] of text.length > 1 ? kinds.answersTo(text) : []) {
    const isKin = fields.size === 0 || fields.has(tradeOf(code)!.field);
    if (level > Level.among && isKin) found.set(code, level);
    else if (level > Level.among) found.set(code, Level.among);
  }
  return found;
}

const LONGEST_WORD = 4;
/** More than anybody asks for at once. */
const MOST_WORDS = 8;

/** 海底 and 捞 are one name. */
function joined(words: readonly Word[], word: Word): Word[] {
  const last = words.at(-1);
  const isRest = last?.isName && word.said.length === 1 && !AROUND.has(word.said);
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

/** What somebody looks for, word by word, without what is only said around it; nothing where that is all. */
export function wordsIn(typed: string): Word[] {
  const now = typed.replace(BEFORE, "、");
  const wanted = now === typed ? [] : wordsIn(now);
  if (wanted.some(({ kinds }) => kinds.size > 0)) return wanted;
  const all = partsOf(typed).flatMap((part) => {
    const whole = meaningOf(part);
    if (whole.kinds.size > 0 || isCondition(whole.text)) return whole;
    const words = wordsOf(part).map(meaningOf).reduce(joined, []);
    // 招电工 only sounds like 早点工.
    const isAsked = AROUND.has(words[0]!.said) && words.some(({ kinds }) => kinds.size > 0);
    if (part.length > 2 && !isAsked && kinds.soundingLike(part).length > 0) return whole;
    return words
      .filter(({ kinds }, at) => kinds.size === 0 || !isRefused(words, at))
      .map((word, at, all) => ({
        ...word,
        isWorkplace: word.isWorkplace || EMPLOYERS.has(all[at + 1]?.said ?? ""),
        isLater: all.slice(0, at).some(isTelling),
      }));
  });
  const telling = weighed(all.filter(({ said }) => !AROUND.has(said) && !REFUSED.has(said) && !NUMBER.test(said)));
  // Whoever types 招聘 alone may look for a post in it.
  const only = all.filter(({ kinds }) => [...kinds.values()].some((level) => level >= Level.isCalled));
  const some = telling.length > 0 ? telling : only;
  // One letter out of more tells nothing: 中班 is not 中医.
  const whole = lettersIn(typed);
  const isLong = ({ said }: Word) => said.length > 1 || whole.length === 1;
  const isShort = some.length > 0 && !some.some(isLong) && whole.length <= LONGEST_WORD;
  const words = isShort ? [meaningOf(whole)] : some.filter(isLong);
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
