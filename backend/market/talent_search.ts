import dayjs from "dayjs";
import { Category } from "../../src/shared/codes.ts";
import { inOneWord, Level } from "../../src/shared/kind_search.ts";
import { DAY } from "../clock.ts";
import type { Sent } from "../contract.ts";
import { Input } from "../input.ts";
import { type Caller, own } from "../kit.ts";
import { type Page, rowsOf, selectPage } from "../paging.ts";
import { AtWork } from "../props/at_work.ts";
import { bandOf, educationRank, FRESH_GRADUATE, LOWEST_EDUCATION, nameOf } from "../reference/dictionaries.ts";
import { industriesIn } from "../reference/industries.ts";
import { nearTo } from "../reference/near_work.ts";
import { postOf } from "../reference/occupations.ts";
import { answersTo, type Searched } from "../search/answers.ts";
import { alike, type Hits, listed, together } from "../search/hits.ts";
import { readKey } from "../search/pay.ts";
import { isElse, isKind, isNamed, isOwn, lettersIn, partsOf, type Word, wordsIn } from "../search/typed.ts";
import type { Store, Values } from "../store/store.ts";
import type { DeepReadonly } from "../store/table.ts";
import { goesBy } from "./company_names.ts";
import { employersIn } from "./employers.ts";
import { AMONG, ofKind, phrase, selectMany } from "./lists.ts";
import { isMarkedFor, type Market } from "./market.ts";
import { ANY_PAY, isSiftedBy, type Sifted, sift } from "./sifted.ts";
import type { Company, Post } from "./world.ts";

/**
 * Whom a recruiter's list or search shows: whoever bears a name that is typed or looks for the very work, of these who has been here
 * lately, then who is here now where that is asked for, then who answers best, then who looks for work nearest to that of the post: for
 * the same, for what is nearest to it (保育员 for 幼儿园教师), in its trade, in its field. Of these come first who have worked in an
 * industry that the post wishes, or else in the company's own, and who mention one of its keywords.
 * Among equals refreshed resumes lead, then the better ones; or those that have changed last, where that is asked for.
 */
const LIST = (within: keyof typeof WITHIN, isFiltered: boolean) => `
  WITH kin AS (${kinIn(within === "nearest" ? `${NEAR} AND value / 10000 = :field` : IN_FIELD)}),
  answers AS (SELECT CAST(key AS INT) AS seeker, value AS level FROM json_each(:answers)),
  refreshed AS MATERIALIZED (SELECT CAST(key AS INT) AS seeker, value AS refreshed_at FROM json_each(:refreshed)),
  fellows AS (SELECT seeker FROM jobs WHERE industry IN (SELECT value FROM json_each(:industries))),
  skilled AS (SELECT rowid AS seeker FROM seeker_words WHERE :keywords <> '' AND seeker_words MATCH :keywords),
  kept_out AS MATERIALIZED (SELECT value AS seeker FROM json_each(:kept_out)),
  asked AS MATERIALIZED (SELECT CAST(key AS INT) AS kind, value AS level FROM json_each(:asked)),
  found AS ${isFiltered ? "" : "NOT"} MATERIALIZED (
    SELECT id, score, renewed, level,
      CASE WHEN id IN (SELECT seeker FROM refreshed) THEN (SELECT refreshed_at FROM refreshed WHERE seeker = id) END AS refreshed_at,
      ${IS_AWAY} AS is_away,
      CASE WHEN :by_presence AND NOT hides_activity
        THEN coalesce(last_seen > :online_since, id % 100 IN (SELECT value FROM json_each(:online))) ELSE 0 END AS is_here,
      level + CASE WHEN :by_time THEN 0
        ELSE ${isOfPost(within) ? "0.7 * (id IN fellows) + 0.4 * (id IN skilled)" : 0} - ${BEHIND} * (status = ${NOT_LOOKING}) END AS rank
    FROM ${WITHIN[within]}
    WHERE NOT is_hidden AND id NOT IN kept_out
      AND (:status IS NULL OR status = :status)
      AND (:education IS NULL OR CASE :education WHEN ${educationRank(LOWEST_EDUCATION)} THEN education <= :education ELSE education >= :education END)
      AND (:experience IS NULL OR CASE :experience WHEN ${FRESH_GRADUATE} THEN started = '' ELSE started > :started_after AND started <= :started_by END)
      AND ((:lowest <= 0 AND :highest = 9e999) OR EXISTS (
        SELECT 1 FROM (
          SELECT pay_from, pay_to FROM wishes WHERE seeker = id AND is_shown
          ORDER BY CASE WHEN kind IN (SELECT kind FROM asked) THEN (SELECT level FROM asked WHERE asked.kind = wishes.kind) END DESC,
            ${NEARNESS} DESC, nth LIMIT 1
        ) WHERE pay_to = 0 OR (pay_from < :highest AND pay_to > :lowest)
      ))
  )
  SELECT id, level, is_away AS isAway, 2 * (${isOfPost(within) ? `level < ${VERY_KIND} AND NOT :by_presence` : UNNAMED}) AS isOther, ${isFiltered ? "(SELECT count(*) FROM found)" : TOTAL[within]} AS total FROM found
  ${isOfPost(within) ? OWN_FIRST : ""}
  ORDER BY isOther, is_away, is_here DESC, rank DESC, CASE WHEN :by_time THEN coalesce(refreshed_at, renewed) ELSE refreshed_at END DESC,
    score DESC, renewed DESC, id DESC
  LIMIT :size OFFSET :from`;

interface Row extends Sifted {
  level: number;
  isAway: 0 | 1;
  total: number;
}

/** Whoever hasn't been here for so long stands behind all others who fit. Nobody learns that of those who hide their activity. */
const AWAY_AFTER = 90 * DAY;
const IS_AWAY = `(NOT hides_activity AND last_seen <= :now - ${AWAY_AFTER}) IS TRUE`;

/** Whoever isn't looking for work stands behind those who answer as well: that takes so much. */
const [NOT_LOOKING, BEHIND] = [3, 0.3];

/** What counts for those who look for the very kind of work that the post offers: more than all else together. */
const VERY_KIND = 5;
/** What counts for those who look for what is nearest to it: more than an industry and a keyword. */
const NEAREST = 3.5;
/** How near a wish comes to the post. */
const NEARNESS = `CASE WHEN kind = :kind THEN ${VERY_KIND} WHEN kind IN (SELECT value FROM json_each(:near)) THEN ${NEAREST}
  WHEN trade = :trade THEN 2 ELSE field = :field END`;

/** Who looks for work in the post's field, and who for that itself or what is nearest to it. */
const IN_FIELD = "wishes WHERE field = :field AND is_shown = 1";
const NEAR = "json_each(:near) CROSS JOIN wishes WHERE trade = value / 100 AND kind = value AND is_shown = 1";

/** How near those come to the post, and all others who look for what is nearest to it. */
const kinIn = (those: string) => `
  SELECT seeker, max(${NEARNESS}) AS level FROM ${those} GROUP BY seeker
  UNION ALL
  SELECT seeker, ${NEAREST} FROM ${NEAR} AND value / 10000 <> :field
    AND NOT EXISTS (SELECT 1 FROM wishes AS others WHERE field = :field AND is_shown = 1 AND others.seeker = wishes.seeker)
  GROUP BY seeker`;

const SOME = "seekers WHERE id > :after AND id <= :upto";

const WITHIN = {
  words: "answers CROSS JOIN seekers ON id = answers.seeker",
  nearest: "kin CROSS JOIN seekers ON id = kin.seeker",
  field: "kin CROSS JOIN seekers ON id = kin.seeker",
  all: `(SELECT *, 0 AS level FROM ${SOME})`,
};
const isOfPost = (within: keyof typeof WITHIN) => within === "nearest" || within === "field";

/** Without a filter it takes no look at each of them. */
const TOTAL = {
  words: "0", // it is known before
  nearest: `(SELECT count(*) FROM (SELECT seeker FROM ${IN_FIELD} UNION SELECT seeker FROM kin) WHERE seeker NOT IN kept_out)`,
  field: "(SELECT count(*) FROM kin WHERE seeker NOT IN kept_out)",
  all: `(SELECT count(*) FROM ${SOME} AND NOT is_hidden AND id NOT IN kept_out)`,
};

/** Who doesn't bear the name that was typed. */
const UNNAMED = ":named IS NOT NULL AND id NOT IN (SELECT value FROM json_each(:named))";

/** Where those who look for the very kind of work fill the page, the others are only counted. */
const OWN_FIRST = `WHERE level = ${VERY_KIND} OR :by_presence OR (SELECT count(*) FROM found WHERE level = ${VERY_KIND}) < :from + :size`;

/** Whom a recruiter's lists and searches leave out, as if they weren't there: who keeps away from the company, or was waved away. */
function whoIsKeptOut(market: Market, { account }: Caller, company: Company, postId: number): ReadonlySet<number> {
  const { talents } = market.marks(account.id).unsuitable;
  const unsuitable = Object.keys(talents).filter((id) => isMarkedFor(own(talents, id), postId));
  const hiding = goesBy(company).flatMap(({ names, towns }) =>
    market.backend.store.select<{ seeker: number }>(
      `SELECT seeker FROM shields
      WHERE (company = :company OR (name IN (SELECT value FROM json_each(:names))
          AND (town = '' OR :towns = '[]' OR town IN (SELECT value FROM json_each(:towns)))))
        AND :company NOT IN (SELECT value FROM json_each(others))`,
      { company: company.id, names: JSON.stringify(names), towns: JSON.stringify(towns) },
    ),
  );
  return new Set([account.id, ...unsuitable.map(Number), ...hiding.map(({ seeker }) => seeker)]);
}

/** A statement chooses among so many people: others are answered in between. */
const PORTION = 5_000;

/** Of those who answer, or of everybody. */
function* portionsOf(hits: Hits | null, portion: number, store: Store): Generator<Values> {
  if (hits) for (let at = 0; at < hits.ids.length; at += portion) yield { answers: listed(hits, at, portion) };
  else
    for (let after = 0, upto = 0; upto < Number.MAX_SAFE_INTEGER; after = upto) {
      const sql = "SELECT id FROM seekers WHERE id > :after ORDER BY id LIMIT 1 OFFSET :others";
      upto = store.select<{ id: number }>(sql, { after, others: portion - 1 })[0]?.id ?? Number.MAX_SAFE_INTEGER;
      yield { after, upto };
    }
}

function withoutAway(hits: Hits, store: Store, { now = null }: Values): Hits {
  const sql = `SELECT json_group_array(id) AS rows FROM (SELECT id FROM seekers WHERE ${IS_AWAY} ORDER BY id)`;
  const away = { ids: selectMany<number>(store, sql, { now }), worth: Number.NEGATIVE_INFINITY };
  return together([{ ...hits, worth: 1 }], { more: [away] });
}

/** A page of them: the best of the best of each portion. */
async function choose(hits: Hits | null, store: Store, isFiltered: boolean, values: Values, page: Page) {
  const { from, size } = rowsOf(page);
  const end = from + size;
  const select = (within: keyof typeof WITHIN, more: Values) =>
    store.select<Row>(LIST(within, isFiltered), { ...values, ...more });
  // Where nobody is left out, a page that is full has no room for whoever answers worse, or is away.
  const isFull = hits && hits.ids.length > PORTION && !isFiltered && !values.by_presence;
  const present = isFull && withoutAway(hits, store, values);
  const least = present ? (present.levels.toSorted().at(-end) ?? 0) - BEHIND : 0;
  const likely = present && present.ids.length >= end && !values.named ? present : hits;
  const some = likely && together([{ ...likely, worth: 1 }], { least });
  let [best, total]: [Row[], number] = [[], 0];
  for (const portion of portionsOf(some, Math.max(PORTION, 10 * end), store)) {
    await store.yieldLock();
    const rows = select(hits ? "words" : "all", { ...portion, from: 0, size: end });
    best = best.concat(rows);
    total += rows[0]?.total ?? 0;
  }
  const answers = listed({ ids: best.map(({ id }) => id), levels: best.map(({ level }) => level) });
  return { rows: select("words", { answers, from, size }), total: hits && !isFiltered ? hits.ids.length : total };
}

type TalentWish = Sent<"/resume/resumeNotes/getListByScore">;

/** All filters but the pay, by their names in `LIST`; null for any. */
const filterIn = (input: Input<TalentWish>) => ({
  status: input.has("jobWantedStatus") ? input.int("jobWantedStatus") : null, // 0 is a choice, too
  education: educationRank(input.int("maxBackground", 0)) || null,
  experience: input.int("startWorkDate", 0) || null,
});

/** A page of them. The category is that of the recruiter's post, 0 for any. */
export async function findTalents(
  market: Market,
  me: Caller,
  company: Company,
  input: Input<TalentWish>,
  category: number,
  asked: ReadonlyMap<number, number>,
  page: Page,
) {
  const { store } = market.backend;
  const postId = input.int("postId", 0);
  const post = market.data.posts.peek(postId);
  const { key, pay, lowest, highest, overruled } = readKey(input);
  const kept_out = JSON.stringify([...whoIsKeptOut(market, me, company, postId)]);
  const typed = answersTo(key, await searchFor(key, store, kept_out));
  const { hits } = typed;
  await store.yieldLock();
  const within = hits ? "words" : category === 0 ? "all" : "field";
  const isByPresence = input.raw("activity") === true;
  const [filter, anything] = [filterIn(input), filterIn(new Input({}))];
  const years = bandOf(nameOf(Category.experience, filter.experience ?? 0));
  const yearsAgo = (years: number) => (years < 100 ? dayjs(market.now).subtract(years, "year").valueOf() : 0);
  const values = {
    now: market.now,
    kept_out,
    named: typed.named ? JSON.stringify(typed.named) : null,
    ...ofKind(category),
    near: JSON.stringify([category, ...nearTo(category)]),
    asked: JSON.stringify(Object.fromEntries(asked)),
    industries: JSON.stringify(within === "field" ? wishedIn(post, company) : []),
    keywords: within === "field" && post ? keywordsOf(post) : "",
    ...filter,
    started_after: yearsAgo(years.to),
    started_by: yearsAgo(years.from),
    lowest,
    highest,
    by_presence: Number(isByPresence),
    ...market.whoIsOnline(),
    by_time: Number(input.raw("latest") === true && !isByPresence),
    refreshed: JSON.stringify(Object.fromEntries(new AtWork(market.backend).refreshed())),
  };
  // A keyword finds talents of every trade: the post then only says who comes first.
  const kin = () => ({ ...hitsBy(store, kinIn(IN_FIELD), values), worth: 1 });
  const ranked = hits && together([{ ...hits, worth: 10 }], { more: [kin()] });
  /** Without a filter the total is known at once. */
  const isSifted = (wishes: Values) => isSiftedBy(wishes, { ...anything, ...ANY_PAY });
  const selectAny = (others: Values, on: Page) => {
    const wishes = { ...values, ...others };
    return choose(null, store, isSifted(wishes), wishes, on);
  };
  const select = async (others: Values, on: Page, among?: Float64Array) => {
    const wishes: Values = { ...values, ...others };
    const isFiltered = isSifted(wishes);
    if (among || within !== "field") return choose(among ? alike(among, 1) : ranked, store, isFiltered, wishes, on);
    if (!isFiltered && !isByPresence) {
      const nearest = selectPage<Row>(store, LIST("nearest", false), wishes, on);
      const last = nearest.rows[rowsOf(on).size - 1];
      if (last && !(last.isOther && last.isAway)) return nearest; // all others come behind them
    }
    return selectPage<Row>(store, LIST("field", isFiltered), wishes, on);
  };
  const kind = postOf(category)?.name ?? "";
  return sift(page, { select, selectAny, wishes: values, anything, pay, overruled, kind, typed });
}

/** The industries from which a post's recruiter would like people, by their codes. */
const wishedIn = (post: DeepReadonly<Post> | undefined, { trade }: Company): number[] =>
  post?.industry ? post.industry.split(",").flatMap((code) => industriesIn(Number(code))) : [trade];

const keywordsOf = ({ tag }: DeepReadonly<Post>): string =>
  tag
    .split(",")
    .filter((one) => /\p{L}/u.test(one))
    .map((one) => phrase(inOneWord(one)))
    .join(" OR ");

/** Those that a statement finds, and how well each answers. */
function hitsBy(store: Store, sql: string, values: Values): Hits {
  const [found] = store.select<{ ids: string; levels: string }>(
    `SELECT json_group_array(seeker) AS ids, json_group_array(level) AS levels FROM (${sql} ORDER BY seeker)
    WHERE seeker NOT IN (SELECT value FROM json_each(:kept_out))`,
    values,
  );
  return { ids: Float64Array.from(JSON.parse(found!.ids)), levels: Float64Array.from(JSON.parse(found!.levels)) };
}

/** Where a recruiter's words are looked for: among all but those who are kept out. */
async function searchFor(key: string, store: Store, kept_out: string): Promise<Searched> {
  const find = (text: string, among?: ArrayLike<number>) =>
    selectMany<number>(
      store,
      `SELECT json_group_array(rowid) AS rows FROM (
        SELECT rowid FROM seeker_words WHERE seeker_words MATCH :match ${among ? AMONG : ""}
          AND rowid NOT IN (SELECT value FROM json_each(:kept_out)) ORDER BY rowid
      )`,
      { match: phrase(text), kept_out, among: JSON.stringify(Array.from(among ?? [])) },
    );
  // What names no kind of work may stand in everybody's resume, as 客户 does in 客户 销售: others are answered between two such words.
  const found = new Map<string, readonly number[]>();
  const words = wordsIn(key);
  const common = words.filter((word) => !isKind(word));
  const areFew = words.some(isKind) && common.every(({ kinds }) => kinds.size === 0);
  for (const { text } of areFew ? [] : common) {
    found.set(text, find(text));
    await store.yieldLock();
  }
  const holding = (text: string, among?: ArrayLike<number>) => found.get(text) ?? find(text, among);
  return {
    count: () => store.select<{ n: number }>("SELECT count(*) AS n FROM seekers")[0]!.n,
    hits(word: Word): Hits {
      const { text, kinds } = word;
      const own = hitsBy(
        store,
        `SELECT seeker, max(level) AS level FROM (
          SELECT seeker, value AS level FROM json_each(:kinds) CROSS JOIN wishes
            ON trade = CAST(key AS INT) / 100 AND kind = CAST(key AS INT) AND is_shown
          UNION ALL SELECT seeker, min(value, ${Level.begins}) FROM json_each(:kinds) CROSS JOIN jobs ON kind = CAST(key AS INT)
        ) GROUP BY seeker`,
        { kinds: JSON.stringify(Object.fromEntries(kinds)), kept_out },
      );
      if (own.ids.length === 0) return alike(holding(text), Level.holds);
      if (isKind(word)) return own;
      const known = new Set(own.ids);
      const others = holding(text).filter((id) => !known.has(id));
      return together([
        { ...own, worth: 1 },
        { ids: others, worth: Level.holds },
      ]);
    },
    holding,
    namesIn(text) {
      const parts = partsOf(text);
      const said = [...new Set([lettersIn(text), ...parts])].filter((one) => !isNamed(one));
      const begun = parts.filter((one) => parts.length === 1 && isOwn(one) && !isElse(one)); // 燕京理工
      const names = [
        ...said.map((name) => ({ name, ids: holding(`||${name}|`) })),
        ...begun.map((name) => ({ name, ids: holding(`||${name}`) })),
        ...employersIn(store, text).map(({ name }) => ({ name, ids: holding(name) })),
      ];
      return names.filter(({ ids }) => ids.length > 0);
    },
  };
}
