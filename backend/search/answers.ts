import { isTerm, lettersIn, partsIn, type Word, wordsIn } from "./typed.ts";

/** How well something answers one word. */
export const Level = { none: 0, holds: 1, among: 2, names: 3, isCalled: 4 } as const;

const isLatin = (letter: string) => letter >= "a" && letter <= "z";

/** Whether a text has a word. One in Latin letters begins there: "it" is not in "unity", "jav" in "java". */
export function holds(text: string, word: string): boolean {
  let at = text.indexOf(word);
  if (at <= 0 || !isLatin(word.charAt(0))) return at >= 0;
  while (at > 0 && isLatin(text.charAt(at - 1))) at = text.indexOf(word, at + 1);
  return at >= 0;
}

/** Whether a title whose words stand apart names a kind of work, also as part of a longer name: 汽车销售 is one of 销售, 洗车工 no 车工. */
export function names(title: string, { text, called }: Word): boolean {
  if (called.size === 0) return holds(title, text);
  return title
    .split(" ")
    .some((word) => word.startsWith(text) || (word.endsWith(text) && word.length > text.length + 1));
}

/** What is looked through. */
interface Searched<T> {
  /** How many there are in all. */
  size: number;
  /** Those that may be of these kinds of work. */
  ofKinds(codes: readonly number[]): Iterable<T>;
  /** Those with all letters of a text, or simply all. */
  withLetters(text: string): Iterable<T>;
  /** Whether it stands there so. */
  has(one: T, text: string): boolean;
  level(one: T, word: Word): number;
  /** Those whose longer texts hold it. */
  inDetail?: (text: string) => Iterable<T>;
}

interface Found<T> {
  word: Word;
  hits: ReadonlyMap<T, number>;
}

const isWork = ({ called, among }: Word) => called.size + among.size > 0;

/** Where a word is found; if it isn't, its parts. */
function lookFor<T>(searched: Searched<T>, word: Word): Found<T>[] {
  const hits = new Map<T, number>();
  const add = (one: T) => {
    const level = searched.level(one, word);
    if (level > Level.none) hits.set(one, level);
  };
  if (isWork(word)) for (const one of searched.ofKinds([...word.called, ...word.among])) add(one);
  for (const one of searched.withLetters(isTerm(word.text) ? "" : word.text))
    if (searched.has(one, word.text)) add(one);
  return hits.size > 0 ? [{ word, hits }] : partsIn(word).flatMap((part) => lookFor(searched, part));
}

/** A rare word says more than one that most have. */
const weightOf = (count: number, size: number) => (count === 0 ? 0 : Math.log(1 + size / count));

/** Beside that much it hardly matters how well each word is answered. */
const ALL = 10;

/**
 * How well each answers what is typed. Whoever names a kind of work wants that, and whoever names two takes either. Of these, and
 * of all where none is named, those that have all words come first, then those that have at least half of what they say. A word
 * that is found nowhere counts for nothing.
 */
export function answersTo<T>(typed: string, searched: Searched<T>): ReadonlyMap<T, number> {
  const words = wordsIn(typed);
  const whole = lettersIn(typed);
  const works = words.filter(isWork).flatMap((word) => lookFor(searched, word));
  const others = words.filter((word) => !isWork(word));
  const answers = new Map<T, number>();
  for (const { hits } of works) for (const [one, level] of hits) answers.set(one, (answers.get(one) ?? 0) + level);

  // Beside kinds of work the others only tell which come first.
  const within = works.length > 0 ? [...answers.keys()] : null;
  const found = within
    ? others.map((word) => ({ word, hits: new Map(within.flatMap((one) => levelIn(searched, one, word))) }))
    : others.flatMap((word) => lookFor(searched, word));
  if (works.length + found.length === 0)
    return new Map([...(searched.inDetail?.(whole) ?? [])].map((one) => [one, Level.holds]));
  if (works.length + found.length === 1) return (works[0] ?? found[0])!.hits;

  const weighed = found.map(({ hits }) => ({ hits, weight: weightOf(hits.size, within?.length ?? searched.size) }));
  const all = weighed.reduce((sum, { weight }) => sum + weight, 0);
  for (const one of within ?? new Set(found.flatMap(({ hits }) => [...hits.keys()]))) {
    const share = weighed.reduce((sum, { hits, weight }) => sum + (hits.has(one) ? weight : 0), 0) / (all || 1);
    // What stands there as it was typed says more than its words one by one.
    const order = ALL * (share + Number(searched.has(one, whole)));
    if (within || share >= 0.5) answers.set(one, (answers.get(one) ?? 0) + order);
  }
  return answers;
}

function levelIn<T>(searched: Searched<T>, one: T, word: Word): [T, number][] {
  const level = searched.level(one, word);
  return level > Level.none ? [[one, level]] : [];
}
