import type { Dignity } from "../../src/shared/codes.ts";
import type { Account } from "../account/world.ts";
import { DAY } from "../clock.ts";
import { Api } from "../contract.ts";
import { read } from "../input.ts";
import { type Backend, type Caller, caller, ok, own, ownOnly, refuse } from "../kit.ts";
import { knownTo } from "../market/hiding.ts";
import { statusShown } from "../market/plans.ts";
import { collectedTalentOut } from "../market/talents.ts";
import { listPage, readPage, recordsPage } from "../paging.ts";
import { namedBy } from "../search/typed.ts";
import type { Chats } from "./chats.ts";
import { type Conversation, isTalking, Listing } from "./listing.ts";
import { signposts } from "./signposts.ts";
import type { Chat } from "./world.ts";

type Sieve = (chat: Chat, dignity: Dignity) => boolean;

/** What the lists can be sifted by, in the words of the app. */
const TYPES: Record<string, Sieve> = {
  all: () => true,
  owner: ({ begunBy }, dignity) => begunBy === dignity,
  target: ({ begunBy }, dignity) => begunBy !== dignity,
  talking: isTalking,
  unread: ({ sides }, dignity) => sides[dignity].unread > 0,
  notInterested: () => true,
};
const MARKS: Record<string, Sieve> = {
  all: () => true,
  resume: ({ resumes }) => resumes.length > 0,
  interview: ({ events }) => events.interview_initiator !== undefined,
  phone: ({ events }) => events.exchange_phone_agree !== undefined,
  wechat: ({ events }) => events.exchange_wechat_agree !== undefined,
};

/** The recruiter's filter: each choice by the value that it is sent as. */
const LABELS = [
  {
    title: "消息类型",
    key: "msgType",
    sieves: TYPES,
    choices: { all: "全部", owner: "我发起的", target: "牛人发起", talking: "沟通中", unread: "未读消息" },
  },
  {
    title: "人才标记",
    key: "talentMark",
    sieves: MARKS,
    choices: { all: "全部", resume: "发过简历", interview: "约过面试", phone: "交换过电话", wechat: "交换过微信" },
  },
] as const;

const CHAT_TIMES = [7, 30, 90];

/** A recruiter's chats with talents whom they may read, the latest first. */
export function talksOf(chats: Chats, me: Caller): Chat[] {
  const { market } = chats;
  const talks = new Listing(chats, me).all().map(({ chat }) => chat);
  const userIds = talks.map(({ jobSeekerId }) => jobSeekerId);
  const known = knownTo(market, market.readerOf(me), userIds);
  return talks.filter(({ jobSeekerId }) => known.has(jobSeekerId));
}

/** The lists of conversations. */
export function conversationRoutes(backend: Backend, chats: Chats): Api {
  const { market } = chats;
  const api = new Api();

  // The pinned ones stand apart; the special rows stand among the others, by their time.
  api.post("/message/messageChatSession", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    const [type, mark] = [input.text("msgType", "all"), input.text("talentMark", "all")];
    const postId = input.int("postId", 0);
    const isType = own(TYPES, type) ?? refuse("筛选条件不正确");
    const hasMark = own(MARKS, mark) ?? refuse("筛选条件不正确");
    const listing = new Listing(chats, me);
    const signs = type === "all" && mark === "all" && postId === 0 ? await signposts(chats, me, listing) : [];
    const isAside = type === "notInterested";
    // What nobody has read is found also where it was set aside: it counts.
    const found = (type === "unread" ? listing.all() : listing.split(isAside))
      .filter(({ chat }) => isType(chat, me.dignity) && hasMark(chat, me.dignity))
      .filter(({ chat }) => postId === 0 || chat.positionId === postId);
    const isPinned = ({ chat }: Conversation) => !isAside && chat.sides[me.dignity].isPinned;
    const chatted = found.filter((one) => !isPinned(one));
    const rows = [
      ...chatted.map((one) => ({ at: one.chat.lastAt, out: () => listing.row(one) })),
      // These have only some of a chat's fields.
      ...signs.map((row) => ({ at: row.msgTimestamp, out: () => row as unknown as ReturnType<typeof listing.row> })),
    ].sort((a, b) => b.at - a.at);
    return ok({
      sessionList: recordsPage(rows, readPage(input), ({ out }) => out()),
      topSessionList: found.filter(isPinned).map((one) => listing.row(one)),
    });
  });

  api.get("/message/messageChatSession/unreadCount", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    if (input.has("userId")) ownOnly(me, input.text("userId"));
    const listing = new Listing(chats, me);
    return ok(listing.unreadIn(listing.all()));
  });

  api.get("/message/messageChatSession/getCommunicateTabLabelApp", (c) => {
    const me = caller(backend, c);
    const listing = new Listing(chats, me);
    const found = listing.all();
    const unreadWith = (sieve?: Sieve) => listing.unreadIn(found.filter(({ chat }) => sieve?.(chat, me.dignity)));
    const groups = LABELS.map(({ title, key, sieves, choices }, category) => ({
      value: title,
      communicateTabLabelResults: Object.entries(choices).map(([value, name], sort) => ({
        id: category * 100 + sort + 1,
        category,
        code: sort,
        name,
        type: category,
        sort,
        deleted: 0,
        unReadNum: String(unreadWith(sieves[value])),
        [key]: value,
      })),
    }));
    return ok({ data: groups });
  });

  api.post("/message/messageChatSession/talentList", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    if (input.has("recruiterId")) ownOnly(me, input.text("recruiterId"));
    const name = input.text("talentName", "", 50);
    const status = input.has("jobWantedStatus") ? input.int("jobWantedStatus") : null;
    const days = input.has("chatTime") ? (CHAT_TIMES[input.int("chatTime")] ?? refuse("筛选条件不正确")) : null;
    const positionId = input.int("positionId", 0);
    const talks = talksOf(chats, me)
      .filter(({ lastAt }) => days === null || market.now - lastAt <= days * DAY)
      .filter((chat) => positionId === 0 || chat.positionId === positionId);
    const isAnybody = name === "" && status === null; // their records aren't read then
    if (!isAnybody) backend.world.account.accounts.bring(talks.map(({ jobSeekerId }) => jobSeekerId));
    const isNamed = namedBy(name);
    const isSought = (account: Account) =>
      isNamed(account.nickName ?? "") && (status === null || statusShown(account) === status);
    const found = talks.filter((chat) => isAnybody || isSought(chats.partner(chat, 2)));
    const { list, total, pageNum, pageSize, pages } = listPage(found, readPage(input), ({ jobSeekerId, positionId }) =>
      collectedTalentOut(market, me, market.account(jobSeekerId)!, market.resume(jobSeekerId)!, positionId),
    );
    return ok({ records: list, total, pageNum, pageSize, pages });
  });

  return api;
}
