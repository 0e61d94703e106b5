import { CollectType, Dignity, InappropriateType } from "../../src/shared/codes.ts";
import { mustBeKnown, talkersAmong } from "../chat/chats.ts";
import { Api } from "../contract.ts";
import { type Input, read } from "../input.ts";
import { type Backend, type Caller, caller, ok, own, ownOnly, refuse } from "../kit.ts";
import { listPage, readPage } from "../paging.ts";
import { countedAs } from "../rate_limits.ts";
import type { DeepReadonly } from "../store/table.ts";
import { isUnseenBy, knownTo, shownTo } from "./hiding.ts";
import { Market, postsOf } from "./market.ts";
import { companyRow, postOut } from "./serializers.ts";
import { collectedTalentOut } from "./talents.ts";
import type { Mark, Marks } from "./world.ts";

const latestFirst = (marks: DeepReadonly<Record<string, Mark>>) =>
  Object.entries(marks).sort(([, a], [, b]) => b.at - a.at);

/** Posts for which one person can be marked as unsuitable. */
const MOST_POSTS = 300;

/** Bookmarks, or other marks, of each kind. */
const MOST_MARKS = 3_000;

/** Drops the oldest marks beyond the limit. */
function keepLast(marks: Record<string, Mark>): void {
  for (const [id] of latestFirst(marks).slice(MOST_MARKS)) delete marks[id];
}

/** The talents whom a recruiter has bookmarked and may still see, and for which post. */
export function collectedTalents(market: Market, me: Caller): { userId: number; positionId: number | null }[] {
  const marks = latestFirst(market.marks(me.account.id).collected.talents);
  const talents = marks.map(([id, { positionId = null }]) => ({ userId: Number(id), positionId }));
  const userIds = talents.map(({ userId }) => userId);
  const known = knownTo(market, market.readerOf(me), userIds);
  return talents.filter(({ userId }) => known.has(userId));
}

interface About {
  positionId: number;
  reason: string | null;
}

/** Bookmarks ("collected"), people and posts marked as unsuitable, and blocked companies ("shielded"). */
export function markRoutes(backend: Backend): Api {
  const market = new Market(backend);
  const api = new Api();

  const status = <K extends string>(input: Input<K>, key: K) => {
    const value = input.int(key);
    return value === 0 || value === 1 ? value === 1 : refuse("操作不正确");
  };

  /** Adds or removes a mark; returns whether that changed anything. */
  const toggle = (marks: Record<string, Mark>, id: number, isOn: boolean, mark: Omit<Mark, "at">): boolean => {
    if (Boolean(own(marks, id)) === isOn) return false;
    if (isOn) marks[id] = { at: market.now, ...mark };
    else delete marks[id];
    return true;
  };

  /** Marks a person as unsuitable for one post, or with 0 for every post, or takes that back. */
  const markUnsuitable = (
    { account }: Caller,
    marks: Record<string, Mark>,
    id: number,
    isOn: boolean,
    about: About,
  ) => {
    const { positionId, reason } = about;
    // Taking it back for one post also ends a mark for every post.
    const others = postsOf(own(marks, id)).filter((one) => one !== positionId && (isOn || one !== 0));
    const positionIds = isOn ? [...others, positionId].slice(-MOST_POSTS) : positionId === 0 ? [] : others;
    // Taken back, it no longer ends what a recruiter had left until then: see `interestIn`.
    if (positionIds.length > 0) marks[id] = { at: isOn ? market.now : 0, reason, positionIds };
    else delete marks[id];
    keepLast(marks);
    market.pushChange(id, [account.id]);
  };

  /** The talent to mark. Taking a mark back tells nothing of them. */
  const talent = (me: Caller, input: Input<"jobUserId">, isOn: boolean) => {
    const id = input.int("jobUserId");
    if (isOn) mustBeKnown(market, me, id);
    else market.companyOf(me);
    return id;
  };

  const jobSeekerOnly = ({ dignity }: Caller) => {
    if (dignity !== Dignity.jobSeeker) refuse("请先切换到求职者身份");
  };

  api.post("/alternately/collect/doCollect", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    const isOn = status(input, "status");
    const type = input.int("type");
    if (isOn) backend.limits.records.take(`bookmarks ${countedAs(me.account)}`); // the other side is told
    const collect = (kind: keyof Marks["collected"], id: number, mark: Omit<Mark, "at"> = {}) => {
      const marks = market.marksToChange(me.account.id).collected[kind];
      if (isOn && !own(marks, id) && Object.keys(marks).length >= MOST_MARKS)
        refuse(`最多收藏${MOST_MARKS}个，请先取消一些收藏`);
      return toggle(marks, id, isOn, mark);
    };
    if (type === CollectType.talent) {
      const id = talent(me, input, isOn);
      const positionId = market.ownPost(me.account.id, input.int("positionId", 0));
      if (collect("talents", id, { positionId })) market.pushChange(id, [me.account.id]); // to the caller's other devices
      backend.im.pushChats(market.account(id)?.hxUname ?? "");
      return ok();
    }
    jobSeekerOnly(me);
    if (type === CollectType.post) {
      const post = market.post(input.int("positionId"));
      const before = own(market.marks(me.account.id).collected.posts, post.id);
      const isSecret = before ? before.isSecret : isUnseenBy(market, me.account.id, market.company(post.companyId));
      if (collect("posts", post.id, { isSecret }) && !isSecret)
        market.data.posts.get(post.id)!.interested += isOn ? 1 : -1;
      market.pushChange(post.belonger, [me.account.id]);
    } else if (type === CollectType.company) {
      const company = market.company(input.int("corporationId"));
      collect("companies", company.id);
      market.pushChange(me.account.id, [me.account.id]);
    } else refuse("收藏类型不正确");
    return ok();
  });

  api.post("/alternately/inappropriate/doInappropriate", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    const isOn = status(input, "status");
    const reason = input.lines("reason", "", 1000) || null;
    const positionId = input.int("positionId", 0);
    const type = input.int("type");
    if (type === InappropriateType.talent) {
      const id = talent(me, input, isOn);
      markUnsuitable(me, market.marksToChange(me.account.id).unsuitable.talents, id, isOn, { positionId, reason });
      return ok();
    }
    jobSeekerOnly(me);
    if (type === InappropriateType.recruiter) {
      const id = input.int("recruiterUserId");
      if (!market.account(id)?.recruiter) refuse("该招聘者不存在");
      markUnsuitable(me, market.marksToChange(me.account.id).unsuitable.recruiters, id, isOn, { positionId, reason });
    } else if (type === InappropriateType.post) {
      const post = market.post(input.int("positionId"));
      const { posts } = market.marksToChange(me.account.id).unsuitable;
      toggle(posts, post.id, isOn, { reason });
      keepLast(posts);
      const { recruiters } = market.marksToChange(me.account.id).unsuitable;
      if (!isOn && postsOf(own(recruiters, post.belonger)).includes(post.id))
        // as the lists of who took an interest note it
        markUnsuitable(me, recruiters, post.belonger, isOn, { positionId: post.id, reason });
      market.pushChange(post.belonger, [me.account.id]);
    } else refuse("操作类型不正确");
    return ok();
  });

  api.get("/alternately/collect/getCollectedPostByUserId", async (c) => {
    const me = caller(backend, c);
    const posts = latestFirst(market.marks(me.account.id).collected.posts);
    return ok(listPage(posts, readPage(await read(c)), ([id]) => postOut(market, market.post(id), me)));
  });

  api.get("/correlation/getCollectedCorporationList", async (c) => {
    const me = caller(backend, c);
    const companies = latestFirst(market.marks(me.account.id).collected.companies).map(([id]) => market.company(id));
    return ok(listPage(companies, readPage(await read(c)), companyRow));
  });

  // Tabs: 0 all, 1 with a chat, 2 without one.
  api.get("/correlation/getCollectedResumeList", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    const tab = input.int("status", 0);
    const all = collectedTalents(market, me);
    const userIds = tab === 0 ? [] : all.map(({ userId }) => userId);
    const talkers = talkersAmong(backend.world, me.account.id, userIds);
    const rows = all.filter(({ userId }) => tab === 0 || (tab === 1) === talkers.has(userId));
    return ok(
      listPage(rows, readPage(input), ({ userId, positionId }) =>
        collectedTalentOut(market, me, market.account(userId)!, market.resume(userId)!, positionId),
      ),
    );
  });

  api.get("/system/shieldCorporation/:userId", async (c) => {
    const me = caller(backend, c);
    ownOnly(me, c.req.param("userId"));
    const name = (await read(c)).text("companyName", "", 100);
    const companies = latestFirst(market.marks(me.account.id).shielded).map(([id]) => market.company(id));
    const named = market.companiesKnownBy(name).map(({ id }) => id);
    const found = companies.filter((company) => name === "" || named.includes(company.id));
    return ok(found.map((company) => ({ corporationId: company.id, corporationName: company.name })));
  });

  api.post("/system/shieldCorporation", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    if (input.has("userId")) ownOnly(me, input.text("userId"));
    jobSeekerOnly(me);
    const isOn = status(input, "shieldStatus");
    const companies = input.texts("corporationIds").map((id) => market.company(id));
    if (companies.length === 0) refuse("请选择公司");
    const wasShownTo = shownTo(market, me.account.id);
    const { shielded } = market.marksToChange(me.account.id);
    for (const company of companies) toggle(shielded, company.id, isOn, {});
    backend.im.pushChats(me.account.hxUname);
    market.pushToRecruiters(me.account.id, wasShownTo);
    return ok();
  });

  return api;
}
