import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import { Jieba } from "@node-rs/jieba";
import { asSeen } from "../../src/utils/as_seen.ts";
import { inOneWord, KindSearch } from "../../src/utils/kind_search.ts";
import { areasBelow, SERVICE_AREA } from "../reference/areas.ts";
import { posts, trades } from "../reference/occupations.ts";

/** What posts say of their terms in one word, and what people say: "word: other words". */
const TERMS = `
包吃住: 管吃住、管吃管住、包吃包住、包食宿、供食宿、提供食宿、吃住全包、有吃有住
包吃: 管吃、管饭、包饭、包餐、工作餐、有饭吃
包住: 管住、住宿、有宿舍、宿舍、提供住宿
五险一金: 社保、五险、保险公积金、公积金、交社保、缴社保、上社保、交五险、六险一金
日结: 当天结、当日结、天天结、现结、现结工资、一天一结、日薪、按天结算、当天发工资
周结: 一周一结、按周结算
月结: 一月一结、按月结算
完工结: 干完结账、按工结算
双休: 周末双休、上五休二、做五休二、朝九晚五
不加班: 不用加班、无加班、没有加班、从不加班
兼职: 零工、打零工、散工、副业、兼差、打短工
全职: 正式工、长期工
应届生: 应届、应届毕业生、毕业生、大学毕业生、刚毕业、大学生
经验不限: 无经验、没经验、没有经验、不要经验、不需要经验、无需经验、零基础、小白、新手、不用经验、没干过
学历不限: 初中、初中毕业、无学历、没学历、没有学历、不要学历、不看学历、不要求学历、小学、不识字
长白班: 白班、常白班、正常班、上白班
夜班: 晚班、上夜班、晚上上班
周末: 周六日、周六周日、礼拜天、星期天、周日
弹性工作: 弹性、时间自由、时间灵活、自由时间
免费班车: 班车、有班车、厂车
带薪年假: 年假
年终奖: 年底双薪、双薪、十三薪、13薪
photoshop: ps
免费培训: 带薪培训、包教、包教包会、有人教、有人带
`;

/** Said around what is looked for, and looked for itself where nothing else is said. */
const AROUND = new Set(
  "招聘、招工、招人、招、聘、还、不、吗、没、急聘、急招、诚聘、诚招、高薪、直招、大量、长期、找、找个、找份、找工作、想找、求职、应聘、工作、活、活儿、岗位、职位、岗、附近、离家近、就近、有没有、有、吗、哪里、哪儿、哪家、要人、缺人、一个、一份、个、份、我、我想、想、想要、需要、要、的、了、呢、吧、和、或、或者、以及、与、及、做、干、当、在、去、到、从事、相关、类、方面、公司、单位、厂、厂家、店、人、人员、员工、工人、急、名、若干、数名、一名、两名、几名、会、能、可以、什么、啥、请问、谁、家、这边、本地、当地、周边、信息".split(
    "、",
  ),
);

/** Ranks and the like, which many have in common: alone they mean everybody, beside something else nobody. */
const COMMON = new Set(
  "工程师、经理、主管、专员、助理、总监、组长、领班、顾问、技术员、操作员、操作工、师傅、阿姨、高级、中级、初级、资深、普通、学徒、学徒工、实习、实习生、男、女、男士、女士、老板、开发、设计、管理、服务、部门、部".split(
    "、",
  ),
);

const terms = new Map(
  TERMS.trim()
    .split("\n")
    .flatMap((line) => {
      const [term = "", others = ""] = line.split(": ");
      return [term, ...others.split("、")].map((other): [string, string] => [asSeen(other), term]);
    }),
);

/** Whether posts say it of their terms. */
export const isTerm = (text: string) => terms.has(text);

/** The kinds of work by all that they are called. */
export const kinds = new KindSearch(posts);

/** Trades by their names and places, and by a part of a longer name: 餐饮 is nobody's post, and means all in it. */
const groups = new Map<string, Set<number>>();
const parts = new Map<string, Set<number>>();
for (const { name, places, field, posts } of trades) {
  const add = (to: typeof groups, names: readonly string[]) => {
    for (const one of names.map(inOneWord))
      to.set(one, new Set([...(to.get(one) ?? []), ...posts.map(({ code }) => code)]));
  };
  add(groups, [name, ...places]);
  add(
    parts,
    [name, field].filter((one) => one.includes("/")).flatMap((one) => one.split("/")),
  );
}
parts.delete("其他");

let cutter: Jieba | undefined;

/** Knows Chinese, and beyond that what is said here. It takes a moment to learn that, and does so when first asked. */
function cut(text: string, isForSearch = false): string[] {
  if (!cutter) {
    const words = createRequire(import.meta.url).resolve("@node-rs/jieba/dict.txt");
    cutter = Jieba.withDict(readFileSync(words));
    const places = (["STREET", "VILLAGE"] as const).flatMap((level) => areasBelow(SERVICE_AREA, level));
    const own = [
      ...posts.flatMap(({ name, remark }) => [name, ...(remark?.split("、") ?? [])]).map(inOneWord),
      ...places.map(({ name }) => name),
      ...terms.keys(),
      ...groups.keys(),
      ...parts.keys(),
    ];
    cutter.loadDict(Buffer.from([...new Set(own)].map((word) => `${word} 20000\n`).join("")));
  }
  return isForSearch ? cutter.cutForSearch(text, true) : cutter.cut(text, true);
}

/** By the name of the one kind of work that is called so, if it is one; a part of that name means more of them: 销售 is not only 销售专员. */
function named(word: string): string {
  const [one, another] = kinds.calledSo(word);
  const name = one && !another ? inOneWord(one.name) : word;
  return name.includes(word) ? word : name;
}

/** A text whose words stand apart, so that none is found across two of them: 电工 is not in 弱电 工程师. */
export const inWords = (text: string) =>
  partsOf(text)
    .map((part) => cut(part).map(named).join(" "))
    .join(" ");

/** What stands between marks or spaces. Those in C++, C#, .NET and Node.js are part of the word. */
const partsOf = (text: string) =>
  inOneWord(text.replace(/[\s、，,;；|/·。！!？?…()（）[\]【】{}<>《》"“”'‘’:：~～—_&]+/g, "\n").replace(/\n+/g, "、"))
    .split("、")
    .filter(Boolean);

export interface Word {
  said: string;
  /** The same by the name that things have here. */
  text: string;
  /** Codes of the kinds of work that are called so, and of those in a trade that is. */
  called: ReadonlySet<number>;
  among: ReadonlySet<number>;
}

const none: ReadonlySet<number> = new Set();

/** Those that a longer name of theirs tells: 开车 is in 给老板开车. */
const holding = (text: string) =>
  text.length < 2 || terms.has(text) ? none : new Set(kinds.holding(text).map(({ code }) => code));

function meaningOf(text: string): Word {
  const called = new Set(kinds.calledSo(text).map(({ code }) => code));
  // 普工 is a post, and not all that 普工/技工 holds.
  const among = groups.get(text) ?? (called.size > 0 ? none : (parts.get(text) ?? holding(text)));
  return { said: text, text: terms.get(text) ?? named(text), called, among };
}

const isKnown = ({ called, among }: Word) => called.size > 0 || among.size > 0;

/** More than anybody asks for at once. */
const MOST_WORDS = 8;

/** What somebody looks for, word by word, without what is only said around it. */
export function wordsIn(typed: string): Word[] {
  const all = partsOf(typed).flatMap((part) => {
    const whole = meaningOf(part);
    return isKnown(whole) || terms.has(part) ? whole : cut(part).map(meaningOf);
  });
  const telling = (set: ReadonlySet<string>) => (words: Word[]) => {
    const left = words.filter(({ said }) => !set.has(said));
    return left.length > 0 ? left : words;
  };
  const words = telling(COMMON)(telling(AROUND)(all));
  return [...new Map(words.map((word) => [word.text, word])).values()].slice(0, MOST_WORDS);
}

/** The shorter words of which one is made that nothing is called by: 物业保安 is found by 保安. */
export const partsIn = ({ said }: Word): Word[] =>
  cut(said, true)
    .filter((part) => part !== said && part.length > 1 && !AROUND.has(part) && !COMMON.has(part))
    .map(meaningOf);

/** All letters of what is typed, without marks. */
export const lettersIn = (typed: string) => partsOf(typed).join("");

/** Tells which names hold all that is typed: as it stands there, or word by word. All do where nothing is typed. */
export function isNamed(typed: string): (name: string) => boolean {
  const parts = partsOf(typed).map((part) => ({ part, words: cut(part) }));
  return (name) => {
    const seen = inOneWord(name);
    return parts.every(({ part, words }) => seen.includes(part) || words.every((word) => seen.includes(word)));
  };
}
