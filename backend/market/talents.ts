import dayjs from "dayjs";
import { Hono } from "hono";
import { inOneWord, Level } from "../../src/shared/kind_search.ts";
import type { Account } from "../account/world.ts";
import { chatBetween } from "../chat/chats.ts";
import { stamp, times } from "../clock.ts";
import { type Input, read } from "../input.ts";
import { type Backend, type Caller, caller, ok, own } from "../kit.ts";
import { type Page, pageWith, readPage, rowsOf, selectPage } from "../paging.ts";
import { AtWork } from "../props/at_work.ts";
import { bringReached, isReached } from "../props/reached.ts";
import {
  bandOf,
  Category,
  educationRank,
  FRESH_GRADUATE,
  LOWEST_EDUCATION,
  nameOf,
} from "../reference/dictionaries.ts";
import { industriesIn } from "../reference/industries.ts";
import { nearTo } from "../reference/near_work.ts";
import { answersTo, type Hits, type Searched } from "../search/answers.ts";
import { readKey } from "../search/pay.ts";
import { otherwise, type Word, wordsIn } from "../search/typed.ts";
import type { Values } from "../store/store.ts";
import type { DeepReadonly } from "../store/table.ts";
import { comparedName, townIn } from "./company_names.ts";
import { AMONG, ofKind, phrase, selectMany } from "./lists.ts";
import { isMarkedFor, Market } from "./market.ts";
import { highestEducation, nearestFirst, plansShown } from "./plans.ts";
import { entryOut, workOut } from "./resumes.ts";
import { resumeScore } from "./score.ts";
import type { Company, Post, Resume } from "./world.ts";

export function talentRoutes(backend: Backend): Hono {
  const market = new Market(backend);
  const api = new Hono();

  api.post("/resume/resumeNotes/getListByScore", async (c) => {
    const me = caller(backend, c);
    const company = market.companyOf(me);
    const input = await read(c);
    const postId = input.int("postId", 0);
    const category = postId === 0 ? 0 : market.post(postId).category;
    const page = readPage(input);
    const asked = kindsIn(readKey(input).key);
    const { rows, total, notFound } = findTalents(market, me, company, input, category, asked, page);
    const ids = rows.map(({ id }) => id);
    bringReached(backend, me.account.id, ids);
    for (const table of [backend.world.account.accounts, market.data.resumes]) table.bring(ids);
    const list = ids.map((id) => talentOut(market, me, id, postId, category, asked));
    return ok({ ...pageWith(list, total, page), notFound: notFound ?? null });
  });

  return api;
}

/** Which kinds of work are typed, and how well each answers that. */
function kindsIn(typed: string): ReadonlyMap<number, number> {
  const meant = wordsIn(typed).flatMap((word) => (word.kinds.size > 0 ? word : otherwise(word)));
  const asked = new Map<number, number>();
  for (const { kinds } of meant) for (const [code, level] of kinds) asked.set(code, (asked.get(code) ?? 0) + level);
  return asked;
}

/**
 * Whom a recruiter's list or search shows: whoever is here first where that is asked for, then who answers best, then who looks for
 * work nearest to that of the post: for the same, for what is nearest to it (保育员 for 幼儿园教师), in its trade, in its field. Of these
 * come first who have worked in an industry that the post wishes, or else in the company's own, and who mention one of its keywords.
 * Among equals refreshed resumes lead, then the better ones; or those that have changed last, where that is asked for.
 */
const LIST = (within: keyof typeof WITHIN) => `
  WITH kin AS (
    SELECT seeker, max(${NEARNESS}) AS kin FROM ${within === "nearest" ? `${NEAR} AND value / 10000 = :field` : IN_FIELD} GROUP BY seeker
    UNION ALL
    SELECT seeker, ${NEAREST} FROM ${NEAR} AND value / 10000 <> :field
      AND NOT EXISTS (SELECT 1 FROM wishes AS others WHERE field = :field AND is_shown = 1 AND others.seeker = wishes.seeker)
    GROUP BY seeker
  ),
  answers AS (SELECT CAST(key AS INT) AS seeker, value AS answer FROM json_each(:answers)),
  refreshed AS MATERIALIZED (SELECT CAST(key AS INT) AS seeker, value AS refreshed_at FROM json_each(:refreshed)),
  fellows AS (SELECT seeker FROM jobs WHERE industry IN (SELECT value FROM json_each(:industries))),
  skilled AS (SELECT rowid AS seeker FROM seeker_words WHERE :keywords <> '' AND seeker_words MATCH :keywords),
  kept_out AS MATERIALIZED (SELECT value AS seeker FROM json_each(:kept_out)),
  found AS NOT MATERIALIZED (
    SELECT id, score, renewed, ${KIN[within]} AS kin,
      CASE WHEN id IN (SELECT seeker FROM refreshed) THEN (SELECT refreshed_at FROM refreshed WHERE seeker = id) END AS refreshed_at,
      :by_presence AND NOT hides_activity
        AND coalesce(last_seen > :now - 1800000, (id * 7919 + CAST(:now / 3600000 AS INT) * 104729) % 100 < 30) AS is_here,
      ${within === "words" ? "10 * answer" : 0} + ${KIN[within]} + CASE WHEN :by_time THEN 0
        ELSE ${KIN[within] === "kin" ? "0.7 * (id IN fellows) + 0.4 * (id IN skilled)" : 0} - 0.3 * (status = ${NOT_LOOKING}) END AS rank
    FROM ${WITHIN[within]}
    WHERE NOT is_hidden AND id NOT IN kept_out
      AND (:status IS NULL OR status = :status)
      AND (:education IS NULL OR CASE :education WHEN ${educationRank(LOWEST_EDUCATION)} THEN education <= :education ELSE education >= :education END)
      AND (:experience IS NULL OR CASE :experience WHEN ${FRESH_GRADUATE} THEN started IS NULL ELSE started > :started_after AND started <= :started_by END)
      AND (:by_pay IS NULL OR EXISTS (
        SELECT 1 FROM (
          SELECT pay_from, pay_to FROM wishes WHERE seeker = id AND is_shown
          ORDER BY ${within === "words" ? "(SELECT value FROM json_each(:asked) WHERE CAST(key AS INT) = kind) DESC," : ""} ${NEARNESS} DESC, nth LIMIT 1
        ) WHERE pay_to = 0 OR (pay_from < :highest AND pay_to > :lowest)
      ))
  )
  SELECT id, ${TOTAL[within]} AS total FROM found
  ${KIN[within] === "kin" ? OWN_FIRST : ""}
  ORDER BY is_here DESC, rank DESC, CASE WHEN :by_time THEN coalesce(refreshed_at, renewed) ELSE refreshed_at END DESC,
    score DESC, renewed DESC, id DESC
  LIMIT :size OFFSET :from`;

/** Of those who answer as well they come last. */
const NOT_LOOKING = 3;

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

/** A keyword finds talents of every trade: the post then only says who comes first. */
const WITHIN = {
  words: "answers CROSS JOIN seekers ON id = answers.seeker LEFT JOIN kin ON kin.seeker = id",
  nearest: "kin CROSS JOIN seekers ON id = kin.seeker",
  field: "kin CROSS JOIN seekers ON id = kin.seeker",
  all: "seekers",
};
/** Without a filter it takes no look at each of them. */
const countOf = (all: string) =>
  `CASE WHEN :is_filtered THEN (SELECT count(*) FROM found) ELSE (SELECT count(*) FROM ${all} NOT IN kept_out) END`;
const TOTAL = {
  words: "count(*) OVER ()",
  nearest: countOf(`(SELECT seeker FROM ${IN_FIELD} UNION SELECT seeker FROM kin) WHERE seeker`),
  field: countOf("kin WHERE seeker"),
  all: countOf("seekers WHERE NOT is_hidden AND id"),
};

const KIN = { words: "coalesce(kin, 0)", nearest: "kin", field: "kin", all: "0" };

/** Where those who look for the very kind of work fill the page, the others are only counted. */
const OWN_FIRST = `WHERE kin = ${VERY_KIND} OR :by_presence OR (SELECT count(*) FROM found WHERE kin = ${VERY_KIND}) < :from + :size`;

/** Whom a recruiter's lists and searches leave out, as if they weren't there: who keeps away from the company, or was waved away. */
function whoIsKeptOut(market: Market, { account }: Caller, company: Company, postId: number): ReadonlySet<number> {
  const { talents } = market.views(account.id).unsuitable;
  const unsuitable = Object.keys(talents).filter((id) => isMarkedFor(own(talents, id), postId));
  const hiding = market.backend.store.select<{ seeker: number }>(
    `SELECT seeker FROM shields
    WHERE (company = :company OR (name IN (SELECT value FROM json_each(:names)) AND (town = :town OR town = '' OR :town = '')))
      AND :company NOT IN (SELECT value FROM json_each(others))`,
    {
      company: company.id,
      names: JSON.stringify([company.name, company.abbreviation].map(comparedName).filter(Boolean)),
      town: townIn(company.name) || townIn(company.abbreviation),
    },
  );
  return new Set([account.id, ...unsuitable.map(Number), ...hiding.map(({ seeker }) => seeker)]);
}

/** A page of them. The category is that of the recruiter's post, 0 for any. */
function findTalents(
  market: Market,
  me: Caller,
  company: Company,
  input: Input,
  category: number,
  asked: ReadonlyMap<number, number>,
  page: Page,
) {
  const postId = input.int("postId", 0);
  const post = market.data.posts.peek(postId);
  const { key, pay, lowest, highest } = readKey(input);
  const keptOut = whoIsKeptOut(market, me, company, postId);
  const { hits, notFound } = answersTo(key, searchIn(market, keptOut));
  const within = hits ? "words" : category === 0 ? "all" : "field";
  const isByPresence = input.raw("activity") === true;
  const experience = input.int("startWorkDate", 0);
  const { from, to } = bandOf(nameOf(Category.experience, experience));
  const yearsAgo = (years: number) => (years < 100 ? dayjs(market.now).subtract(years, "year").valueOf() : 0);
  const isByPay = lowest > 0 || highest < Number.POSITIVE_INFINITY;
  // All that leaves somebody out stands here, null for any: without a filter the total is known at once.
  const filters = {
    status: input.has("jobWantedStatus") ? input.int("jobWantedStatus") : null, // 0 is a choice, too
    education: educationRank(input.int("maxBackground", 0)) || null,
    experience: experience || null,
    by_pay: isByPay ? 1 : null,
  };
  const isFiltered = Object.values(filters).some((one) => one !== null);
  const values = {
    answers: hits && JSON.stringify(Object.fromEntries(hits)),
    ...{ now: market.now, kept_out: JSON.stringify([...keptOut]) },
    ...ofKind(category),
    near: JSON.stringify([category, ...nearTo(category)]),
    asked: JSON.stringify(Object.fromEntries(asked)),
    industries: JSON.stringify(within === "field" ? wishedIn(post, company) : []),
    keywords: within === "field" && post ? keywordsOf(post) : "",
    ...{ ...filters, is_filtered: Number(isFiltered) },
    ...{ started_after: yearsAgo(to), started_by: yearsAgo(from), lowest, highest },
    ...{ by_presence: Number(isByPresence), by_time: Number(input.raw("latest") === true && !isByPresence) },
    refreshed: JSON.stringify(Object.fromEntries(new AtWork(market.backend).refreshed())),
  };
  const select = (those: keyof typeof WITHIN = within, more = {}) =>
    selectPage<{ id: number; total: number }>(market.backend.store, LIST(those), { ...values, ...more }, page);
  if (within === "field" && !isFiltered && !isByPresence) {
    const nearest = select("nearest");
    if (nearest.rows.length === rowsOf(page).size) return { ...nearest, notFound }; // all others come behind them
  }
  const found = select();
  return found.total > 0 || !pay ? { ...found, notFound } : { ...select(within, { by_pay: null }), notFound: pay };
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

/** Where a recruiter's words are looked for. */
function searchIn({ backend: { store } }: Market, keptOut: ReadonlySet<number>): Searched {
  const all = <T>(sql: string, values: Values): T[] => selectMany(store, sql, values);
  const holding = (text: string, among?: ReadonlyMap<number, unknown>) =>
    all<number>(
      `SELECT json_group_array(rowid) AS rows FROM seeker_words WHERE seeker_words MATCH :match ${among ? AMONG : ""}`,
      { match: phrase(text), among: JSON.stringify([...(among?.keys() ?? [])]) },
    ).filter((id) => !keptOut.has(id));
  return {
    count: () => store.select<{ n: number }>("SELECT count(*) AS n FROM seekers")[0]!.n,
    hits({ text, kinds }: Word): Hits {
      const rows = all<[seeker: number, level: number]>(
        `SELECT json_group_array(json_array(seeker, level)) AS rows FROM (SELECT seeker, max(level) AS level FROM (
          SELECT seeker, value AS level FROM json_each(:kinds) CROSS JOIN wishes
            ON trade = CAST(key AS INT) / 100 AND kind = CAST(key AS INT) AND is_shown
          UNION ALL SELECT seeker, min(value, ${Level.begins}) FROM json_each(:kinds) CROSS JOIN jobs ON kind = CAST(key AS INT)
        ) GROUP BY seeker)`,
        { kinds: JSON.stringify(Object.fromEntries(kinds)) },
      );
      const hits = new Map(rows.filter(([id]) => !keptOut.has(id)));
      const isKind = [...kinds.values()].some((level) => level >= Level.isCalled);
      if (!isKind || hits.size === 0) for (const id of holding(text)) if (!hits.has(id)) hits.set(id, Level.holds);
      return hits;
    },
    holding: (text, among) => new Set(holding(text, among)),
  };
}

const hidesActivity = ({ jobSeeker }: Account) => jobSeeker?.privacy.hideActivityFromBoss === 1;
const isOnline = (market: Market, account: Account) => market.isOnline(account, hidesActivity(account));

/** `postId` is the recruiter's post for which they were looked for, 0 for any; `asked` are the kinds of work that were typed. */
function talentOut(
  market: Market,
  me: Caller,
  id: number,
  postId: number,
  category: number,
  asked: ReadonlyMap<number, number>,
) {
  const [account, resume] = [market.backend.world.account.accounts.peek(id)!, market.data.resumes.peek(id)!];
  const chat = chatBetween(market.backend, id, me.account.id);
  const { expectations, status } = plansShown(account, resume);
  const wish = nearestFirst(expectations, category).reduce<Resume["expectations"][number] | undefined>(
    (best, one) => (best && (asked.get(best.postId) ?? 0) >= (asked.get(one.postId) ?? 0) ? best : one),
    undefined,
  );
  const education = resume.educations.reduce<Resume["educations"][number] | undefined>(
    (best, one) => (best && best.background >= one.background ? best : one),
    undefined,
  );
  // A spread would take many times as long; see `workOut`.
  return Object.assign(personOut(account, resume), market.presence(account, hidesActivity(account)), {
    jobExpectation: wish ? entryOut(resume, wish) : null,
    workExperienceList: resume.works.map((one) => Object.assign(workOut(resume, one), { createBy: account.id })),
    educationExperience: education
      ? Object.assign(entryOut(resume, education), {
          backgroundValue: nameOf(Category.education, education.background),
        })
      : null,
    jobWantedStatus: status,
    age: account.birthday ? dayjs(market.now).diff(account.birthday, "year") : null,
    jobCityId: wish?.jobCityId ?? null,
    business: wish?.businessName ?? null,
    lowestMoney: wish?.lowestMoney ?? 0,
    maximumMoney: wish?.maximumMoney ?? 0,
    jobType: wish?.jobType ?? 0,
    postId: wish?.postId ?? null,
    postName: wish?.postName ?? null,
    latest: null,
    createTime: stamp(resume.createTime),
    isFirstChat: !isReached(market.backend, me.account.id, account.id),
    greetings: null,
    chatSessionId: chat?.id ?? null,
    positionId: postId || (chat?.positionId ?? null),
  });
}

const personOut = (account: Account, resume: DeepReadonly<Resume>) => ({
  id: resume.id,
  resumeId: resume.id,
  userId: account.id,
  personalStrength: resume.personalStrength,
  nickName: account.nickName,
  sex: account.sex,
  avatar: account.jobSeeker?.avatar ?? null,
  startWorkDate: account.startWorkDate || null,
  maxBackground: highestEducation(resume),
  userName: account.hxUname,
  birthday: account.birthday,
});

/** A talent as the recruiter's list of collected ones shows it: what fits the post comes first in what they look for. */
export function collectedTalentOut(
  market: Market,
  me: Caller,
  account: Account,
  resume: DeepReadonly<Resume>,
  positionId: number | null,
) {
  const chat = chatBetween(market.backend, account.id, me.account.id);
  const category = market.data.posts.peek(positionId ?? 0)?.category ?? 0;
  const expectations = nearestFirst(plansShown(account, resume).expectations, category);
  return {
    ...personOut(account, resume),
    online: isOnline(market, account),
    jobExpectationList: expectations.map((one) => entryOut(resume, one)),
    workExperienceList: resume.works.map((one) => workOut(resume, one)),
    ...times(resume),
    totalScore: String(resumeScore(market.backend.world, account).score),
    isFirstChat: !isReached(market.backend, me.account.id, account.id),
    chatSessionId: chat?.id ?? null,
    positionId,
    jobCityId: expectations[0]?.jobCityId ?? null,
  };
}
