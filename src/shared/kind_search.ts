import { asSeen } from "./as_seen.ts";
import { Likeness } from "./likeness.ts";
import { Slips } from "./slips.ts";

/** A kind of work; the remark holds its other names, joined by "、". */
interface Kind {
  name: string | null;
  remark: string | null;
}

/** What is said in place of a word that the names have. */
const SAME: [RegExp, string][] = [
  [/老师/g, "教师"],
  [/驾驶员|驾驶人员/g, "司机"],
  [/修理|维护/g, "维修"],
  [/(?<![\p{L}\p{N}])驾驶证(?!\p{L})/gu, "驾照"], // 农机驾驶证 is another
];
/** Whoever does the work is called by these; an engineer is more than one who does it. */
const ENDING = /(?<!工程)(?:师傅|人员|专员|工人|阿姨|大姐|大妈|大叔|小哥|小妹|员|工|师)$/;

/** How a name is compared: as people see it, by one word for each thing. */
export const inOneWord = (name: string) =>
  SAME.reduce((text, [other, word]) => text.replace(other, word), asSeen(name));

/** What is done, without who does it: 保洁 of 保洁员 and 保洁阿姨. Two letters stay. */
export function workIn(name: string): string {
  const shorter = name.replace(ENDING, "");
  return shorter === name || shorter.length < 2 ? name : workIn(shorter);
}

/** How well something answers a word. What somebody is stands last: 会计助理 comes after 成本会计. */
export const Level = { none: 0, holds: 1, among: 2, begins: 3, ends: 4, isCalled: 5, isNamed: 6 } as const;

interface Names<T> {
  kind: T;
  name: string;
  others: readonly string[];
  works: readonly string[];
}

/** Longer than anything that a kind of work is called. */
const LONGEST = 20;
const MOST_ANSWERED = 3_000;
/** Less than that is chance. */
const ALIKE = 0.4;

/** Finds kinds of work by what people call them. */
export class KindSearch<T extends Kind> {
  private readonly all: readonly Names<T>[];
  private readonly called = new Map<string, T[]>();
  /** The same is asked again and again. */
  private readonly answered = new Map<string, ReadonlyMap<T, number>>();
  private slips?: Slips;
  private likeness?: Likeness<T>;

  constructor(kinds: readonly T[]) {
    this.all = kinds.map((kind) => {
      const said = [kind.name ?? "", ...(kind.remark?.split("、") ?? [])];
      // Who has typed no more than 护 so far may go on to 设备维护.
      const [name = "", ...others] = new Set([...said.map(inOneWord), ...said.map(asSeen)]);
      const works = [name, ...others].map(workIn);
      for (const work of new Set(works)) this.called.set(work, [...(this.called.get(work) ?? []), kind]);
      return { kind, name, others, works };
    });
  }

  /** All that they are called. */
  get names(): string[] {
    return [...new Set(this.all.flatMap(({ name, others, works }) => [name, ...others, ...works]))];
  }

  /** Those that are called exactly so, by one of their names. */
  calledSo(typed: string): readonly T[] {
    return this.called.get(workIn(inOneWord(typed))) ?? [];
  }

  /** How well those answer that have a name with it, the likeliest first. */
  answersTo(typed: string): ReadonlyMap<T, number> {
    const text = inOneWord(typed);
    if (text === "") return new Map();
    const answers = this.answered.get(text) ?? this.ranked((names) => levelOf(names, text, workIn(text)));
    if (this.answered.size >= MOST_ANSWERED) this.answered.clear();
    this.answered.set(text, answers);
    return answers;
  }

  /** All that may be meant, the likeliest first; where no name holds it, those that it is a slip of, if it may be one, or that come nearest. */
  find(typed: string, maySlip = true): T[] {
    const text = inOneWord(typed).slice(0, LONGEST);
    const found = new Set([...this.answersTo(text).keys(), ...this.answersTo(workIn(text)).keys()]);
    this.slips ??= new Slips(this.names);
    const meant = maySlip && this.calledSo(text).length === 0 && this.slips.meantBy(text);
    if (meant) for (const kind of this.answersTo(meant).keys()) found.add(kind);
    return [...(found.size > 0 ? found : this.nearest(text).keys())];
  }

  /** Those with a name that is like it, and how like that is: 教小孩画画 is like 教画画. */
  nearest(typed: string): ReadonlyMap<T, number> {
    this.likeness ??= new Likeness(
      new Map(this.all.map(({ kind, name, others, works }) => [kind, new Set([name, ...others, ...works])])),
    );
    const found = [...this.likeness.to(workIn(inOneWord(typed)))];
    const least = Math.max(ALIKE, 0.6 * (found[0]?.[1] ?? 0));
    return new Map(found.filter(([, likeness]) => likeness >= least));
  }

  private ranked(rank: (names: Names<T>) => number): ReadonlyMap<T, number> {
    const all = this.all.map((names) => [names.kind, rank(names)] as const).filter(([, rank]) => rank > 0);
    return new Map(all.sort(([, a], [, b]) => b - a));
  }
}

/** 洗车工 is no 车工: another word has to stand before it. */
const endsSo = (name: string, text: string) => name.endsWith(text) && name.length > text.length + 1;

function levelOf({ name, others, works }: Names<unknown>, text: string, work: string): number {
  if (works[0] === work) return Level.isNamed;
  if (works.includes(work)) return Level.isCalled;
  if (endsSo(name, text) || endsSo(works[0]!, work)) return Level.ends;
  if (name.startsWith(text) || works[0]!.startsWith(work)) return Level.begins;
  if (name.includes(text)) return Level.among;
  return others.some((other) => other.includes(text)) ? Level.holds : Level.none;
}
