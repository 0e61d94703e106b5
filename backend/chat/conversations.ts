import { Hono } from "hono";
import { type Backend, type Caller, caller, ok, own, ownOnly, read, readPage, refuse } from "../kit.ts";
import { nameOfPost } from "../market/posts.ts";
import { plansShown } from "../market/resumes.ts";
import { collectedTalentOut } from "../market/talents.ts";
import { listPage, recordsPage } from "../paging.ts";
import type { Chats, Message } from "./chats.ts";
import { signposts } from "./signposts.ts";
import { inWords, markOf } from "./words.ts";
import type { Chat } from "./world.ts";

type Sieve = (chat: Chat, me: Caller) => boolean;

const isTalking: Sieve = ({ sides }) => sides[1].hasSpoken && sides[2].hasSpoken;

/** What the lists can be sifted by, in the words of the app. */
const TYPES: Record<string, Sieve> = {
  all: () => true,
  owner: ({ begunBy }, { dignity }) => begunBy === dignity,
  target: ({ begunBy }, { dignity }) => begunBy !== dignity,
  talking: isTalking,
  unread: ({ sides }, { dignity }) => sides[dignity].unread > 0,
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

const DAY = 86_400_000;
const CHAT_TIMES = [7, 30, 90];
const MOST_SEARCHES = 20;

export interface Conversation {
  chat: Chat;
  /** What stands in its row: the newest, or the one that was searched for. */
  message: Message;
}

/** The lists of conversations. */
export function conversationRoutes(backend: Backend, chats: Chats): Hono {
  const { market } = chats;
  const { searches } = chats.data;
  const api = new Hono();

  /** The caller's chats, the latest first; without those that they deleted, until something new is said there. */
  const conversationsOf = (me: Caller): Conversation[] =>
    chats
      .of(me)
      .flatMap((chat) => {
        const message = chat.sides[me.dignity].deleted < chat.count ? chats.newest(chat) : undefined;
        return message ? [{ chat, message }] : [];
      })
      .sort((a, b) => b.message.time - a.message.time);

  /** The same, without people who were waved away, or only those. */
  const listed = (me: Caller, isAside = false): Conversation[] => {
    const { unsuitable } = market.views(me.account.id);
    const [marks, partner] =
      me.dignity === 1
        ? ([unsuitable.recruiters, "recruiterId"] as const)
        : ([unsuitable.talents, "jobSeekerId"] as const);
    return conversationsOf(me).filter(({ chat }) => Boolean(own(marks, chat[partner])) === isAside);
  };

  const unreadIn = (me: Caller, found: Conversation[]) =>
    found.reduce((sum, { chat }) => sum + chat.sides[me.dignity].unread, 0);

  /** 0 delivered, 1 read, 7 a greeting that waits for an answer; or what the message is about. */
  const statusOf = (me: Caller, { chat, message }: Conversation): number | null => {
    const mark = markOf(message);
    if (mark !== null) return mark;
    if (message.by === me.dignity) return chats.isRead(chat, message) ? 1 : 0;
    return chat.sides[me.dignity].hasSpoken ? null : 7;
  };

  const partnerOf = (me: Caller, chat: Chat) => {
    const other = chats.partner(chat, me.dignity);
    const { recruiter, jobSeeker } = other;
    const isTalent = me.dignity === 2;
    return {
      other,
      targetName: (isTalent ? other.nickName : recruiter?.outName) ?? "",
      targetAvatar: (isTalent ? jobSeeker : recruiter)?.avatar ?? "",
      targetCompany: isTalent ? "" : (own(market.data.companies, recruiter?.corporationId ?? "")?.abbreviation ?? ""),
      targetJob: isTalent ? "" : (recruiter?.outPost ?? ""),
      resumeId: (isTalent ? jobSeeker : me.account.jobSeeker)?.resumeId ?? null,
    };
  };

  const postNameOf = ({ positionId }: Chat) => {
    const post = own(market.data.posts, positionId ?? 0);
    return post ? nameOfPost(post) : "";
  };

  const rowOut = (me: Caller, conversation: Conversation) => {
    const { chat, message } = conversation;
    const { other, ...target } = partnerOf(me, chat);
    const side = chat.sides[me.dignity];
    return {
      chatType: "singleChat",
      id: chat.id,
      ...target,
      targetUserId: other.id,
      targetUsername: other.hxUname,
      targetPostName: postNameOf(chat),
      positionId: chat.positionId,
      msgId: message.id,
      msgType: message.type,
      msgText: inWords(message, me.dignity),
      msgCustomEvent: message.body.customEvent ?? null,
      msgTimestamp: message.time,
      msgFromUserId: (message.by === me.dignity ? me.account : other).id,
      msgIsAckRead: chats.isRead(chat, message) ? 1 : 0,
      msgRecallStatus: 0,
      msgStatus: statusOf(me, conversation),
      tagType: chat.broughtBy,
      talkStatus: isTalking(chat, me) ? 1 : 0,
      topStatus: side.isPinned ? 1 : 0,
      unReadNum: side.unread,
      collected: own(market.views(me.account.id).collected.talents, other.id) ? 1 : 0,
    };
  };

  // The pinned ones stand apart; the special rows stand among the others, by their time.
  api.post("/message/messageChatSession", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    const [type, mark] = [input.text("msgType", "all"), input.text("talentMark", "all")];
    const postId = input.int("postId", 0);
    const isType = own(TYPES, type) ?? refuse("筛选条件不正确");
    const hasMark = own(MARKS, mark) ?? refuse("筛选条件不正确");
    const isAside = type === "notInterested";
    const found = listed(me, isAside).filter(
      ({ chat }) => isType(chat, me) && hasMark(chat, me) && (postId === 0 || chat.positionId === postId),
    );
    const isPinned = ({ chat }: Conversation) => !isAside && chat.sides[me.dignity].isPinned;
    const rows: { at: number; out: () => object }[] = found
      .filter((one) => !isPinned(one))
      .map((one) => ({ at: one.message.time, out: () => rowOut(me, one) }));
    if (type === "all" && mark === "all" && postId === 0) {
      const aside = listed(me, true).map(({ chat, message }) => ({
        name: partnerOf(me, chat).targetName,
        at: message.time,
      }));
      rows.push(...signposts(chats, me, aside).map((row) => ({ at: row.msgTimestamp, out: () => row })));
      rows.sort((a, b) => b.at - a.at);
    }
    return ok({
      sessionList: recordsPage(rows, readPage(input), ({ out }) => out()),
      topSessionList: found.filter(isPinned).map((one) => rowOut(me, one)),
    });
  });

  api.get("/message/messageChatSession/unreadCount", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    if (input.has("userId")) ownOnly(me, input.text("userId"));
    return ok(unreadIn(me, listed(me)));
  });

  api.get("/message/messageChatSession/getCommunicateTabLabelApp", (c) => {
    const me = caller(backend, c);
    const found = listed(me);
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
        unReadNum: String(
          unreadIn(
            me,
            found.filter(({ chat }) => sieves[value]?.(chat, me)),
          ),
        ),
        [key]: value,
      })),
    }));
    return ok({ data: groups });
  });

  api.get("/message/messageSearchHistroy/:userId", (c) => {
    const me = caller(backend, c);
    ownOnly(me, c.req.param("userId"));
    return ok(searches[me.account.id] ?? []);
  });

  api.delete("/message/messageSearchHistroy/:userId", (c) => {
    const me = caller(backend, c);
    ownOnly(me, c.req.param("userId"));
    delete searches[me.account.id];
    return ok();
  });

  api.get("/message/messageChatDetail/search/:userId", async (c) => {
    const me = caller(backend, c);
    ownOnly(me, c.req.param("userId"));
    const input = await read(c);
    const page = readPage(input);
    const words = input.text("searchContent", "", 100);
    const all = words === "" ? [] : conversationsOf(me);
    if (words !== "" && page.pageNum === 1) {
      const known = searches[me.account.id] ?? [];
      searches[me.account.id] = [words, ...known.filter((one) => one !== words)].slice(0, MOST_SEARCHES);
      backend.changed();
    }
    const wanted = words.toLowerCase();
    const contactInfos = all.flatMap(({ chat }) => {
      const { other, ...target } = partnerOf(me, chat);
      if (!target.targetName.toLowerCase().includes(wanted)) return [];
      return {
        ...target,
        targetUserId: other.id,
        targetHxId: other.hxUname,
        chatSessionId: chat.id,
        positionId: chat.positionId,
        positionName: postNameOf(chat),
      };
    });
    const found = all.flatMap(({ chat }) => {
      const message = newestWith(chats, chat, chat.sides[me.dignity].deleted, wanted);
      return message ? [{ chat, message }] : [];
    });
    return ok({
      contactInfos,
      chatDetails: recordsPage(found, page, (one) => ({
        ...rowOut(me, one),
        msgText: around(String(one.message.body.msg), wanted),
      })),
    });
  });

  api.post("/message/messageChatSession/talentList", async (c) => {
    const me = caller(backend, c);
    const company = market.companyOf(me);
    const input = await read(c);
    if (input.has("recruiterId")) ownOnly(me, input.text("recruiterId"));
    const name = input.text("talentName", "", 50).toLowerCase();
    const status = input.has("jobWantedStatus") ? input.int("jobWantedStatus") : null;
    const days = input.has("chatTime") ? (CHAT_TIMES[input.int("chatTime")] ?? refuse("筛选条件不正确")) : null;
    const positionId = input.int("positionId", 0);
    const talents = conversationsOf(me).flatMap(({ chat, message }) => {
      const account = chats.partner(chat, 2);
      const resume = market.resume(account.id);
      if (!resume || !market.mayRead(company, account, resume)) return [];
      const isWanted =
        (account.nickName ?? "").toLowerCase().includes(name) &&
        (status === null || plansShown(account, resume).status === status) &&
        (days === null || market.now - message.time <= days * DAY) &&
        (positionId === 0 || chat.positionId === positionId);
      return isWanted ? [{ account, resume, chat }] : [];
    });
    const { list, total, pageNum, pageSize, pages } = listPage(talents, readPage(input), ({ account, resume, chat }) =>
      collectedTalentOut(market, me, account, resume, chat.positionId),
    );
    return ok({ records: list, total, pageNum, pageSize, pages });
  });

  return api;
}

function newestWith(chats: Chats, chat: Chat, from: number, words: string): Message | null {
  for (let nth = chat.count - 1; nth >= from; nth--) {
    const message = chats.message(chat, nth);
    if (message?.type === "txt" && String(message.body.msg).toLowerCase().includes(words)) return message;
  }
  return null;
}

/** So many letters stand before the words that were found, in a row that shows only its start. */
const LEAD = 8;

function around(text: string, words: string): string {
  const start = text.toLowerCase().indexOf(words) - LEAD;
  return start > 1 ? `…${text.slice(start)}` : text;
}
