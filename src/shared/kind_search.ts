import { asSeen } from "./as_seen.ts";
import { Likeness } from "./likeness.ts";
import { soundOf } from "./sound_of.ts";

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

/** As many say them: 厨司 is 厨师, and 宾 sounds like 冰. */
export const soundsOf = (text: string) =>
  [...text]
    .map(soundOf)
    .join("")
    .replace(/(?<=[zcs])h|(?<=[aei]n)g(?![aeiou])/g, "");

/** As they are said where l is n, and f is h: 来茶 is 奶茶, and 付士 护士. */
const broadlyOf = (text: string) =>
  soundsOf(text)
    .replace(/l/g, "n")
    .replace(/fu?/g, "hu")
    .replace(/hue(?=[in])/g, "hu");

/** Of those that sound the same, the ones with most of the letters, and of these a kind's very name: 搜银 is 收银, and not 收音. */
function closest<T extends Kind>(heard: readonly Heard<T>[], text: string): Heard<T>[] {
  const likeness = ({ name, kind }: Heard<T>) =>
    [...name].filter((letter) => text.includes(letter)).length + (kind.name?.includes(name) ? 0.5 : 0);
  const most = Math.max(...heard.map(likeness));
  return heard.filter((one) => likeness(one) === most);
}

/** Whether a text is the name without one of its inner letters, or with two that have changed places: 服员, 计会. */
function isSlipOf(name: string, text: string): boolean {
  const more = name.length - text.length;
  if (more !== 0 && more !== 1) return false;
  let at = 0;
  while (at < text.length && name[at] === text[at]) at++;
  if (more === 1) return at > 0 && at < text.length && name.slice(at + 1) === text.slice(at);
  return at < text.length && name === text.slice(0, at) + text[at + 1] + text[at] + text.slice(at + 2);
}

/** How well something answers a word. What somebody is stands last: 会计助理 comes after 成本会计. */
export const Level = { none: 0, holds: 1, among: 2, begins: 3, ends: 4, isCalled: 5, isNamed: 6 } as const;

interface Names<T> {
  kind: T;
  name: string;
  others: readonly string[];
  works: readonly string[];
}

/** A name, or a part of one, and whose it is. */
interface Heard<T> {
  name: string;
  kind: T;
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
  /** All names by how they sound, and what they begin and end with by how that is said broadly; once somebody needs it. */
  private readonly sounds = new Map<string, Heard<T>[]>();
  private readonly broadly = new Map<string, Heard<T>[]>();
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

  /** Those that are called something of the same sound, as it comes out of a keyboard in a hurry: 保结 is 保洁. */
  soundingLike(typed: string): readonly T[] {
    this.listen();
    const text = inOneWord(typed);
    const heard = this.sounds.get(soundsOf(text)) ?? this.sounds.get(soundsOf(workIn(text))) ?? [];
    return [...new Set(closest(heard, text).map(({ kind }) => kind))];
  }

  /** The names and parts of names that sound nearly so and have one of the letters: 叫练 is 教练, and 来茶 奶茶. */
  soundingNearly(typed: string): readonly string[] {
    this.listen();
    const text = inOneWord(typed);
    const isLike = ({ name }: Heard<T>) => /^[a-z]+$/.test(text) || [...name].some((letter) => text.includes(letter));
    const heard = this.broadly.get(broadlyOf(text)) ?? [];
    return [...new Set(closest(heard.filter(isLike), text).map(({ name }) => name))];
  }

  /** Those whose name was typed with a letter too few or in the wrong place, unless a name begins so: 剪头 may go on to 剪头发. */
  misspelt(typed: string): readonly T[] {
    const text = inOneWord(typed);
    const having = (is: (name: string) => boolean) =>
      this.all.flatMap(({ kind, name, others }) => (is(name) || others.some(is) ? kind : []));
    const found = text.length > 1 ? having((name) => isSlipOf(name, text)) : [];
    return found.length > 0 && having((name) => name.startsWith(text)).length > 0 ? [] : found;
  }

  private listen(): void {
    if (this.sounds.size > 0) return;
    const add = (to: Map<string, Heard<T>[]>, sound: string, heard: Heard<T>) => {
      const known = to.get(sound);
      if (known) known.push(heard);
      else to.set(sound, [heard]);
    };
    for (const { kind, name, others, works } of this.all) {
      for (const one of new Set([name, ...others, ...works].filter(({ length }) => length > 1))) {
        add(this.sounds, soundsOf(one), { name: one, kind });
        add(this.broadly, broadlyOf(one), { name: one, kind });
      }
      for (const one of new Set([name, asSeen(kind.name ?? "")]))
        for (let size = 2; size < one.length; size++)
          for (const part of [one.slice(0, size), one.slice(-size)])
            add(this.broadly, broadlyOf(part), { name: part, kind });
    }
  }

  /** All that may be meant, the likeliest first; where no name holds it, those that it is a slip of, if it may be one, or that come nearest. */
  find(typed: string, maySlip = true): T[] {
    const text = inOneWord(typed).slice(0, LONGEST);
    const found = new Set([...this.answersTo(text).keys(), ...this.answersTo(workIn(text)).keys()]);
    if (maySlip) {
      if (this.calledSo(text).length === 0) for (const kind of this.misspelt(text)) found.add(kind);
      if (found.size === 0) for (const kind of this.soundingLike(text)) found.add(kind);
      if (found.size === 0)
        for (const name of this.soundingNearly(text)) for (const kind of this.answersTo(name).keys()) found.add(kind);
    }
    return [...(found.size > 0 ? found : this.nearest(text).keys())];
  }

  /** Those with a name that is like it, and how like that is: 教小孩画画 is like 教画画. */
  nearest(typed: string): ReadonlyMap<T, number> {
    this.likeness ??= new Likeness(
      new Map(this.all.map(({ kind, name, others, works }) => [kind, new Set([name, ...others, ...works])])),
    );
    const found = [...this.likeness.to(workIn(inOneWord(typed)))];
    return new Map(found.filter(([, likeness]) => likeness >= ALIKE));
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
