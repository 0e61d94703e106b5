import { asSeen } from "../../src/shared/as_seen.ts";
import { Level } from "../../src/shared/kind_search.ts";
import { isWord } from "./chinese.ts";
import { alike, type Hits, together, without } from "./hits.ts";
import { isCondition } from "./terms.ts";
import {
  coreOf,
  isKind,
  isNamed,
  isOwnName,
  lettersIn,
  otherwise,
  partsOf,
  unreadIn,
  type Word,
  wordsApart,
  wordsIn,
} from "./typed.ts";

/** A person, a school or a company by the name that stands in what is typed, and who or what answers it. */
export interface Named {
  name: string;
  ids: readonly number[];
}

/** What is looked through: the lists know the rest. */
export interface Searched {
  /** How many there are. */
  count(): number;
  /** Those that a word finds, and how well each answers it. */
  hits(word: Word): Hits;
  /** Those in which a text stands as it is, of all or only of some; in ascending order, too. */
  holding(text: string, among?: ArrayLike<number>): readonly number[];
  /** Those whose title has these words side by side, where they are several. */
  titled?(words: string): readonly number[];
  /** The names that stand in it, the likeliest first, and who bears each. */
  namesIn?(typed: string): Named[];
  /** Whether these say where and on which terms somebody works. */
  tellsTerms?: boolean;
  /** Those whose longer texts hold it. */
  inDetail?(text: string): readonly number[];
}

/** Where each word is found, by the name that things have here or as it was typed; if it isn't, where that is which it may mean else. */
function lookFor(searched: Searched, words: readonly Word[], typed: string): Hits[] {
  const found = words.flatMap((word) => {
    const hits = hitsOf(searched, word);
    if (hits.ids.length > 0) return hits;
    const written = searched.holding(word.said);
    if (written.length > 0) return alike(written, Level.holds);
    return otherwise(word, typed).map((other) => hitsOf(searched, other));
  });
  return found.filter(({ ids }) => ids.length > 0);
}

/** Who only mentions a kind of work is no answer where somebody does it. */
function hitsOf(searched: Searched, word: Word): Hits {
  const hits = searched.hits(word);
  const doing = isKind(word) ? together([{ ...hits, worth: 1 }], { least: Level.among }) : hits;
  return doing.ids.length > 0 ? doing : hits;
}

/** A rare word says more than one that most have. */
const weightOf = ({ ids }: Hits, count: number) => Math.log(1 + count / ids.length);

/** How much all other words count beside the kind of work: a waiter without a room comes before an undertaker with one. */
const [KIND, OTHERS] = [4, 10];

/** More and less than any answer has. */
const [FIRST, LAST] = [1_000, 0.1];

export interface Answers {
  /** Null where what is typed says nothing but that somebody looks for work. */
  hits: Hits | null;
  /** A name, a place or a term that was typed and that none has, where something else was found; "" where nothing typed says what is. */
  notFound?: string;
  /** The kind of work or the name that was typed. */
  meant?: string | undefined;
  /** Who does that or bears it: 客房服务员 for 服务员, but not 殡仪服务员. */
  own?: () => Float64Array;
  /** Who bears the name that was typed: all others stand behind a line. */
  named?: readonly number[];
}

/**
 * How well each answers what is typed: what stands somewhere just as it was typed comes first, and nobody leaves a list because of what
 * somebody else has written.
 *
 * So whoever bears a name that is typed comes first. Where some of them do the work that stands beside it, those do, then all others who
 * do it.
 */
export function answersTo(typed: string, searched: Searched): Answers {
  const answers = nameless(typed, searched);
  const names = searched.namesIn?.(typed) ?? [];
  const [first] = names;
  if (!first) return answers;
  const { name } = first;
  const rest = name === lettersIn(typed) ? "" : asSeen(typed).replace(name, "、");
  const beside = coreOf(rest) === "" ? null : nameless(rest, searched).hits; // 招聘 behind a name is no work there
  const isWork = wordsIn(rest).some(({ kinds }) => kinds.size > 0);
  const doing = new Set(isWork ? beside?.ids : []);
  // A person and a company may have one name.
  const doers = names.map((one) => (one.name === name ? one.ids.filter((id) => doing.has(id)) : []));
  const both = doers.find(({ length }) => length > 0);
  const named = both ?? first.ids;
  const parts = [
    { ids: named, worth: 4 * FIRST },
    ...names.map(({ ids }, nth) => ({ ids, worth: both ? LAST : FIRST / (nth + 1) })),
    answers.hits ? { ...without(answers.hits, named), worth: 1 } : everybody(searched),
  ];
  return {
    hits: together(parts, { more: beside ? [{ ...beside, worth: 1 }] : [] }),
    meant: both ? said(typed) : name,
    own: () => Float64Array.from(named),
    named,
  };
}

/** As the app repeats it; a mark stands in place of pay. */
const said = (typed: string) => typed.replace(/[\s、]+/g, " ").trim();

const everybody = (searched: Searched) => ({ ids: searched.holding("|"), worth: 0 });

/** As if nobody's name were known. */
function nameless(typed: string, searched: Searched): Answers {
  const letters = lettersIn(typed);
  if (letters === "") return { hits: null };
  const words = wordsIn(typed, (part) => searched.holding(part).length > 0);
  const answers = wordByWord(typed, words, searched);
  // A keyword or whatever else stands somewhere just so comes first; but behind a kind of work that is called so, which 会计学 and 调机 aren't.
  const isOne = words[0]?.text === letters;
  const worth = isOne && answers.meant ? OTHERS : FIRST;
  const asTyped = { ids: searched.holding(`|${letters}|`), worth: isNamed(letters) ? LAST : worth };
  const titled = { ids: searched.titled?.(wordsApart(typed)) ?? [], worth: FIRST };
  const isOnePart = wordsApart(typed).includes(" ") && partsOf(typed).length === 1; // 荣锦孵化园 stands in addresses, though 孵化 is work
  const within = { ids: isOnePart ? searched.holding(letters) : [], worth: FIRST / 2 };
  if (asTyped.ids.length + titled.ids.length + within.ids.length === 0) return answers;
  const doing = { ids: (isOne && asTyped.ids.length > 0 && answers.own?.()) || [], worth: asTyped.worth };
  const others = answers.hits ? { ...answers.hits, worth: 1 } : everybody(searched);
  const hits = together([asTyped, titled, within, doing, others]);
  return { ...answers, hits, notFound: answers.hits ? undefined : "" };
}

function wordByWord(typed: string, words: readonly Word[], searched: Searched): Answers {
  if (words.length === 0) return { hits: null, notFound: unreadIn(typed) };
  const others = words.filter(({ kinds, isKnown }) => kinds.size === 0 && !isKnown);
  const names = others.filter(({ isName }) => isName);
  const works = lookFor(
    searched,
    words.filter(({ kinds }) => kinds.size > 0),
    typed,
  );
  let answers = together(works.map((hits) => ({ ...hits, worth: KIND })));
  if (answers.ids.length === 0) {
    const [found, count] = [lookFor(searched, others, typed), searched.count()];
    const weights = found.map((hits) => weightOf(hits, count));
    const all = weights.reduce((sum, weight) => sum + weight, 0);
    const parts = found.map((hits, nth) => ({ ...hits, worth: (KIND * weights[nth]!) / all }));
    const told = together(parts);
    const texts = new Set(words.flatMap(({ said, text, isKnown }) => (isKnown ? [] : [said, text])));
    const inDetail = together([...texts].map((text) => ({ ids: searched.inDetail?.(text) ?? [], worth: LAST })));
    answers = together([told, without(inDetail, told.ids)].map((hits) => ({ ...hits, worth: 1 })));
  }

  const terms = words.filter(({ kinds, isKnown }) => kinds.size === 0 && (isKnown || works.length > 0));
  const among = works.length > 0 ? answers.ids : undefined;
  const meeting = terms.map(({ text }) => ({ ids: searched.holding(text, among), worth: OTHERS / terms.length }));
  if (among) answers = together([{ ...answers, worth: 1 }], { more: meeting });
  else {
    // Of those that only meet the terms, who says so in a title or a keyword comes first.
    const more = terms.map((word) => ({ ...searched.hits(word), worth: LAST }));
    const onTerms = together(meeting, { more, least: OTHERS / 2 });
    answers = together([answers, onTerms].map((hits, nth) => ({ ...hits, worth: nth === 0 ? OTHERS : 1 })));
  }
  // A word alone is looked for; in a wish it is set aside.
  const isWish = words[0]!.said !== lettersIn(typed);
  const isAside = (word: Word) => others.includes(word) && (!word.isName || (isWord(word.said) && !isOwnName(word)));
  if (coreOf(typed) === "" || (isWish && words.every(isAside))) {
    if (answers.ids.length === 0) return { hits: null, notFound: names[0]?.said ?? "" };
    answers = together([{ ...answers, worth: 1 }, everybody(searched)]);
  }
  // Where none is on the terms that somebody asks for, others may do.
  const term = words.find(({ text }) => isCondition(text));
  if (answers.ids.length === 0 && term && words.every((word) => word === term || !(word.isName || word.isKnown)))
    return { hits: null, notFound: term.said };
  const isMet = (word: Word) => (meeting[terms.indexOf(word)] ?? hitsOf(searched, word)).ids.length > 0;
  const unknown = words.find((word) => (word.isKnown ? searched.tellsTerms : isOwnName(word)) && !isMet(word));
  const kind = words.find(isKind);
  const isElsewhere = unknown && hitsOf(searched, unknown).ids.length > 0;
  const notFound = isElsewhere ? said(typed) : unknown?.said;
  const parts = works.map((hits) => ({ ...hits, worth: 1 }));
  return {
    hits: answers,
    notFound: answers.ids.length > 0 ? notFound : undefined,
    meant: kind?.said,
    own: () => together(parts, { least: Level.begins }).ids,
  };
}
