import { Dignity, NoticeType } from "../../src/shared/codes.ts";
import { outNames } from "../../src/shared/out_names.ts";
import { joined, ours, quote, type Sentence, say } from "../../src/shared/sentence.ts";
import { Step } from "../account/steps.ts";
import { type Account, AccountStatus } from "../account/world.ts";
import { DAY, MINUTE } from "../clock.ts";
import { type Backend, type Caller, own, refuse } from "../kit.ts";
import { isShielded, mayKnow, NO_SUCH_SEEKER } from "../market/hiding.ts";
import { Market } from "../market/market.ts";
import { recruits } from "../market/membership.ts";
import type { Company } from "../market/world.ts";
import type { Told } from "../push/phones.ts";
import { countedAs } from "../rate_limits.ts";
import { markOf } from "../secret.ts";
import { DailyCounts } from "../statistics/daily_counts.ts";
import { releaseFile } from "../storage/addresses.ts";
import type { DeepReadonly } from "../store/table.ts";
import { notify } from "../support/notices.ts";
import type { World } from "../world.ts";
import { kindOf } from "./message_kinds.ts";
import { messageInWords } from "./words.ts";
import { type Chat, type Message, newChat, type Request, type Said, type Saying, type Side } from "./world.ts";

export type Speaker = Pick<Caller, "account" | "dignity">;

/** Requests in one chat that can still be answered. */
const MOST_WAITING = 200;

/** Nobody says more to somebody who has never answered. */
const MOST_UNANSWERED = 50;

/** So many messages are read and deleted at once. */
const PORTION = 500;

/** So many messages are told as read at once; the history knows of the others. */
const MOST_TOLD = 1_000;

export const otherSide = (dignity: Dignity): Dignity =>
  dignity === Dignity.jobSeeker ? Dignity.recruiter : Dignity.jobSeeker;

/** What somebody is called in one of their roles. */
export const shownName = ({ nickName, recruiter }: Account, dignity: Dignity): string =>
  (dignity === Dignity.recruiter ? recruiter?.outName : null) ?? nickName ?? "";

/** Without their name, which goes with them: the other one still reads whom not to wait for. */
export function calledBy(gone: DeepReadonly<Account>, dignity: Dignity): Sentence {
  const [, called] = outNames({ nickName: shownName(gone, dignity), sex: gone.sex });
  if (called) return quote(called);
  return dignity === Dignity.jobSeeker ? say`求职者` : say`招聘者`;
}

const pairOf = ({ jobSeekerId, recruiterId }: Pick<Chat, "jobSeekerId" | "recruiterId">) =>
  `${jobSeekerId}/${recruiterId}`;

/** Where a block outlasts the account that it is about. */
export const blockOf = (by: number, phone: string) => `${by}/${markOf(phone, by)}`;

/** The requests that nobody has answered, in words. */
export const waitingIn = ({ waiting }: DeepReadonly<Chat>): Sentence | null =>
  waiting.length > 0
    ? say`未答复的请求（${ours([...new Set(waiting.map(({ event }) => kindOf(event).asks?.what))].join("、"))}）`
    : null;

/** To be read only; `Chats.with` returns one that may be changed. */
export function chatBetween(
  { world }: Backend,
  jobSeekerId: number,
  recruiterId: number,
): DeepReadonly<Chat> | undefined {
  const { chats, pairs } = world.chat;
  return chats.peek(pairs.peek(pairOf({ jobSeekerId, recruiterId })) ?? 0);
}

/** Whether a recruiter may know that somebody looks for work: after a chat, or if they may see them. */
export function isKnownTo(market: Market, recruiterId: number, jobSeekerId: number): boolean {
  if (!market.account(jobSeekerId)?.jobSeeker) return false;
  if (chatBetween(market.backend, jobSeekerId, recruiterId)) return true;
  const company = market.data.companies.peek(market.account(recruiterId)?.recruiter?.corporationId ?? 0);
  return !!company && mayKnow(market, { company, recruiterId }, jobSeekerId);
}

/** Refuses a job seeker's id that a recruiter has sent, unless they may know of them. */
export function mustBeKnown(market: Market, recruiter: Speaker, jobSeekerId: number): void {
  market.companyOf(recruiter);
  if (!isKnownTo(market, recruiter.account.id, jobSeekerId)) refuse(NO_SUCH_SEEKER);
}

/** For lists, which ask for the chat with each of these. */
export const bringChats = ({ chat }: World, recruiterId: number, jobSeekerIds: readonly number[]) =>
  chat.pairs.bring(jobSeekerIds.map((jobSeekerId) => pairOf({ jobSeekerId, recruiterId })));

/** Of these, whoever has a chat with a recruiter. */
export function talkersAmong(world: World, recruiterId: number, jobSeekerIds: readonly number[]): ReadonlySet<number> {
  bringChats(world, recruiterId, jobSeekerIds);
  return new Set(jobSeekerIds.filter((jobSeekerId) => world.chat.pairs.has(pairOf({ jobSeekerId, recruiterId }))));
}

export const begunAt = ({ world }: Backend, chat: Chat): number => world.chat.messages.peek(idOf(chat, 0))?.time ?? 0;

/** The chats, and the rules about who may say and read what. */
export class Chats {
  readonly data: World["chat"];
  readonly market: Market;
  private readonly dailyCounts: DailyCounts;

  constructor(readonly backend: Backend) {
    this.market = new Market(backend);
    this.data = backend.world.chat;
    this.dailyCounts = new DailyCounts(backend.world);
  }

  /**
   * The caller's chats, in the role in which they ask, to be read only: those in which something was said last, and the older ones
   * that they have pinned or where they let nothing through.
   */
  of(me: Speaker): DeepReadonly<Chat>[] {
    const side = me.dignity === Dignity.jobSeeker ? "jobSeekerId" : "recruiterId";
    const latest = this.data.chats.peekLatest(side, me.account.id, "lastAt");
    const known = new Set(latest.map(({ id }) => id));
    return [...latest, ...this.kept(me).filter(({ id }) => !known.has(id))];
  }

  /** Those that they have pinned or where they let nothing through. */
  private kept({ account, dignity }: Speaker): DeepReadonly<Chat>[] {
    const { chats } = this.data;
    const sql = "SELECT chat FROM kept_chats WHERE owner = :owner AND dignity = :dignity";
    const kept = this.backend.store.select<{ chat: number }>(sql, { owner: account.id, dignity });
    chats.bring(kept.map(({ chat }) => chat));
    return kept.flatMap(({ chat }) => chats.peek(chat) ?? []);
  }

  /** The chats in which somebody lets nothing through. */
  blockedBy(me: Speaker): DeepReadonly<Chat>[] {
    return this.kept(me).filter(({ sides }) => sides[me.dignity].isBlocking);
  }

  /** Those of somebody in which one of the two waits for an answer. */
  waitingFor({ account, dignity }: Speaker): DeepReadonly<Chat>[] {
    const { chats } = this.data;
    if (dignity === Dignity.recruiter) return chats.peekWhere("waitsFor", account.id);
    return chats.peekWhere("jobSeekerId", account.id).filter(({ waitsFor }) => waitsFor !== undefined);
  }

  /** Whoever talks with them sees at once that something about them is no longer what it was. */
  pushToPartners({ account: { id }, dignity }: Speaker): void {
    const { im, store } = this.backend;
    const pairWith = (other: number) =>
      pairOf(dignity === 1 ? { jobSeekerId: id, recruiterId: other } : { jobSeekerId: other, recruiterId: id });
    // Fewer are online than somebody may ever have talked with.
    const names = new Map([...im.online].map(([name, other]) => [pairWith(other), name]));
    const sql = "SELECT key FROM pairs WHERE key IN (SELECT value FROM json_each(:pairs))";
    const found = store.select<{ key: string }>(sql, { pairs: JSON.stringify([...names.keys()]) });
    for (const { key } of found) im.pushChats(names.get(key)!);
  }

  /** One of the caller's chats. */
  chat(me: Speaker, id: number | string): Chat {
    const chat = this.data.chats.get(id);
    return chat && userOf(chat, me.dignity) === me.account.id ? chat : refuse("会话不存在");
  }

  with({ account, dignity }: Speaker, other: number): Chat | undefined {
    const two = dignity === Dignity.jobSeeker ? ([account.id, other] as const) : ([other, account.id] as const);
    return this.data.chats.get(chatBetween(this.backend, ...two)?.id ?? 0);
  }

  /** Who has this name at the message service. */
  named(hxUname: string): Account | undefined {
    const { accounts } = this.backend.world.account;
    return accounts.where("hxUname", hxUname).find(({ status }) => status !== AccountStatus.cancelled);
  }

  /** The caller's chat with whoever has this name. */
  withNamed(me: Speaker, hxUname: string): Chat | undefined {
    return this.with(me, this.named(hxUname)?.id ?? 0);
  }

  /** The person whom somebody talks with, to be read only, as lists ask for many. */
  partner(chat: Chat, dignity: Dignity): DeepReadonly<Account> {
    return this.backend.world.account.accounts.peek(userOf(chat, otherSide(dignity))) ?? refuse("对方账号不存在");
  }

  message(chat: Chat, nth: number): Message | undefined {
    return this.data.messages.get(idOf(chat, nth));
  }

  newest(chat: Chat): DeepReadonly<Message> | undefined {
    return this.data.messages.peek(idOf(chat, chat.count - 1));
  }

  /** One of the two has asked for something, or has said the last word, and the other one hasn't answered. */
  isUnanswered(chat: DeepReadonly<Chat>, by: Dignity): boolean {
    const last = this.newest(chat);
    const hasAsked = last?.by === by && !kindOf(last.body.customEvent).goesOn;
    return hasAsked || chat.waiting.some((request) => request.by === by);
  }

  /** For which the recruiter talks, or has last done so. */
  companyIn({ positionId }: Chat, { recruiter }: DeepReadonly<Account>): DeepReadonly<Company> | undefined {
    const { companies, posts } = this.market.data;
    return companies.peek(recruiter?.corporationId ?? posts.peek(positionId ?? 0)?.companyId ?? 0);
  }

  /** What the recruiter's company is called, and the one for which they had talked, if they have gone on to another since. */
  companyNames(chat: Chat): { company: string | null; formerCompany: string | null } {
    const post = this.market.data.posts.peek(chat.positionId ?? 0);
    const now = this.companyIn(chat, this.partner(chat, 1));
    const hasMoved = post && now && now.id !== post.companyId;
    return {
      company: now?.abbreviation ?? null,
      formerCompany: hasMoved ? this.market.company(post.companyId).abbreviation : null,
    };
  }

  /** What a job seeker reads who has never been answered, once the post is closed. It may open again. */
  whyUnanswered({ positionId, sides }: DeepReadonly<Chat>, reader: Dignity): string | null {
    if (reader !== Dignity.jobSeeker || !sides[1].hasSpoken || sides[2].hasSpoken) return null;
    const post = this.market.data.posts.peek(positionId ?? 0);
    return post && !this.market.isOpen(post) ? "该职位已停止招聘" : null;
  }

  /** By its id, with its chat, if the caller is one of the two. */
  find(me: Speaker, id: string): { message: Message; chat: Chat } {
    const message = this.data.messages.get(id) ?? refuse("消息不存在");
    return { message, chat: this.chat(me, id.split("-")[0] ?? "") };
  }

  /** Whether the one to whom a message went has read it. */
  isRead(chat: Chat, { id, by }: Message): boolean {
    return placeOf(id) < chat.sides[otherSide(by)].read;
  }

  /** Keeps what somebody says, once every area has followed it. */
  keep(
    me: Speaker,
    to: Account,
    { type, body, postId = 0 }: Said,
    now = this.backend.clock.now(),
  ): Message & { chat: Chat } {
    const { account: from, dignity } = me;
    const known = this.with(me, to.id);
    const chat = known ?? this.begin(me, to, postId);
    const event = type === "custom" ? String(body.customEvent) : null;
    const { goesOn, outlasts, isSignal, asks } = kindOf(event);
    if (known && event === "greet_job_info")
      known.positionId = this.postFor(me, known.recruiterId, postId) ?? known.positionId; // begun anew
    if (!outlasts) {
      if (dignity === Dignity.recruiter) this.market.companyOf(me); // whoever has left speaks for it no longer
      const isOver = whyOver(to, otherSide(dignity));
      if (isOver) refuse(`${isOver}，消息无法送达`);
    }
    if (!goesOn && chat.sides[otherSide(dignity)].isBlocking) refuse("对方已将您屏蔽，消息无法送达");

    if (!hasAnswered(chat.sides[otherSide(dignity)]) && chat.count >= MOST_UNANSWERED && !goesOn)
      refuse("对方回复后，才能继续发送消息");

    const time = Math.max(now, chat.lastAt + 1);
    const data = (body.customExts ?? {}) as Saying["data"];
    const told = event && own(this.backend.said, event)?.({ chat, from, to, dignity, at: time, data });

    if (!known) this.backend.limits.talks.take(countedAs(from)); // it has begun
    const message: Message = {
      id: isSignal ? `${chat.id}-s${this.backend.nextId()}` : idOf(chat, chat.count),
      by: dignity,
      time,
      type,
      body: event ? { customEvent: event, customExts: { ...told, ...(asks && { customMsgStatus: 0 }) } } : body,
      ext: {
        fromUserId: from.id,
        targetUserIds: String(to.id),
        resumeId: (dignity === Dignity.jobSeeker ? from : to).jobSeeker?.resumeId ?? null,
        publishPostId: chat.positionId,
        fromUserDignity: dignity,
      },
    };
    if (!isSignal) {
      this.data.messages.set(message.id, message);
      const isFirstWord = !chat.sides[dignity].hasSpoken;
      this.count(chat, message);
      this.dailyCounts.followMessage(chat, message, isFirstWord);
    }
    noteWaiting(chat);
    return { ...message, chat };
  }

  /** Says something: it is kept, and goes to all phones of both. */
  say(me: Speaker, to: Account, said: Said): Message & { chat: Chat } {
    const isFirst = !this.with(me, to.id);
    const { chat, ...message } = this.keep(me, to, said);
    this.tell(message, me.account, to, this.told(chat, message, me.account, to));
    if (isFirst) {
      this.market.pushChange(to.id, [me.account.id]);
      this.market.pushChange(me.account.id, [to.id]);
    }
    return { ...message, chat };
  }

  private tell(
    said: Message,
    by: Pick<Account, "hxUname">,
    to: Pick<Account, "id" | "hxUname">,
    told: Told | null,
  ): void {
    const { id, time, type, body, ext } = said;
    const message = { id, from: by.hxUname, to: to.hxUname, time, type, body, ext };
    this.backend.phones.tell(to, { message }, told);
    this.backend.im.push(by.hxUname, { message });
  }

  /** What the other one's phone shows of it while the app is out of sight. */
  private told(chat: Chat, message: Message, from: Account, to: Account): Told | null {
    const { id, by, body } = message;
    const reader = otherSide(by);
    const isCall = body.customEvent === "send_call_initiator";
    const { isSignal, isKnown } = kindOf(body.customEvent);
    const { notifications } = (reader === Dignity.jobSeeker ? to.jobSeeker : to.recruiter) ?? {};
    if ((isSignal && !isCall) || isKnown || !notifications?.chatNotify || chat.sides[reader].isBlocking) return null;
    const company = by === Dignity.recruiter && this.companyIn(chat, from)?.abbreviation;
    return {
      about: `chat-${chat.id}`,
      title: shownName(from, by) + (company ? `（${company}）` : ""),
      body: messageInWords(message, reader),
      dignity: reader,
      message: isCall ? undefined : id,
      lasts: isCall ? MINUTE : DAY,
    };
  }

  /** A request that is answered by no event of its own: it reaches all phones of both once more, closed. */
  close(chat: Chat, message: Message, status: 1 | 2): void {
    this.answer(chat, ({ id }) => id === message.id, status);
    this.tell(message, this.partner(chat, otherSide(message.by)), this.partner(chat, message.by), null);
  }

  /** Something else has brought what these requests ask for, or nobody will. */
  settle(chat: Chat, isMeant: (event: string, data: Record<string, unknown>) => boolean, status: 1 | 2 = 1): void {
    for (const { id, event } of chat.waiting) {
      const message = this.data.messages.get(id);
      if (message && isMeant(event, message.body.customExts as Record<string, unknown>))
        this.close(chat, message, status);
    }
  }

  private begin(me: Speaker, to: Account, postId: number): Chat {
    const { account, dignity } = me;
    if (to.id === account.id) refuse("不能和自己沟通");
    if (dignity === Dignity.recruiter) mustBeKnown(this.market, me, to.id);
    else if (!to.recruiter) refuse("对方账号不存在");
    if (!hasSignedUp(me)) refuse("请先完善个人信息");
    if (this.data.blocks.has(blockOf(to.id, account.phone))) refuse("对方已将您屏蔽，消息无法送达");
    if (dignity === Dignity.jobSeeker) this.tellWhoHides(account, to);
    const [jobSeekerId, recruiterId] =
      dignity === Dignity.jobSeeker ? [account.id, to.id] : ([to.id, account.id] as const);
    const two = { id: this.backend.nextId(), jobSeekerId, recruiterId, begunBy: dignity };
    this.data.pairs.set(pairOf(two), two.id);
    return this.data.chats.set(two.id, newChat(two, this.postFor(me, recruiterId, postId)));
  }

  /** What a chat begins about. Recruiters choose it, and not one that was refused. */
  private postFor({ dignity }: Speaker, recruiterId: number, postId: number): number | null {
    const { market } = this;
    return dignity === Dignity.recruiter
      ? market.postToOffer(recruiterId, postId)
      : market.ownPost(recruiterId, postId);
  }

  /** A company may bear the name of somebody's employer: they would wait in vain for an answer. From colleagues everybody is hidden. */
  private tellWhoHides(jobSeeker: Account, { recruiter }: Account): void {
    const company = this.market.data.companies.peek(recruiter?.corporationId ?? 0);
    const isColleague = jobSeeker.recruiter?.corporationId === recruiter?.corporationId;
    if (!company || isColleague || !isShielded(this.market, jobSeeker.id, company)) return;
    const content = say`您对${quote(company.abbreviation)}隐藏了简历。如需让对方查看，请在工作经历或屏蔽公司中更改。`;
    notify(this.backend, jobSeeker.id, { type: NoticeType.system, title: say`对方看不到您的简历`, content });
  }

  /** What a new message changes about its chat. */
  private count(chat: Chat, { id, by, time, type, body }: Message): void {
    const [before, other] = [this.newest(chat), chat.sides[otherSide(by)]];
    // The card of a post and the words that follow it are one greeting.
    const isGreeted = before?.by === by && before.body.customEvent === "greet_job_info" && other.unread > 0;
    if (chat.sides[by].read === chat.count) chat.sides[by].read++; // their own words are nothing new to them
    chat.count++;
    chat.lastAt = time;
    chat.sides[by].hasSpoken = true;
    const { goesOn, isKnown, asks } = kindOf(body.customEvent);
    if (goesOn !== "refuses") chat.sides[by].hasAnswered = true;
    if (!isKnown && !(isGreeted && type === "txt")) other.unread++;
    if (type !== "custom") return;
    const event = String(body.customEvent);
    chat.events[event] = time;
    if (asks) chat.waiting = [...chat.waiting, { id, event, by }].slice(-MOST_WAITING);
  }

  /** Closes these requests, and returns what the newest of them came with. */
  answer(chat: Chat, isMeant: (request: Request) => boolean, status: 1 | 2): Record<string, unknown> | null {
    const answered = chat.waiting.filter(isMeant);
    chat.waiting = chat.waiting.filter((request) => !answered.includes(request));
    noteWaiting(chat);
    let brought: Record<string, unknown> | null = null;
    for (const { id } of answered) {
      const message = this.data.messages.get(id);
      if (!message) continue;
      brought = { ...(message.body.customExts as object), customMsgStatus: status };
      message.body = { ...message.body, customExts: brought }; // a new one: what phones were told stays as it was
    }
    return brought;
  }

  /** Somebody has seen the chat. Returns what was new to them. */
  see(chat: Chat, dignity: Dignity): string[] {
    const side = chat.sides[dignity];
    const from = Math.max(side.read, side.deleted, chat.count - MOST_TOLD);
    const seen = Array.from({ length: chat.count - from }, (_, nth) => this.message(chat, from + nth));
    Object.assign(side, { read: chat.count, unread: 0 });
    return seen.flatMap((message) => (message && message.by !== dignity ? [message.id] : []));
  }

  /** The same, and who has written is told, as are the reader's other phones. */
  read(chat: Chat, dignity: Dignity): void {
    const ids = this.see(chat, dignity);
    if (ids.length === 0) return;
    const [reader, other] = [this.partner(chat, otherSide(dignity)), this.partner(chat, dignity)];
    this.backend.im.push(other.hxUname, { read: ids });
    this.backend.im.pushChats(reader.hxUname, { read: other.hxUname });
  }

  /** The others see at once that the chats are gone; what was said in them may take a while. */
  async forget(gone: DeepReadonly<Account>): Promise<void> {
    const { id: userId, phone } = gone;
    const { store, im } = this.backend;
    this.data.blocks.deleteWhere("by", userId);
    const { chats, pairs, phrases, searches, resumeFiles } = this.data;
    for (const kept of [phrases, searches, resumeFiles]) kept.delete(userId);
    const sides = [
      ["jobSeekerId", 1],
      ["recruiterId", 2],
    ] as const;
    for (const [side, dignity] of sides)
      for await (const [, chat] of store.each(chats, side, userId)) {
        const side = chat.sides[otherSide(dignity)];
        side.deleted = chat.count;
        const { id, hxUname } = this.partner(chat, dignity);
        // Also should they come back.
        if (side.isBlocking) this.data.blocks.set(blockOf(id, phone), { by: id, isReported: side.isReported });
        im.pushChats(hxUname);
        im.push(hxUname, { gone: chat.id });
        const asked = waitingIn(chat);
        if (!asked) continue;
        chat.waiting = []; // told once, should the server begin anew
        const company = dignity === Dignity.recruiter && this.companyIn(chat, gone);
        const who = joined([company && say`${quote(company.abbreviation)}的`, calledBy(gone, dignity)]);
        notify(this.backend, id, { type: 2, title: say`对方已注销账号`, content: say`${who}：${asked}已取消。` });
      }
    for (const [side] of sides)
      for await (const [id, chat] of store.each(chats, side, userId)) {
        await this.clear(chat);
        pairs.delete(pairOf(chat));
        chats.delete(id);
      }
  }

  /** Deletes all that was said. */
  private async clear(chat: Chat): Promise<void> {
    const { messages } = this.data;
    for (const address of chat.resumes) releaseFile(this.backend, address);
    for (let from = 0; from < chat.count; from += PORTION) {
      const ids = Array.from({ length: Math.min(PORTION, chat.count - from) }, (_, nth) => idOf(chat, from + nth));
      messages.bring(ids);
      for (const id of ids) {
        const { type, body } = messages.peek(id) ?? {};
        if (type === "img" || type === "audio") releaseFile(this.backend, String(body?.url));
        messages.delete(id);
      }
      await this.backend.store.yieldLock();
    }
  }
}

/** Why nothing more can be said to somebody in that role; what they have said stays. */
export const whyOver = (account: Account, dignity: Dignity): string | null => {
  if (account.status === AccountStatus.banned) return "对方账号因违规已被封禁";
  return dignity === Dignity.recruiter && !recruits(account) ? "对方已不再负责招聘" : null;
};

/** Only then does the other one see who is talking. */
const hasSignedUp = ({ account: { jobSeeker, recruiter }, dignity }: Speaker) =>
  dignity === Dignity.jobSeeker ? jobSeeker?.step === 0 : recruiter?.step === Step.home;

/** After whatever was said or answered. */
function noteWaiting(chat: Chat): void {
  const { recruiterId, waiting, call, events } = chat;
  const { offer_initiator: offeredAt = 0, offer_agree = 0, offer_refuse = 0 } = events;
  const isWaiting = waiting.length > 0 || call?.since === null || offeredAt > Math.max(offer_agree, offer_refuse);
  chat.waitsFor = isWaiting ? recruiterId : undefined;
}

/** Long ago it was only noted that somebody has spoken. */
export const hasAnswered = (side: Side): boolean => side.hasAnswered ?? side.hasSpoken;

export const idOf = ({ id }: Chat, nth: number | ":") => `${id}-${nth}`;
export const placeOf = (id: string) => Number(id.split("-")[1]);
export const userOf = ({ jobSeekerId, recruiterId }: Pick<Chat, "jobSeekerId" | "recruiterId">, dignity: Dignity) =>
  dignity === Dignity.jobSeeker ? jobSeekerId : recruiterId;
