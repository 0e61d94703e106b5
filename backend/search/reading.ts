import { Slips } from "../../src/shared/slips.ts";
import { isWord } from "./chinese.ts";

/** More letters than any name has that is looked for here. */
const LONGEST = 12;
const ALWAYS = Number.POSITIVE_INFINITY;

/** A rare character and an emoji have a length of two. */
const isLetter = (word: string) => word.length === 1 || /^.$/u.test(word);

/**
 * Cuts what is typed into words, so that these cost least: a name that is known here costs less than a word of ordinary Chinese, this less
 * than a slip of such a name, and a letter that says nothing most. So 招聘会计 is 招聘 and 会计, and 招会记 is 招 and a slip.
 */
export class Reader {
  private readonly slips: Slips;
  private readonly names: ReadonlySet<string>;
  /** What they begin with: 大模型 of 大模型工程师. */
  private readonly parts: ReadonlySet<string>;

  /** What is looked for, and what is only said around it. */
  constructor(looked: readonly string[], around: readonly string[]) {
    const parts = looked.flatMap((name) => Array.from(name, (_, at) => name.slice(0, at)));
    this.parts = new Set([...looked.map((name) => name.slice(0, 2)), ...parts.filter(({ length }) => length > 2)]);
    this.slips = new Slips([...looked, ...parts.filter(isWord)]);
    this.names = new Set([...looked, ...around]);
  }

  private costOf(word: string, isOne: boolean, others?: ReadonlySet<string>): number {
    const { length } = word;
    if (this.names.has(word)) return length === 1 ? 1.1 : 1;
    if (others?.has(word)) return 1.4;
    if (length > 1 && (isWord(word) || this.parts.has(word))) return 0.35 + 0.6 * length;
    const meant = this.slips.meantBy(word);
    if (meant) return 2.1 + 0.1 * meant.length;
    return isOne ? 1.5 : ALWAYS;
  }

  /** The words of a text without marks; `others` are names that count only here. */
  wordsOf(text: string, others?: ReadonlySet<string>): string[] {
    const letters = text.match(/[a-z+#.]+|[\d.]+|./gu) ?? [];
    const best: { cost: number; words: string[] }[] = [{ cost: 0, words: [] }];
    for (let end = 1; end <= letters.length; end++)
      for (let from = Math.max(0, end - LONGEST); from < end; from++) {
        const word = letters.slice(from, end).join("");
        const cost = best[from]!.cost + this.costOf(word, end - from === 1, others);
        if (cost < (best[end]?.cost ?? ALWAYS)) best[end] = { cost, words: [...best[from]!.words, word] };
      }
    const isOpen = (word: string) => !this.names.has(word) && !others?.has(word) && !this.isSlip(word);
    const words: string[] = [];
    for (const word of best.at(-1)!.words) {
      const last = words.at(-1);
      // What nobody knows is one name: 海底捞, 星巴克, 人民路; but not 打篮球.
      const isRest = last && (isLetter(word) || (isLetter(last) && !this.parts.has(word)));
      if (isRest && isOpen(last) && isOpen(word)) words.push(words.pop() + word);
      else words.push(word);
    }
    return words;
  }

  has = (word: string) => this.names.has(word);
  private isSlip = (word: string) =>
    word.length > 1 && !isWord(word) && !this.parts.has(word) && this.slips.meantBy(word) !== undefined;

  /** By its own name where that is a slip. */
  nameOf = (word: string) => (this.names.has(word) || !this.isSlip(word) ? word : this.slips.meantBy(word)!);

  /** What else a word may be meant to be. */
  meantBy = (word: string) => this.slips.meantBy(word);
}
