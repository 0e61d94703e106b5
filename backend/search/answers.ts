import { Level } from "../../src/utils/kind_search.ts";
import { each, type Steps } from "../steps.ts";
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
  all: readonly T[];
  /** Those that may be of these kinds of work. */
  ofKinds(codes: readonly number[]): Iterable<T>;
  /** Whether all who do such work are among those: others only mention it. */
  areAllOfKinds?: boolean;
  /** Those with all letters of a text, and others. */
  withLetters(text: string): Iterable<T>;
  /** Whether it stands somewhere there. */
  has(one: T, text: string): boolean;
  /** Whether it names something that has none of these now. */
  isNameOfOthers?(text: string): boolean;
  level(one: T, word: Word): number;
  /** Those whose longer texts hold it. */
  inDetail?: (text: string) => Iterable<T>;
}

type Hits<T> = Map<T, number>;

/** Where each word is found; if it isn't, where that is which it may mean else. */
function* lookFor<T>(searched: Searched<T>, words: readonly Word[]): Steps<Hits<T>[]> {
  const found: Hits<T>[] = [];
  for (const word of words) {
    const hits = yield* hitsOf(searched, word);
    if (hits.size > 0) found.push(hits);
    else for (const other of otherwise(word)) found.push(yield* hitsOf(searched, other));
  }
  return found.filter(({ size }) => size > 0);
}

function* hitsOf<T>(searched: Searched<T>, word: Word): Steps<Hits<T>> {
  const { text, kinds } = word;
  const hits: Hits<T> = new Map();
  // Who only mentions a kind of work is no answer where somebody does it.
  const isKind = [...kinds.values()].some((level) => level >= Level.isCalled);
  let isDone = false;
  const add = (one: T) => {
    const level = searched.level(one, word);
    if (level > Level.none) hits.set(one, level);
    isDone ||= isKind && level > Level.holds;
  };
  if (kinds.size > 0) yield* each(searched.ofKinds([...kinds.keys()]), add);
  if (!isDone || !searched.areAllOfKinds)
    yield* each(searched.withLetters(text), (one) => searched.has(one, text) && add(one));
  if (isDone) for (const [one, level] of hits) if (level === Level.holds) hits.delete(one);
  return hits;
}

/** A rare word says more than one that most have. */
const weightOf = (hits: ReadonlyMap<unknown, number>, count: number) => Math.log(1 + count / hits.size);

/** How much all other words count beside the kind of work: a waiter without a room comes before an undertaker with one. */
const [KIND, OTHERS] = [4, 10];

/**
 * How well each answers what is typed; null where that says nothing but that somebody looks for work.
 *
 * Whoever types a name means that. Whoever names a kind of work wants it, and whoever names two takes either; where and on which terms
 * then only tells which come first. Without a kind of work those are the answers that have at least half of what is said.
 */
export function* answersTo<T>(typed: string, searched: Searched<T>): Steps<ReadonlyMap<T, number> | null> {
  const words = wordsIn(typed);
  if (words.length === 0) return null;
  const wholes = [lettersIn(typed), inWords(typed)];
  const hasWhole = (one: T) => wholes.some((text) => searched.has(one, text));
  const names = words.filter(({ kinds, isKnown }) => kinds.size === 0 && !isKnown);
  const answers: Hits<T> = new Map();
  if (names.length > 0)
    yield* each(searched.withLetters(wholes[0]!), (one) => hasWhole(one) && answers.set(one, Level.holds));
  if (answers.size > 0 || (names.length > 0 && searched.isNameOfOthers?.(wholes[0]!))) return answers;

  const works = yield* lookFor(
    searched,
    words.filter(({ kinds }) => kinds.size > 0),
  );
  for (const hits of works) for (const [one, level] of hits) answers.set(one, (answers.get(one) ?? 0) + KIND * level);
  if (answers.size === 0) {
    const found = yield* lookFor(searched, names);
    const weights = found.map((hits) => weightOf(hits, searched.all.length));
    const all = weights.reduce((sum, weight) => sum + weight, 0);
    const levels: Hits<T> = new Map();
    for (const [nth, hits] of found.entries())
      yield* each(hits, ([one, level]) => levels.set(one, (levels.get(one) ?? 0) + (weights[nth]! * level) / all));
    yield* each(levels, ([one, level]) => level >= 0.5 && answers.set(one, KIND * level));
  }

  const terms = words.filter(({ kinds, isKnown }) => kinds.size === 0 && (isKnown || works.length > 0));
  const share = (one: T) =>
    terms.reduce((met, { text }) => met + Number(searched.has(one, text)), 0) / (terms.length || 1);
  // What stands there as it was typed says more than its words one by one.
  const isLong = words.length > 1;
  yield* each(answers, ([one, level]) => {
    answers.set(one, level + OTHERS * (share(one) + Number(isLong && hasWhole(one))));
  });
  if (answers.size === 0 && terms.length > 0)
    yield* each(searched.all, (one) => {
      const met = share(one);
      if (met >= 0.5) answers.set(one, OTHERS * met);
    });
  if (answers.size === 0) for (const one of searched.inDetail?.(wholes[0]!) ?? []) answers.set(one, Level.holds);
  return answers;
}
