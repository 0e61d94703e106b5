import { Dignity, InterviewStatus, OfferStatus } from "../../src/shared/codes.ts";
import { offerStatusOf, statusOf } from "../interviews/state.ts";
import { type Caller, own } from "../kit.ts";
import { isMarkedFor } from "../market/market.ts";
import { broughtBy } from "../props/reached.ts";
import { type Chats, otherSide, shownName, userOf, whyOver } from "./chats.ts";
import { kindOf } from "./message_kinds.ts";
import { messageInWords } from "./words.ts";
import type { Chat, Message } from "./world.ts";

export interface Conversation {
  chat: Chat;
  /** What stands in its row: the newest, or the one that was searched for. */
  readonly message: Message;
}

export const isTalking = ({ sides }: Chat) => sides[1].hasSpoken && sides[2].hasSpoken;

/** Somebody's chats, as their lists show them. */
export class Listing {
  constructor(
    private readonly chats: Chats,
    private readonly me: Caller,
  ) {}

  private found?: readonly Conversation[];

  /** The latest first; without those that were deleted, until something new is said there, or whose other side is gone. */
  all(): readonly Conversation[] {
    this.found ??= this.find();
    return this.found;
  }

  private find(): Conversation[] {
    const { chats, me } = this;
    const gone = new Set(chats.backend.world.account.leaving.look().map(({ id }) => id));
    return chats
      .of(me)
      .filter((chat) => chat.sides[me.dignity].deleted < chat.count && chat.lastAt > 0)
      .filter((chat) => !gone.has(userOf(chat, otherSide(me.dignity))))
      .sort((a, b) => b.lastAt - a.lastAt)
      .map((chat) => ({
        chat,
        // Read only where it is shown: a badge counts thousands of chats.
        get message() {
          return chats.newest(chat)!;
        },
      }));
  }

  /** Those set aside, or all the others. A talk in which both have written stays among these. */
  split(isAside: boolean): Conversation[] {
    return this.all().filter(({ chat }) => (this.isUnwanted(chat) && !isTalking(chat)) === isAside);
  }

  /** Whether the caller has waved the other one away, for the post that the two talk about or for every one. */
  isUnwanted({ recruiterId, jobSeekerId, positionId }: Chat): boolean {
    const { unsuitable } = this.chats.market.marks(this.me.account.id);
    const mark =
      this.me.dignity === Dignity.jobSeeker
        ? own(unsuitable.recruiters, recruiterId)
        : own(unsuitable.talents, jobSeekerId);
    return isMarkedFor(mark, positionId ?? 0);
  }

  unreadIn(found: readonly Conversation[]): number {
    return found.reduce((sum, { chat }) => sum + chat.sides[this.me.dignity].unread, 0);
  }

  /** Whom the caller talks with, and what is shown of them. */
  partner(chat: Chat) {
    const { chats, me } = this;
    const other = chats.partner(chat, me.dignity);
    const { recruiter, jobSeeker } = other;
    const person = { targetUserId: other.id, targetName: shownName(other, otherSide(me.dignity)) };
    if (me.dignity === Dignity.recruiter) {
      const shown = { targetAvatar: jobSeeker?.avatar ?? "", targetCompany: "", targetJob: "" };
      return { other, shown: { ...person, ...shown, resumeId: jobSeeker?.resumeId ?? null } };
    }
    const company = chats.companyIn(chat, other);
    const shown = {
      targetAvatar: recruiter?.avatar ?? "",
      targetCompany: company?.abbreviation ?? "",
      targetJob: recruiter?.outPost ?? "",
    };
    return { other, shown: { ...person, ...shown, resumeId: me.account.jobSeeker?.resumeId ?? null } };
  }

  postName({ positionId }: Chat): string {
    return this.chats.market.data.posts.peek(positionId ?? 0)?.title ?? "";
  }

  /** What one of the two has asked for and nobody can answer any more: it has run out, or they have gone since. */
  private ended({ by, body }: Message): string | null {
    const { interviews, offers } = this.chats.backend.world.interviews;
    const { interviewRecordId, offerRecordId, customMsgStatus } = (body.customExts ?? {}) as Record<string, number>;
    if (body.customEvent === "interview_initiator") {
      const interview = interviews.peek(interviewRecordId ?? 0);
      return interview && statusOf(interview, this.chats.market.now) === InterviewStatus.TIMEOUT_UN_RECEIVE
        ? "面试邀请已失效"
        : null;
    }
    if (body.customEvent === "offer_initiator") {
      const offer = offers.peek(offerRecordId ?? 0);
      return offer && offerStatusOf(offer, this.chats.market.now) === OfferStatus.withdrawn ? "录用邀约已失效" : null;
    }
    return customMsgStatus === 2 && by !== this.me.dignity ? "请求已失效" : null;
  }

  /** 0 delivered, 1 read, 7 a greeting that waits for an answer; or what the message is about. */
  private status({ chat, message }: Conversation): number | null {
    const mark = kindOf(message.body.customEvent).mark;
    if (mark) return mark;
    if (message.by === this.me.dignity) return this.chats.isRead(chat, message) ? 1 : 0;
    return chat.sides[this.me.dignity].hasSpoken ? null : 7;
  }

  row(conversation: Conversation) {
    const { chats, me } = this;
    const { chat, message } = conversation;
    const { other, shown } = this.partner(chat);
    const { isPinned, unread } = chat.sides[me.dignity];
    // What is new there is read first.
    const why = () => whyOver(other, otherSide(me.dignity)) ?? chats.whyUnanswered(chat, me.dignity);
    const ended = this.ended(message) ?? (unread === 0 ? why() : null);
    return {
      chatType: "singleChat",
      id: chat.id,
      ...shown,
      targetUsername: other.hxUname,
      targetPostName: this.postName(chat),
      positionId: chat.positionId,
      msgId: message.id,
      msgType: message.type,
      msgText: ended ?? messageInWords(message, me.dignity),
      msgCustomEvent: message.body.customEvent ?? null,
      msgTimestamp: message.time,
      msgFromUserId: (message.by === me.dignity ? me.account : other).id,
      msgIsAckRead: chats.isRead(chat, message) ? 1 : 0,
      msgRecallStatus: 0,
      msgStatus: ended ? null : this.status(conversation),
      tagType: broughtBy(chats.backend, chat, me.dignity),
      talkStatus: isTalking(chat) ? 1 : 0,
      topStatus: isPinned ? 1 : 0,
      unReadNum: unread,
      collected: own(chats.market.marks(me.account.id).collected.talents, other.id) ? 1 : 0,
    };
  }
}
