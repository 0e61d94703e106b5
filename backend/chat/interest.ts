import { Dignity } from "../../src/shared/codes.ts";
import { Api } from "../contract.ts";
import { read } from "../input.ts";
import { type Backend, type Caller, caller, ok, own } from "../kit.ts";
import { knownTo } from "../market/hiding.ts";
import { selectMany } from "../market/lists.ts";
import { isMarkedFor, VISITS } from "../market/market.ts";
import { avoidedBy, NOT_AVOIDED } from "../market/post_search.ts";
import { postOut } from "../market/serializers.ts";
import { collectedTalentOut } from "../market/talents.ts";
import type { Post } from "../market/world.ts";
import { pageOf, pageWith, readPage } from "../paging.ts";
import { kinship } from "../reference/occupations.ts";
import type { Values } from "../store/store.ts";
import type { DeepReadonly } from "../store/table.ts";
import { MOST_SEEN } from "../store/table.ts";
import { type Chats, otherSide, userOf } from "./chats.ts";

/** Somebody of the other side who has looked at the caller, or collected them. */
export interface Interest {
  userId: number;
  at: number;
  /** The recruiter's post that it was about, where one is known. */
  postId: number | null;
}

/** What somebody leaves at a post or a resume, in columns: who, when, and for which of their own posts. */
const TRACES = {
  looks: `SELECT who, what, at, null AS post FROM ${VISITS} WHERE is_secret IS NULL`,
  marks: "SELECT owner AS who, what, at, post FROM marks",
};

/** So many traces of each place are read first: enough for a page. */
const FIRST_PORTION = 50;

/** The traces within some time, at a job seeker's resume or at a recruiter's posts. */
function tracesIn(kind: keyof typeof TRACES, isJobSeeker: boolean) {
  const places = isJobSeeker
    ? "SELECT :resume AS place"
    : "SELECT 'post/' || id AS place FROM openings WHERE owner = :id";
  const oneBefore = `SELECT at FROM (${TRACES[kind]}) WHERE what = place AND at < :until ORDER BY at DESC LIMIT 1 OFFSET :portion`;
  const post = isJobSeeker ? "post" : "substr(what, 6) + 0";
  const found = `FROM (${TRACES[kind]}) WHERE what IN (${places}) AND at >= :from AND at < :until`;
  const inOneText = (sql: string) => `SELECT json_group_array(json_array(who, at, post)) AS rows FROM (${sql})`;
  // Who was waved away for one post may have left others.
  const each = isJobSeeker ? post : `iif(who IN (SELECT value FROM json_each(:waved)), ${post}, null)`;
  return {
    /** Since when there were so many at one of these places; null if there never were. */
    begin: `SELECT max((${oneBefore})) AS at FROM (${places})`,
    people: inOneText(`SELECT DISTINCT who, ${isJobSeeker ? "at" : "null AS at"}, ${each} AS post ${found}`),
    newest: inOneText(
      `SELECT who, max(at) AS at, ${post} AS post ${found} GROUP BY who, ${each} ORDER BY max(at) DESC`,
    ),
  };
}

/** A recruiter's open posts that the caller hasn't waved away. */
const FOR_CALLER = (recruiter: string) =>
  `SELECT id FROM open_posts WHERE owner = ${recruiter} AND until > :now AND ${NOT_AVOIDED}`;
/** Of pairs of a recruiter and the post that it has to be, or null for any. */
const RECRUITING = `SELECT value ->> 0 AS userId FROM json_each(:found)
  WHERE EXISTS (${FOR_CALLER("value ->> 0")} AND id = coalesce(value ->> 1, id))`;

/** Who took an interest in somebody: each person once, without those who were waved away. */
export function interestIn(chats: Chats, me: Caller, kind: keyof typeof TRACES) {
  const { market } = chats;
  const { store } = chats.backend;
  const { id } = me.account;
  const isJobSeeker = me.dignity === Dignity.jobSeeker;

  // A job seeker waves away posts: `fitting` finds who has others.
  const { talents, recruiters } = market.marks(id).unsuitable;
  const waved = isJobSeeker ? {} : talents;
  const isWavedAway = (userId: number, postId: number | null) => isMarkedFor(own(waved, userId), postId ?? 0);

  /** That also ends what their recruiter had left until then, but for a post for which they have chosen the job seeker. */
  const isEnded = ({ userId, at }: Interest) => at <= (own(recruiters, userId)?.at ?? 0);

  const fitting = (found: readonly Interest[]): ReadonlySet<number> => {
    if (!isJobSeeker) {
      const userIds = found.map(({ userId }) => userId);
      return knownTo(market, market.readerOf(me), userIds);
    }
    const asked = found.flatMap((one) => {
      if (!isEnded(one)) return [[one.userId, null]];
      return one.postId === null ? [] : [[one.userId, one.postId]];
    });
    const values = { found: JSON.stringify(asked), now: market.now, ...avoidedBy(market, me) };
    return new Set(store.select<Interest>(RECRUITING, values).map(({ userId }) => userId));
  };

  const blocked = chats.blockedBy(me).map((chat) => userOf(chat, otherSide(me.dignity)));
  const shunned = new Set([id, ...blocked]); // a recruiter may look for work, too
  const asked: Values = isJobSeeker
    ? { resume: `talent/${id}` }
    : { id, waved: JSON.stringify(Object.keys(waved).map(Number)) };

  const { begin, people, newest } = tracesIn(kind, isJobSeeker);

  /** Goes back in time until there are enough people, as there may be very many traces, also of one day. */
  const find = async (sql: string, most: number): Promise<Interest[]> => {
    const found = new Map<number, Interest>();
    let until = Number.MAX_SAFE_INTEGER;
    for (let portion = FIRST_PORTION; until > 0 && found.size < most; portion *= 2) {
      await store.yieldLock();
      const from = store.select<{ at: number | null }>(begin, { ...asked, until, portion })[0]?.at ?? 0;
      const some = selectMany<[userId: number, at: number, postId: number | null]>(store, sql, {
        ...asked,
        from,
        until,
      })
        .filter(([userId, , postId]) => !found.has(userId) && !shunned.has(userId) && !isWavedAway(userId, postId))
        .map(([userId, at, postId]): Interest => ({ userId, at, postId }));
      const fit = some.length > 0 ? fitting(some) : new Set();
      for (const one of some) if (fit.has(one.userId) && !found.has(one.userId)) found.set(one.userId, one);
      until = from;
    }
    return [...found.values()].slice(0, most);
  };

  return {
    count: async () => (await find(people, MOST_SEEN)).length,
    newest: (most: number) => find(newest, Math.min(most, MOST_SEEN)),
  };
}

/** Who looked at the caller and who collected them: posts for a job seeker, talents for a recruiter. */
export function interestRoutes(backend: Backend, chats: Chats): Api {
  const { market } = chats;
  const api = new Api();

  /** Each recruiter's open post that it was about, or which comes nearest to what the caller looks for. */
  const postsFor = (me: Caller, found: readonly Interest[]): DeepReadonly<Post>[] => {
    const avoided = avoidedBy(market, me);
    const wishes = market.resume(me.account.id)?.expectations ?? [];
    const kin = ({ category }: Post) => Math.max(0, ...wishes.map(({ postId }) => kinship(category, postId)));
    return found.flatMap(({ userId, postId }) => {
      const open = market.postsIn(FOR_CALLER(":userId"), { userId, ...avoided });
      const named = open.find(({ id }) => id === postId);
      return named ?? open.sort((a, b) => kin(b) - kin(a) || b.createTime - a.createTime)[0] ?? [];
    });
  };

  for (const [path, kind] of [
    ["/alternately/look/getLookList", "looks"],
    ["/alternately/collect/getCollectedToMeList", "marks"],
  ] as const) {
    api.get(path, async (c) => {
      const me = caller(backend, c);
      const page = readPage(await read(c));
      const { count, newest } = interestIn(chats, me, kind);
      const total = await count();
      const found = pageOf(await newest(page.pageNum * page.pageSize), page); // some may have gone by now
      if (me.dignity === Dignity.jobSeeker) {
        return ok({
          publishPostParam: pageWith(
            postsFor(me, found).map((post) => postOut(market, post, me)),
            total,
            page,
          ),
        });
      }
      const talents = found.flatMap(({ userId, postId }) => {
        const [account, resume, post] = [market.account(userId), market.resume(userId), market.post(postId!)];
        if (!account || !resume) return [];
        const talent = collectedTalentOut(market, me, account, resume, post.id);
        return { ...talent, positionName: post.title, totalScore: Number(talent.totalScore) };
      });
      return ok({ resumeNotesCO: pageWith(talents, total, page) });
    });
  }

  return api;
}
