import { Hono } from "hono";
import { Dignity } from "../../src/shared/codes.ts";
import type { Account } from "../account/world.ts";
import { read } from "../input.ts";
import { type Backend, type Caller, caller, ok, own } from "../kit.ts";
import { postOut } from "../market/serializers.ts";
import { collectedTalentOut } from "../market/talents.ts";
import type { Post } from "../market/world.ts";
import { listPage, pageOf, pageWith, readPage } from "../paging.ts";
import { kinship } from "../reference/occupations.ts";
import type { DeepReadonly } from "../store/table.ts";
import { MOST_SEEN } from "../store/table.ts";
import { bringChats, type Chats } from "./chats.ts";

/** So many are read at once. */
const PORTION = 200;

/** Somebody of the other side who has looked at the caller, or collected them, and for which post. */
export interface Interest {
  who: DeepReadonly<Account>;
  post: DeepReadonly<Post>;
  at: number;
}

interface Trace {
  userId: number;
  postId: number | null;
  at: number;
}

/** Who took an interest in somebody: the newest first, each person once, without those who were waved away. */
export function interests(chats: Chats, me: Caller) {
  const { market } = chats;
  const { posts, resumes, views } = market.data;
  const { store, world } = chats.backend;
  const { accounts } = world.account;
  const { id } = me.account;
  const { unsuitable, shielded } = market.views(id);

  /** The open posts of the recruiters who were read last, by their ids. */
  const openPosts = new Map<number, DeepReadonly<Post>[]>();

  /** A recruiter's open post that comes nearest to what the caller looks for. */
  const nearestPost = (recruiterId: number): DeepReadonly<Post> | undefined => {
    const wishes = resumes.peek(id)?.expectations ?? [];
    const kin = ({ category }: Post) => Math.max(0, ...wishes.map(({ postId }) => kinship(category, postId)));
    const open = (openPosts.get(recruiterId) ?? []).filter(({ id }) => !own(unsuitable.posts, id));
    return open.sort((a, b) => kin(b) - kin(a) || b.createTime - a.createTime)[0];
  };

  const interestOf = ({ userId, postId, at }: Trace): Interest | undefined => {
    const who = accounts.peek(userId);
    const isWavedAway =
      me.dignity === Dignity.jobSeeker
        ? own(unsuitable.recruiters, userId) !== undefined
        : market.isUnsuitable(id, userId, postId ?? 0);
    const isMe = userId === id; // a recruiter who looks for work too
    const isBlocked = chats.with(me, userId)?.sides[me.dignity].isBlocking;
    if (who?.status !== 1 || isMe || isWavedAway || isBlocked) return undefined;
    if (me.dignity === Dignity.jobSeeker) {
      const named = postId === null ? undefined : posts.peek(postId);
      const post = named && market.isOpen(named) ? named : nearestPost(userId);
      return post && !own(shielded, post.companyId) ? { who, post, at } : undefined;
    }
    const [resume, post] = [resumes.peek(userId), posts.peek(postId ?? 0)];
    return resume && post && market.mayKnow(market.companyOf(me), who, resume) ? { who, post, at } : undefined;
  };

  /** Reads at once what is asked of each of them. */
  const bring = (userIds: number[]) => {
    accounts.bring(userIds);
    if (me.dignity === Dignity.jobSeeker) {
      const sql = "SELECT id FROM open_posts WHERE owner IN (SELECT value FROM json_each(:userIds)) AND until > :now";
      for (const userId of userIds) openPosts.set(userId, []);
      for (const post of market.postsIn(sql, { userIds: JSON.stringify(userIds) }))
        openPosts.get(post.belonger)!.push(post);
      return;
    }
    resumes.bring(userIds);
    views.bring(userIds);
    bringChats(world, id, userIds);
  };

  const newestOfEach = async (traces: Trace[]): Promise<Interest[]> => {
    const newestFirst = traces.sort((a, b) => b.at - a.at);
    const found = new Map<number, Interest>();
    for (let from = 0; from < newestFirst.length && found.size < MOST_SEEN; from += PORTION) {
      await store.yieldLock();
      const some = newestFirst.slice(from, from + PORTION);
      bring(some.map(({ userId }) => userId));
      for (const trace of some) {
        const interest = found.has(trace.userId) ? undefined : interestOf(trace);
        if (interest) found.set(trace.userId, interest);
      }
    }
    return [...found.values()].slice(0, MOST_SEEN);
  };

  const ownPosts = () => posts.peekWhere("belonger", id);

  return {
    lookers: async () => {
      const looksAt = (kind: "talent" | "post", of: number, postId: number | null) =>
        market.visitsTo(kind, of).flatMap(({ userId, at, isSecret }) => (isSecret ? [] : { userId, at, postId }));
      if (me.dignity === Dignity.jobSeeker) return newestOfEach(looksAt("talent", id, null));
      const looks: Trace[] = [];
      for (const { id: postId } of ownPosts()) {
        for (const look of looksAt("post", postId, postId)) looks.push(look);
        await store.yieldLock();
      }
      return newestOfEach(looks);
    },
    collectors: () => {
      const collectedBy = (what: "talent" | "post", of: number) => {
        const sql = "SELECT owner FROM marks WHERE what = :what AND id = :of";
        const ids = store.select<{ owner: number }>(sql, { what, of }).map(({ owner }) => owner);
        views.bring(ids);
        return ids.map((userId) => ({ userId, collected: views.peek(userId)!.collected }));
      };
      const marks =
        me.dignity === Dignity.jobSeeker
          ? collectedBy("talent", id).map(({ userId, collected }) => {
              const found = own(collected.talents, id);
              return { userId, at: found?.at, postId: found?.positionId ?? null };
            })
          : ownPosts().flatMap(({ id: postId }) =>
              collectedBy("post", postId).map(({ userId, collected }) => ({
                userId,
                at: own(collected.posts, postId)?.at,
                postId,
              })),
            );
      return newestOfEach(marks.flatMap(({ at, ...others }) => (at === undefined ? [] : { ...others, at })));
    },
  };
}

/** Who looked at the caller and who collected them: posts for a job seeker, talents for a recruiter. */
export function interestRoutes(backend: Backend, chats: Chats): Hono {
  const { market } = chats;
  const api = new Hono();

  for (const [path, which] of [
    ["/alternately/look/getLookList", "lookers"],
    ["/alternately/collect/getCollectedToMeList", "collectors"],
  ] as const) {
    api.get(path, async (c) => {
      const me = caller(backend, c);
      const found = await interests(chats, me)[which]();
      const page = readPage(await read(c));
      if (me.dignity === Dignity.jobSeeker)
        return ok({ publishPostParam: listPage(found, page, ({ post }) => postOut(market, post, me)) });
      const talents = pageOf(found, page).flatMap(({ who, post }) => {
        const resume = market.resume(who.id);
        if (!resume) return []; // who has gone since they were found
        const talent = collectedTalentOut(market, me, who, resume, post.id);
        return { ...talent, positionName: post.title, totalScore: Number(talent.totalScore) };
      });
      return ok({ resumeNotesCO: pageWith(talents, found.length, page) });
    });
  }

  return api;
}
