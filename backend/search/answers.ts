import { asSeen } from "../../src/shared/as_seen.ts";
import { Level } from "../../src/shared/kind_search.ts";
import { isWord } from "./chinese.ts";
import { isCondition } from "./terms.ts";
import { coreOf, inWords, isOwnName, otherwise, type Word, wordsIn } from "./typed.ts";

/** How well each answers, by its id. */
export type Hits = Map<number, number>;

/** A company by the name that stands in what is typed, and what it has. */
export interface Employer {
  name: string;
  ids: readonly number[];
}

/** What is looked through: the lists know the rest. */
export interface Searched {
  /** How many there are. */
  count(): number;
  /** Those that a word finds, and how well each answers it. */
  hits(word: Word): Hits;
  /** Those in which a text stands as it is, of all or only of some. */
  holding(text: string, among?: ReadonlyMap<number, unknown>): ReadonlySet<number>;
  /** Whose name stands in it. */
  employerIn?(letters: string): Employer | undefined;
  /** Whether it names something that has none of these now. */
  isNameOfOthers?(text: string): boolean;
  /** Whether these say where and on which terms somebody works. */
  tellsTerms?: boolean;
  /** Those whose longer texts hold it. */
  inDetail?(text: string): ReadonlySet<number>;
}

/** Where each word is found; if it isn't, where that is which it may mean else. */
function lookFor(searched: Searched, words: readonly Word[]): Hits[] {
  const found = words.flatMap((word) => {
    const hits = hitsOf(searched, word);
    return hits.size > 0 ? hits : otherwise(word).map((other) => hitsOf(searched, other));
  });
  return found.filter(({ size }) => size > 0);
}

/** Who only mentions a kind of work is no answer where somebody does it. */
function hitsOf(searched: Searched, word: Word): Hits {
  const hits = searched.hits(word);
  const isKind = [...word.kinds.values()].some((level) => level >= Level.isCalled);
  if (isKind && [...hits.values()].some((level) => level > Level.holds))
    for (const [id, level] of hits) if (level === Level.holds) hits.delete(id);
  return hits;
}

/** A rare word says more than one that most have. */
const weightOf = (hits: Hits, count: number) => Math.log(1 + count / hits.size);

/** How much all other words count beside the kind of work: a waiter without a room comes before an undertaker with one. */
const [KIND, OTHERS] = [4, 10];

export interface Answers {
  /** Null where what is typed says nothing but that somebody looks for work. */
  hits: Hits | null;
  /** A name, a place or a term that was typed and that none has, where something else was found. */
  notFound?: string;
}

/**
 * How well each answers what is typed.
 *
 * Whoever types a name means that, and whoever names a company beside a kind of work wants it there. Whoever names a kind of work wants
 * it, and whoever names two takes either; where and on which terms then only tells which come first. Without a kind of work those are
 * the answers that have at least half of what is said. What isn't understood is set aside.
 */
export function answersTo(typed: string, searched: Searched): Answers {
  const employer = searched.employerIn?.(asSeen(typed));
  if (employer) return answersOf(employer, typed, searched);
  const words = wordsIn(typed);
  if (words.length === 0) return { hits: null };
  const core = coreOf(typed);
  const others = words.filter(({ kinds, isKnown }) => kinds.size === 0 && !isKnown);
  const isLong = words.length > 1;
  const wholes = new Set(isLong || others.length > 0 ? [core, inWords(typed)] : []);
  const asTyped = new Set([...wholes].flatMap((text) => [...searched.holding(text)]));
  const names = others.filter(({ isName }) => isName);
  if (names.length > 0 && asTyped.size > 0) return { hits: new Map([...asTyped].map((id) => [id, Level.holds])) };
  if (names.length > 0 && searched.isNameOfOthers?.(core)) return { hits: new Map() };

  const answers: Hits = new Map();
  const add = (id: number, value: number) => answers.set(id, (answers.get(id) ?? 0) + value);
  const works = lookFor(
    searched,
    words.filter(({ kinds, isAll }) => kinds.size > 0 && !isAll),
  );
  for (const hits of works) for (const [id, level] of hits) add(id, KIND * level);
  for (const word of words.filter(({ isAll }) => isAll))
    for (const [id, level] of searched.hits(word)) if (answers.has(id)) add(id, level / Level.isNamed);
  if (answers.size === 0) {
    const found = lookFor(searched, others);
    const weights = found.map((hits) => weightOf(hits, searched.count()));
    const all = weights.reduce((sum, weight) => sum + weight, 0);
    for (const [nth, hits] of found.entries())
      for (const [id, level] of hits) add(id, (KIND * weights[nth]! * level) / all);
    for (const [id, level] of answers) if (level < KIND / 2) answers.delete(id);
  }

  const terms = words.filter(({ kinds, isKnown }) => kinds.size === 0 && (isKnown || works.length > 0));
  const meeting = terms.map(({ text }) => searched.holding(text, answers.size > 0 ? answers : undefined));
  const share = (id: number) => meeting.filter((some) => some.has(id)).length / (terms.length || 1);
  // What stands there as it was typed says more than its words one by one.
  for (const [id, level] of answers) answers.set(id, level + OTHERS * (share(id) + Number(isLong && asTyped.has(id))));
  if (answers.size === 0)
    for (const id of new Set(meeting.flatMap((some) => [...some])))
      if (share(id) >= 0.5) answers.set(id, OTHERS * share(id));
  if (answers.size === 0)
    for (const { text } of others) for (const id of searched.inDetail?.(text) ?? []) answers.set(id, Level.holds);
  // A word alone is looked for; in a wish it is set aside.
  const isWish = words[0]!.said !== asSeen(typed);
  const isAside = (word: Word) => others.includes(word) && (!word.isName || (isWord(word.said) && !isOwnName(word)));
  if (answers.size === 0 && isWish && words.every(isAside)) return { hits: null, notFound: names[0]?.said };
  // Where none is on the terms that somebody asks for, others may do.
  const term = searched.tellsTerms && words.find(({ text }) => isCondition(text));
  if (answers.size === 0 && term && words.every((word) => word === term || !(word.isName || word.isKnown)))
    return { hits: null, notFound: term.said };
  const isMet = (word: Word) => (meeting[terms.indexOf(word)] ?? hitsOf(searched, word)).size > 0;
  const unknown = words.find((word) => (word.isKnown ? searched.tellsTerms : isOwnName(word)) && !isMet(word));
  return { hits: answers, notFound: answers.size > 0 ? unknown?.said : undefined };
}

/** What a company has of what is typed beside its name; all that it has where that is nothing. */
function answersOf({ name, ids }: Employer, typed: string, searched: Searched): Answers {
  const rest = asSeen(typed).replace(name, "、");
  if (coreOf(rest) === "") return { hits: new Map(ids.map((id) => [id, 0])) }; // 招聘 behind a name is no work there
  const { hits } = answersTo(rest, { ...searched, employerIn: undefined });
  const work = wordsIn(rest).find(({ kinds }) => kinds.size > 0);
  const meant = work ? ids.filter((id) => hits?.has(id)) : [];
  const shown = meant.length > 0 ? meant : ids;
  return {
    hits: new Map(shown.map((id) => [id, hits?.get(id) ?? 0])),
    notFound: ids.length > 0 && meant.length === 0 ? work?.said : undefined,
  };
}
