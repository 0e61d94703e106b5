import { Level } from "../../src/utils/kind_search.ts";
import { inWords, lettersIn, otherwise, type Word, wordsIn } from "./typed.ts";

const isLatin = (letter: string) => letter >= "a" && letter <= "z";

/** Whether a text has a word. One in Latin letters begins there: "it" is not in "unity", "jav" in "java". */
export function holds(text: string, word: string): boolean {
  let at = text.indexOf(word);
  if (at <= 0 || !isLatin(word.charAt(0))) return at >= 0;
  while (at > 0 && isLatin(text.charAt(at - 1))) at = text.indexOf(word, at + 1);
  return at >= 0;
}

/** What is looked through. */
interface Searched<T> {
  /** How many there are in all. */
  size: number;
  /** Those that may be of these kinds of work. */
  ofKinds(codes: readonly number[]): Iterable<T>;
  /** Those with all letters of a text, and others. */
  withLetters(text: string): Iterable<T>;
  /** Whether it stands somewhere there. */
  has(one: T, text: string): boolean;
  level(one: T, word: Word): number;
  /** Those whose longer texts hold it. */
  inDetail?: (text: string) => Iterable<T>;
}

type Hits<T> = Map<T, number>;

/** Where a word is found; if it isn't, where that is which it may mean else. */
function lookFor<T>(searched: Searched<T>, word: Word, whole: string): Hits<T>[] {
  const hits = hitsOf(searched, word, whole);
  if (hits.size > 0) return [hits];
  const others = otherwise(word).map((other) => hitsOf(searched, other, whole));
  return others.filter(({ size }) => size > 0);
}

function hitsOf<T>(searched: Searched<T>, word: Word, whole: string): Hits<T> {
  const { text, kinds } = word;
  const hits: Hits<T> = new Map();
  const add = (one: T) => {
    const level = searched.level(one, word);
    if (level > Level.none) hits.set(one, level);
  };
  if (kinds.size > 0) for (const one of searched.ofKinds([...kinds.keys()])) add(one);
  for (const one of searched.withLetters(text)) if (searched.has(one, text)) add(one);
  // Who only mentions a kind of work is no answer where somebody does it, but for a company that is called so.
  if ([...kinds.values()].includes(Level.isCalled) && [...hits.values()].some((level) => level > Level.holds))
    for (const [one, level] of hits)
      if (level === Level.holds && (whole === text || !searched.has(one, whole))) hits.delete(one);
  return hits;
}

/** A rare word says more than one that most have. */
const weightOf = (count: number, size: number) => (count === 0 ? 0 : Math.log(1 + size / count));

/** How much all other words count beside the kind of work: a waiter without a room comes before an undertaker with one. */
const [KIND, ALL] = [4, 10];

/**
 * How well each answers what is typed; null where that says nothing but that somebody looks for work. Whoever names a kind of work
 * wants that, and whoever names two takes either. Of these, and of all where none is named, those that have all words come first,
 * then those that have at least half of what they say. A word that is found nowhere counts for nothing.
 */
export function answersTo<T>(typed: string, searched: Searched<T>): ReadonlyMap<T, number> | null {
  const words = wordsIn(typed);
  if (words.length === 0) return null;
  const whole = lettersIn(typed);
  const wholes = [whole, inWords(typed)];
  const isWork = ({ kinds }: Word) => kinds.size > 0;
  const answers: Hits<T> = new Map();
  for (const hits of words.filter(isWork).flatMap((word) => lookFor(searched, word, whole)))
    for (const [one, level] of hits) answers.set(one, (answers.get(one) ?? 0) + level);
  // Who types a whole name means that, whatever kind of work the words in it are.
  const isMore = words.every(({ said }) => said !== whole);
  if (isMore)
    for (const one of searched.withLetters(whole))
      if (searched.has(one, whole)) answers.set(one, Math.max(Level.isCalled, answers.get(one) ?? 0));

  // Beside kinds of work the others only tell which come first.
  const within = answers.size > 0 ? [...answers.keys()] : null;
  const others = words.filter((word) => !isWork(word));
  const levelOf = (word: Word) => (one: T) => [one, searched.level(one, word)] as const;
  const found = within
    ? others.map((word) => new Map(within.map(levelOf(word)).filter(([, level]) => level > Level.none)))
    : others.flatMap((word) => lookFor(searched, word, whole));
  if (!within && found.length === 0)
    return new Map([...(searched.inDetail?.(whole) ?? [])].map((one) => [one, Level.holds]));
  if (!within && found.length === 1) return found[0]!;

  const weighed = found.map((hits) => ({ hits, weight: weightOf(hits.size, within?.length ?? searched.size) }));
  const all = weighed.reduce((sum, { weight }) => sum + weight, 0);
  for (const one of within ?? new Set(found.flatMap((hits) => [...hits.keys()]))) {
    const share = weighed.reduce((sum, { hits, weight }) => sum + (hits.has(one) ? weight : 0), 0) / (all || 1);
    // What stands there as it was typed says more than its words one by one.
    const order = ALL * (share + Number(isMore && wholes.some((text) => searched.has(one, text))));
    if (within || share >= 0.5) answers.set(one, KIND * (answers.get(one) ?? 0) + order);
  }
  return answers;
}
