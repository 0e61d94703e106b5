/*
 * Serves the routes of a single chat: opening it, saying a message, paging through its history,
 * answering a request, marking it as read, and telling its status and contact details. Each
 * handler first resolves the caller and then works through `chats`, which does the finding and
 * changing of records; the handlers keep no state between requests. A new message passes the check
 * of its body, the rate limit and the claiming of its file, in that order, before `chats.say`
 * takes it. `messageOut` gives the messages of the history their flat form.
 */
import { legible } from "../../src/shared/as_seen.ts";
import { Dignity } from "../../src/shared/codes.ts";
import { greetingOf } from "../account/greetings.ts";
import { AccountStatus } from "../account/world.ts";
import { DAY } from "../clock.ts";
import { Api } from "../contract.ts";
import { type Input, lengthOf, read } from "../input.ts";
import { type Backend, type Caller, caller, ok, refuse } from "../kit.ts";
import { NO_SUCH_SEEKER } from "../market/hiding.ts";
import { readPage } from "../paging.ts";
import { beginsAnew, isReached } from "../props/reached.ts";
import { countedAs } from "../rate_limits.ts";
import { claimFile, pictureSize } from "../storage/addresses.ts";
import { type Chats, mustBeKnown, otherSide, shownName, whyOver } from "./chats.ts";
import { contactFor } from "./contacts.ts";
import { kindOf, messageKinds } from "./message_kinds.ts";
import { placesOf } from "./message_search.ts";
import type { Chat, Message, Said } from "./world.ts";

/** The record of one kind of message goes back so far; the chat itself to its start. */
const RECORD_DAYS = 30;
/**
 * Holds for two things measured differently: a text by `lengthOf`, the extras of a custom event by
 * the length of their JSON, braces and quotes included.
 */
const LONGEST = 5000;
/** In seconds. */
const LONGEST_VOICE = 3600;
/** Besides its characters. */
const MESSAGE_COSTS = 600;

/** An open chat: what is said in it, who the two are, and how far they have come. */
export function talkingRoutes(backend: Backend, chats: Chats): Api {
  const { market } = chats;
  const api = new Api();

  api.get("/message/messageChatSession/isFirstChat", async (c) => {
    const me = caller(backend, c);
    const { account, dignity } = me;
    // The caller's own side is known; only the other one is asked for.
    const other = (await read(c)).int(dignity === Dignity.jobSeeker ? "recruiterId" : "jobSeekerId");
    const partner = market.account(other);
    const chat = chats.with(me, other);
    // Only a recruiter without a chat goes through this check. It stands before the look at the
    // partner's status, so whatever it refuses never gets that far.
    if (!chat && dignity === Dignity.recruiter) mustBeKnown(market, me, other);
    // With somebody who was closed out nobody begins to talk.
    if (!partner?.status || (partner.status === AccountStatus.banned && !chat)) return refuse("对方账号不存在");
    const choice = (dignity === Dignity.jobSeeker ? account.jobSeeker : account.recruiter)?.greeting;
    const greeting = greetingOf(dignity, choice);
    // One that was deleted begins anew once another card has paid for it.
    const isAnew =
      dignity === Dignity.recruiter && chat && beginsAnew(backend, chat) && isReached(backend, account.id, other);
    return ok({
      greetings: choice?.useGreetings === 1 ? (greeting?.template ?? null) : null,
      chatSessionId: chat?.id ?? null,
      isFirstChat: !chat || isAnew,
      whyOver: whyOver(partner, otherSide(dignity)),
      positionId: chat?.positionId ?? null,
    });
  });

  api.post("/message/messageChatDetail", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    // `to` is a list, yet exactly one name is accepted: an empty list and a second name are
    // refused alike.
    const [name, ...others] = input.texts("to");
    if (!name || others.length > 0) refuse("请选择一位沟通对象");
    const postId = input.part("ext").int("publishPostId", 0);
    const said = { ...readBody(input.text("type"), input.part("body")), postId };
    // Charged once the body has passed its check and before a file is claimed. The text "hi" costs
    // 612: its body `{"msg":"hi"}` has 12 characters, and 600 are added.
    backend.limits.messages.take(countedAs(me.account), JSON.stringify(said.body).length + MESSAGE_COSTS);
    const kind = said.type === "img" ? "image" : said.type === "audio" && "audio";
    // The address that the phone sent is replaced by the one that `claimFile` returns, and only
    // that one goes into the message.
    if (kind) said.body.url = claimFile(backend, me, String(said.body.url), kind);
    // Measured at the claimed address, so this has to follow the line above. Where no size is
    // found, 0 by 0 is stored instead of nothing.
    if (kind === "image") said.body.size = pictureSize(backend, String(said.body.url)) ?? { width: 0, height: 0 };
    const to = chats.named(name) ?? refuse(me.dignity === Dignity.recruiter ? NO_SUCH_SEEKER : "对方账号不存在");
    const { id, chat, body } = chats.say(me, to, said);
    // Taken from the body that `say` returns, not from the request. A message without extras
    // answers with null and false.
    const { offerRecordId = null, isAgreed = false } = (body.customExts ?? {}) as {
      offerRecordId?: number;
      isAgreed?: boolean;
    };
    return ok({ msgId: id, hxMsgId: id, chatSessionId: chat.id, offerRecordId, isAgreed });
  });

  // Puts the fields of all types side by side; those that a type lacks become null, so a text has
  // `text` but no `url`, `duration` or `width`. `ext` and `customExts` leave as JSON strings, not
  // as objects.
  const messageOut = (chat: Chat, message: Message) => {
    const { id, by, time, type, body, ext } = message;
    const { msg, url, length, filename, size, customEvent, customExts } = body as Record<string, unknown> & {
      size?: { width: number; height: number };
      length?: number;
    };
    // `partner` takes the role of one side and gives the account of the other. The sender is
    // therefore the partner of the side that did not speak.
    const [from, to] = [chats.partner(chat, otherSide(by)), chats.partner(chat, by)];
    return {
      msgId: id,
      msgType: type,
      msgTimestamp: time,
      fromId: from.hxUname,
      fromUserId: String(from.id),
      targetIds: to.hxUname,
      targetUserIds: String(to.id),
      isAckRead: chats.isRead(chat, message) ? 1 : 0,
      positionId: chat.positionId,
      ext: JSON.stringify(ext),
      text: msg ?? null,
      url: url ?? null,
      displayName: filename ?? null,
      duration: length ?? null,
      width: size?.width ?? null,
      height: size?.height ?? null,
      customEvent: customEvent ?? null,
      customExts: customExts ? JSON.stringify(customExts) : null,
    };
  };

  // The newest page is the first, the oldest message the first inside it.
  api.post("/message/messageChatDetail/history", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    const chat = chats.chat(me, input.int("chatSessionId"));
    const { pageNum, pageSize, overlap = 0 } = readPage(input);
    const { deleted } = chat.sides[me.dignity];
    const kind = input.text("msgType", "", 20);
    const places = kind ? await placesOf(chats, kind, chat, deleted, chats.market.now - RECORD_DAYS * DAY) : null;
    // Deletion takes messages from the start of the chat, so one number per side is enough: with
    // 50 messages and 5 deleted, 45 are left to page through.
    const total = places ? places.length : chat.count - deleted;
    // With a total of 45 and 20 to a page, page 1 ends at 45 and covers places 25 to 44, page 2
    // covers 5 to 24, and page 3 ends at 5 and covers 0 to 4.
    const end = total - (pageNum - 1) * pageSize;
    const records: Message[] = [];
    // `overlap` lengthens the page by that many newer messages, cut off at the total. Without it,
    // a page past the oldest message has an `end` of 0 or less and comes out empty.
    for (let nth = Math.max(0, end - pageSize); nth < Math.min(total, end + overlap); nth++) {
      // Without a type, `nth` counts from the first message that is left, and adding `deleted`
      // turns it into the place in the whole chat.
      const message = chats.message(chat, places ? (places[nth] ?? -1) : deleted + nth);
      if (message) records.push(message);
    }
    return ok({
      pages: Math.ceil(total / pageSize),
      size: pageSize,
      total,
      hasDeleted: deleted > 0,
      records: records.map((message) => messageOut(chat, message)),
    });
  });

  // The answer to a request closes it; a card that is answered in plain words is closed by this.
  api.put("/message/messageChatDetail/updateCustomMsgStatus/:id/:status", (c) => {
    const me = caller(backend, c);
    const { message, chat } = chats.find(me, c.req.param("id"));
    const status = Number(c.req.param("status"));
    // Anything that isn't a number has become NaN by now and is refused here, too.
    if (status !== 1 && status !== 2) refuse("操作不正确");
    if (message.by === me.dignity) refuse("不能答复自己的请求", 403);
    const { customMsgStatus } = (message.body.customExts ?? {}) as { customMsgStatus?: number };
    // The same answer sent twice succeeds and changes nothing. A different second answer goes on
    // to the refusal below, because the status is no longer 0.
    if (customMsgStatus === status) return ok();
    const { asks } = kindOf(message.body.customEvent);
    // Closes only what is still at 0 and whose kind asks for something without an `agree` of its
    // own.
    if (customMsgStatus !== 0 || !asks || asks.agree) refuse("该请求已处理");
    chats.close(chat, message, status);
    return ok();
  });

  api.put("/message/messageChatDetail/:own/:peer", (c) => {
    const me = caller(backend, c);
    nameOnly(me, c.req.param("own"));
    const chat = chats.withNamed(me, c.req.param("peer"));
    // With no chat there is nothing to mark, and the answer is a success all the same.
    if (chat) chats.read(chat, me.dignity);
    return ok();
  });

  api.get("/message/messageChatSession/getChatSessionStatus", async (c) => {
    const me = caller(backend, c);
    const chat = chats.chat(me, (await read(c)).int("chatSessionId"));
    const isOver = whyOver(chats.partner(chat, me.dignity), otherSide(me.dignity));
    // The parts from `backend.chatStatus` are merged last, in their order, so a field of the same
    // name replaces the one given here.
    return ok(
      Object.assign(
        {
          whyOver: isOver,
          whyUnanswered: isOver ? null : chats.whyUnanswered(chat, me.dignity),
          ...chats.companyNames(chat),
        },
        ...backend.chatStatus.map((part) => part(chat, me)),
      ),
    );
  });

  // How to reach the other side is told once they have exchanged it.
  api.get("/message/getUserInfo/:userId", (c) => {
    const me = caller(backend, c);
    const chat = chats.with(me, Number(c.req.param("userId"))) ?? refuse("会话不存在");
    const other = chats.partner(chat, me.dignity);
    return ok({
      dignity: otherSide(me.dignity),
      name: shownName(other, otherSide(me.dignity)),
      ...contactFor(backend, chat, me.dignity),
    });
  });

  api.get("/message/messageChatSession/privacyStatus/:id", (c) => {
    const me = caller(backend, c);
    const id = Number(c.req.param("id"));
    // For 0 no chat is looked up, and all three times are null.
    const events = id === 0 ? {} : chats.chat(me, id).events;
    // A résumé can be agreed on through either event, and the later one counts. Missing times are
    // dropped first, as `Math.max` would make NaN of them.
    const sent = [events.request_resume_agree, events.send_resume_agree].filter((at) => at !== undefined);
    return ok({
      exchangePhoneTimestamp: events.exchange_phone_agree ?? null,
      exchangeWechatTimestamp: events.exchange_wechat_agree ?? null,
      sendResumeTimestamp: sent.length > 0 ? Math.max(...sent) : null,
    });
  });

  return api;
}

export function nameOnly({ account }: Caller, name: string): void {
  if (name !== account.hxUname) refuse("无权操作他人的数据", 403);
}

/**
 * Keeps only the fields that belong to the type and drops the rest of what the phone sent. The
 * `url` is still the phone's own here; the route claims it afterwards.
 */
function readBody(type: string, body: Input): Said {
  // A function, so that a text or a custom event is never asked for an address.
  const url = () => body.text("url");
  const filename = () => body.text("filename", "");
  if (type === "txt") {
    // As it was typed: by its text the app finds it again.
    const { msg } = body.values;
    if (typeof msg !== "string" || legible(msg) === "") refuse("请输入新消息");
    return lengthOf(msg) > LONGEST ? refuse("消息内容过长") : { type, body: { msg } };
  }
  if (type === "img") return { type, body: { filename: filename(), url: url() } };
  if (type === "audio") {
    // Kept between 0 and an hour instead of being refused: -5 becomes 0, and 4000 becomes 3600.
    const length = Math.min(Math.max(0, body.int("length")), LONGEST_VOICE);
    return { type, body: { filename: filename(), length, url: url() } };
  }
  const customEvent = body.text("customEvent");
  // `Object.hasOwn` rather than `in`, which would also let names through that objects inherit,
  // such as "constructor".
  if (type !== "custom" || !Object.hasOwn(messageKinds, customEvent)) refuse("消息类型不正确");
  const customExts = body.part("customExts").values;
  if (JSON.stringify(customExts).length > LONGEST) refuse("消息内容过长");
  return { type, body: { customEvent, customExts } };
}
