import { Category } from "../../src/shared/codes.ts";
import { Level } from "../../src/shared/kind_search.ts";
import { DAY } from "../clock.ts";
import type { Sent } from "../contract.ts";
import { Input } from "../input.ts";
import type { Caller } from "../kit.ts";
import { type Page, selectPage } from "../paging.ts";
import { AtWork } from "../props/at_work.ts";
import { areasIn } from "../reference/areas.ts";
import { bandOf, educationRank, FRESH_GRADUATE, nameOf } from "../reference/dictionaries.ts";
import { nearTo } from "../reference/near_work.ts";
import { postOf } from "../reference/occupations.ts";
import type { Point } from "../reference/places.ts";
import { answersTo, type Searched } from "../search/answers.ts";
import { alike, type Hits, listed } from "../search/hits.ts";
import { readKey } from "../search/pay.ts";
import type { Word } from "../search/typed.ts";
import type { Values } from "../store/store.ts";
import type { DeepReadonly } from "../store/table.ts";
import { employersIn } from "./employers.ts";
import { AMONG, ofKind, phrase, selectMany } from "./lists.ts";
import { isMarkedFor, type Market, postsOf } from "./market.ts";
import { goodPromises } from "./promise.ts";
import { ANY_PAY, type Sifted } from "./sifted.ts";
import type { Post } from "./world.ts";

/** A company's open posts, to be read only. */
export function openPostsOf(market: Market, companyId: number): DeepReadonly<Post>[] {
  const sql = "SELECT id FROM open_posts WHERE company = :companyId AND until > :now";
  return market.postsIn(sql, { companyId });
}

/** A search names no page: it gets all it can be expected to read through. */
export const SEARCH_SIZE = 200;

/** A map covers the whole world; anything else is no place to measure from. */
export function pointOf(input: Input<"latitude" | "longitude">): Point | null {
  if (!input.has("latitude") || !input.has("longitude")) return null;
  const [lat, lon] = [input.number("latitude"), input.number("longitude")];
  return Math.abs(lat) <= 90 && Math.abs(lon) <= 180 && (lat !== 0 || lon !== 0) ? { lat, lon } : null;
}

export type PostWish = Sent<"/post/publishPost/getListByHome">;
type PostWishes = Input<PostWish>;

/** All filters but the pay, by their names in `LIST`; 0 and an absent value both mean "any". */
function filterIn(input: PostWishes) {
  const code = (key: PostWish) => input.int(key, 0);
  const industries = codesIn(input.raw("industryList"));
  return {
    education: educationRank(code("background")),
    experience: code("startWorkDate"),
    settlement: code("settlementMethod"),
    scale: code("scale"),
    finance: code("financeStage"),
    nature: code("enterpriseNature"),
    industries: industries.length > 0 ? JSON.stringify(industries) : null,
    radius: bandOf(nameOf(Category.distance, code("distance"))).to * 1000,
  };
}

/** Part-time or full-time, as job seekers have a list for each; a search finds both. */
function typeIn(input: Input<"sideline">): Post["type"] | null {
  const isPartTime = String(input.raw("sideline"));
  return isPartTime === "true" ? 1 : isPartTime === "false" ? 0 : null;
}

/** By which visits it is known what somebody has seen of the newest posts of a category. */
export const newestIn = (input: Input<"sideline">) => (typeIn(input) === 1 ? "newestPartTime" : "newest");

/** The app sends null for an industry without a code. */
const codesIn = (value: unknown) =>
  Array.isArray(value) ? value.filter((code): code is number => Number.isSafeInteger(code) && code !== 0) : [];

/** What a job seeker doesn't want to see again: for `NOT_AVOIDED`. */
export function avoidedBy(market: Market, { account }: Caller) {
  const { unsuitable, shielded } = market.marks(account.id);
  const recruiters = Object.entries(unsuitable.recruiters);
  const forAll = recruiters.flatMap(([id, mark]) => (isMarkedFor(mark, 0) ? id : []));
  const forPosts = recruiters.flatMap(([, mark]) => postsOf(mark));
  const numbers = (ids: readonly (string | number)[]) => JSON.stringify(ids.map(Number));
  return {
    posts: numbers([...Object.keys(unsuitable.posts), ...forPosts]),
    recruiters: numbers(forAll),
    companies: numbers(Object.keys(shielded)),
  };
}

/** For lists of posts that a job seeker sees. */
export const NOT_AVOIDED = `
  id NOT IN (SELECT value FROM json_each(:posts)) AND owner NOT IN (SELECT value FROM json_each(:recruiters))
  AND company NOT IN (SELECT value FROM json_each(:companies))`;

/** How much the very kind of work counts, and how much where only its form is another, such as part-time: more than all else together. */
const [OWN, IN_OTHER_FORM] = [2e6, 1e6];
const NEARNESS = `CASE WHEN kind <> :kind THEN 0 WHEN type = coalesce(:type, type) THEN ${OWN} ELSE ${IN_OTHER_FORM} END`;
const WEEK = 7 * DAY;

/**
 * The open posts that a job seeker's list, map or search asks for.
 *
 * The very kind of work comes first, then that in another form, and what answers best. Then, where that is asked for, the nearest, and
 * nothing else moves a post: readers see its distance. Or the newest. In all other lists come what is nearest to that kind (保育员 for
 * 幼儿园教师) and work in the industry that mostly has it: a nursery before a university; and of equals companies take turns.
 *
 * But for the nearest, no company fills a list, unless it is named: of its own three stand where they belong, and each further three
 * another 15 rows behind that; in a list by date only of what it publishes in a week.
 */
const LIST = (within: keyof typeof WITHIN) => `
  WITH answers AS (SELECT CAST(key AS INT) AS post, value AS answer FROM json_each(:answers)),
  employers AS MATERIALIZED (
    SELECT industry FROM openings WHERE trade = :trade AND kind = :kind AND until > :now GROUP BY industry
    HAVING 2 * count(DISTINCT company)
      > (SELECT count(DISTINCT company) FROM openings WHERE trade = :trade AND kind = :kind AND until > :now)
  ),
  shown AS MATERIALIZED (SELECT value post FROM json_each(:shown)),
  named AS MATERIALIZED (SELECT value post FROM json_each(:named)),
  found AS (
    SELECT id, company, created, (:is_newest OR (:takes_turns AND id NOT IN shown)) AND id NOT IN named AS is_held,
      ${NEARNESS} + ${within === "answers" ? "100 * answer" : 0} + CASE WHEN :takes_turns THEN
        CASE :kind WHEN 0 THEN 0 ELSE 8 * (kind IN (SELECT value FROM json_each(:near))) + 5 * (industry IN employers) END
        + CASE WHEN id IN shown THEN 2 ELSE urgent END ELSE 0 END AS rank,
      coalesce(111195 * sqrt((lat - :lat) * (lat - :lat) + (lon - :lon) * (lon - :lon) * :narrow), 9e9) AS metres
    FROM ${WITHIN[within]} AND until > :now
      AND (:type IS NULL OR type = :type OR kind = :kind)
      AND (:education = 0 OR education <= :education)
      AND (:experience = 0 OR CASE experience WHEN ${FRESH_GRADUATE} THEN :experience = experience ELSE experience <= :experience END)
      AND (:settlement = 0 OR settlement = :settlement)
      AND (:promising IS NULL OR id IN (SELECT value FROM json_each(:promising)))
      AND (pay_from IS NULL OR (pay_from < :highest AND pay_to > :lowest))
      AND (:scale = 0 OR scale = :scale) AND (:finance = 0 OR finance = :finance) AND (:nature = 0 OR nature = :nature)
      AND (:industries IS NULL OR industry IN (SELECT value FROM json_each(:industries))
        OR industry_group IN (SELECT value FROM json_each(:industries)))
      AND (:areas IS NULL OR area IN (SELECT value FROM json_each(:areas)))
      AND ${NOT_AVOIDED}
  ),
  near AS MATERIALIZED (SELECT id, company, created, is_held, rank, CASE WHEN :is_nearest THEN metres ELSE 0 END AS metres,
      CASE WHEN :is_nearest THEN -metres WHEN :takes_turns THEN 0 ELSE created END AS merit
    FROM found WHERE :lat IS NULL OR metres <= :radius),
  least AS ( -- where the best of as many companies fill the page, what stands behind them is only counted
    SELECT max(rank) AS rank, merit FROM near GROUP BY company ORDER BY 1 DESC, 2 DESC LIMIT 1 OFFSET :from + :size - 1
  ),
  turns AS ( -- which of its company's it is, and which of those that count together
    SELECT *, CASE WHEN :takes_turns AND is_held THEN row_number() OVER (
        PARTITION BY company, is_held ORDER BY rank DESC, metres, created DESC, id DESC) ELSE 1 END AS turn,
      CASE WHEN is_held THEN row_number() OVER (
        PARTITION BY company, is_held, CASE WHEN :is_newest THEN created / ${WEEK} ELSE 0 END
        ORDER BY rank DESC, metres, created DESC, id DESC) - 1 ELSE 0 END AS nth
    FROM near WHERE ((rank, merit) < (SELECT rank, merit FROM least)) IS NOT TRUE
  ),
  places AS ( -- how many stand before it, without those that come later
    SELECT *, sum(nth < 3) OVER (ORDER BY rank DESC, turn, metres, created DESC, id DESC ROWS UNBOUNDED PRECEDING) AS place
    FROM turns
  )
  SELECT id, company, created, (SELECT count(*) FROM near) AS total, CASE WHEN :named IS NOT NULL THEN 2 * (id NOT IN named)
    WHEN :kind <> 0 THEN (rank < ${OWN}) + (rank < ${IN_OTHER_FORM}) ELSE 0 END AS isOther
  FROM places
  ORDER BY place + CASE WHEN nth < 3 THEN 0 ELSE 0.5 + 15 * (nth / 3) END, metres, created DESC, id DESC
  LIMIT :size OFFSET :from`;

const OF_KIND = "(trade = :trade OR kind IN (SELECT value FROM json_each(:near)))";

const WITHIN = {
  answers: `answers CROSS JOIN open_posts ON id = post WHERE (:kind = 0 OR ${OF_KIND})`,
  kind: `open_posts WHERE trade IN (SELECT :trade UNION SELECT value / 100 FROM json_each(:near)) AND ${OF_KIND}`,
  all: "open_posts WHERE true",
};

interface Row extends Sifted {
  company: number;
  created: number;
  total: number;
}

/** For `sift`, which brings a page of them. */
export function postsFor(market: Market, me: Caller, input: PostWishes) {
  const [category, area] = [input.int("postId", 0), input.int("areaId", 0)];
  const { key, pay, lowest, highest, overruled } = readKey(input);
  const onlyRed = input.raw("red") === true;
  const from = pointOf(input);
  const isNearest = input.raw("nearBy") === true && from !== null;
  const isNewest = !isNearest && input.raw("latest") === true;
  const typed = answersTo(key, searchIn(market));
  const { hits } = typed;
  const values: Values = {
    answers: hits && listed(hits),
    named: typed.named ? JSON.stringify(typed.named) : null,
    ...ofKind(category),
    near: JSON.stringify(nearTo(category)),
    type: typeIn(input),
    now: market.now,
    ...filterIn(input),
    lowest,
    highest,
    promising: onlyRed ? JSON.stringify(goodPromises(market.backend)) : null,
    areas: area === 0 ? null : JSON.stringify(areasIn(area)),
    lat: from?.lat ?? null,
    lon: from?.lon ?? null,
    narrow: Math.cos(((from?.lat ?? 0) * Math.PI) / 180) ** 2,
    is_nearest: Number(isNearest),
    is_newest: Number(isNewest),
    takes_turns: Number(!isNearest && !isNewest),
    shown: JSON.stringify([...new AtWork(market.backend).shown().keys()]),
    ...avoidedBy(market, me),
  };
  const within = hits ? "answers" : category === 0 ? "all" : "kind";
  const look = (within: keyof typeof WITHIN) => (others: Values, page: Page, among?: Float64Array) => {
    const answers = among && { answers: listed(alike(among, 1)) };
    return selectPage<Row>(market.backend.store, LIST(within), { ...values, ...others, ...answers }, page);
  };
  const kind = `${postOf(category)?.name ?? ""}${onlyRed ? "红包岗" : ""}`;
  const select = look(within);
  const selectAny = (others: Values, page: Page) => look("all")({ type: null, ...others }, page);
  return { select, selectAny, wishes: values, anything: filterIn(new Input({})), pay, overruled, kind, typed };
}

const ALL: Page = { pageNum: 1, pageSize: Number.MAX_SAFE_INTEGER };

/** All of them, but for those in another form: a list of that form has them. */
export function findPosts(market: Market, me: Caller, input: PostWishes): Row[] {
  const { select, pay } = postsFor(market, me, input);
  const find = (others: Values) => select(others, ALL).rows.filter(({ isOther }) => isOther !== 1);
  const rows = find({});
  return rows.length > 0 || !pay ? rows : find(ANY_PAY);
}

const OPEN = "JOIN open_posts ON open_posts.id = post WHERE until > :now";

/** Where a job seeker's words are looked for: what has closed is no answer. */
function searchIn({ backend, now }: Market): Searched {
  const { store } = backend;
  const idsOf = (match: string, among?: ArrayLike<number>) => {
    const found = `SELECT rowid AS post FROM opening_words WHERE opening_words MATCH :match ${among ? AMONG : ""}`;
    const sql = `SELECT json_group_array(post) AS rows FROM (SELECT post FROM (${found}) ${OPEN} ORDER BY post)`;
    return selectMany<number>(store, sql, { match, now, among: JSON.stringify(Array.from(among ?? [])) });
  };
  return {
    count: () => store.select<{ n: number }>("SELECT count(*) n FROM open_posts WHERE until > :now", { now })[0]!.n,
    hits({ said, text, kinds }: Word): Hits {
      const rows = store.select<{ post: number; level: number }>(
        `SELECT post, max(level) level FROM (
          SELECT openings.id post, value level FROM json_each(:kinds) CROSS JOIN openings ON kind = CAST(key AS INT) AND trade = CAST(key AS INT) / 100
          UNION ALL SELECT id, :named FROM openings WHERE title = :text
          UNION ALL SELECT rowid, ${Level.ends} FROM opening_words WHERE opening_words MATCH '{title} : ' || :title
          UNION ALL SELECT rowid, ${Level.among} FROM opening_words WHERE opening_words MATCH '{tags} : ' || :tag
          UNION ALL SELECT rowid, ${Level.holds} FROM opening_words WHERE opening_words MATCH '{title tags text} : ' || :phrase
        ) ${OPEN} GROUP BY post ORDER BY post`,
        {
          text,
          now,
          named: said === text ? Level.isNamed : Level.isCalled,
          kinds: JSON.stringify(Object.fromEntries(kinds)),
          phrase: phrase(text),
          tag: phrase(`|${text}|`),
          title: phrase(kinds.size > 0 ? `|${text}|` : text),
        },
      );
      return {
        ids: Float64Array.from(rows, ({ post }) => post),
        levels: Float64Array.from(rows, ({ level }) => level),
      };
    },
    holding: (text, among) => idsOf(`{title tags text} : ${phrase(text)}`, among),
    titled: (words) => (words.includes(" ") ? idsOf(`{title} : ${phrase(`|${words.replaceAll(" ", "|")}|`)}`) : []),
    namesIn(text) {
      const sql =
        "SELECT id FROM open_posts WHERE company IN (SELECT value FROM json_each(:companies)) AND until > :now ORDER BY id";
      const openOf = (ids: readonly number[]) =>
        store.select<{ id: number }>(sql, { companies: JSON.stringify(ids), now });
      const offers = employersIn(store, text).map(({ name, ids }) => ({ name, ids: openOf(ids).map(({ id }) => id) }));
      return offers.filter(({ ids }) => ids.length > 0);
    },
    tellsTerms: true,
    inDetail: (text) => idsOf(`{duty} : ${phrase(text)}`),
  };
}
