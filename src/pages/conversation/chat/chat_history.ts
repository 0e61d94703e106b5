import { makeAutoObservable } from "mobx";
import { PagedList } from "@/core/paged_list";
import { serverNow } from "@/core/server_time";
import { TownTime } from "@/core/town_time";
import { ChatDetailRecordItemModel } from "@/model/chat/chat_detail_record_model";
import { hiddenEvents, kindOf } from "@/model/chat/message_kinds";
import { ChatApi } from "@/net/apis/chat_api";
import { pageOf } from "@/net/list_reply";
import type { ImMessage } from "@/platform/im/im_events";
import type { Transfer } from "@/platform/media/transfer";
import { newKey } from "@/platform/network/transport";

/** Messages further apart have a time between them. */
const PAUSE = 5 * 60_000;

const LOCAL = "own-";
/** For a message that this phone makes. */
export const localKey = () => LOCAL + newKey();

/** The messages of one chat: each once, whichever way it comes first, and the newest last. */
export class ChatHistory {
  /** What the chat is known by to the server; nothing until the first message. */
  sessionId: number | null = null;
  /** The user has deleted what was said before the oldest. */
  private hasDeleted = false;
  /** Own messages keep the place and the look that they had before the server gave them an id. */
  private readonly keys = new Map<string, string>();
  /** Those whose end nobody knows yet, by their keys, and the files that go out for them. */
  private readonly sending = new Map<string, Transfer | null>();
  /** The keys of those that could not be sent. */
  private readonly failed = new Set<string>();
  /** The requests whose answers are on their way. */
  readonly answering = new Set<string | null>();

  readonly list = new PagedList<ChatDetailRecordItemModel>(
    (page) => {
      if (this.sessionId === null) return Promise.resolve({ rows: [], last: true });
      const before = page === 1 ? this.list.rows : [];
      return pageOf(
        ChatApi.getMessageChatDetailHistory(String(this.sessionId), page, this.wish),
        ({ records, pages, hasDeleted }) => {
          this.hasDeleted = hasDeleted;
          if (records) this.dropLost(before, records);
          return { rows: records, last: page >= (pages ?? 0) };
        },
      );
    },
    (message) => this.keyOf(message),
    { newestLast: true },
  );

  /** All messages, or those of one kind. */
  constructor(private readonly wish: { msgType?: string; pageSize?: number } = {}) {
    makeAutoObservable<this, "keys" | "wish">(this, { keys: false, keyOf: false, list: false, wish: false });
  }

  keyOf({ msgId, id }: ChatDetailRecordItemModel): string {
    const known = String(msgId ?? id);
    return this.keys.get(known) ?? known;
  }

  /** Something has yet to reach the server. */
  get isWaiting(): boolean {
    return this.sending.size > 0;
  }

  isSending(message: ChatDetailRecordItemModel): boolean {
    return this.sending.has(this.keyOf(message));
  }

  /** How far the file of a message is that is being sent. */
  transferOf(message: ChatDetailRecordItemModel): Transfer | null {
    return this.sending.get(this.keyOf(message)) ?? null;
  }

  hasFailed(message: ChatDetailRecordItemModel): boolean {
    return this.failed.has(this.keyOf(message));
  }

  /** From when on all that was said is there, but for what the user has deleted. */
  get since(): number {
    const { rows, more } = this.list;
    if (more === "end" && !this.hasDeleted) return 0;
    return rows[0]?.msgTimestamp ?? (more === "end" ? 0 : Number.POSITIVE_INFINITY);
  }

  /** The time of what comes after everything that is there. */
  timeOfNext(): number {
    return Math.max(serverNow(), this.list.rows.at(-1)?.msgTimestamp ?? 0);
  }

  /** The time of the oldest that is there, or of now. */
  timeOfFirst(): number {
    return Math.min(serverNow(), this.list.rows[0]?.msgTimestamp ?? Number.POSITIVE_INFINITY);
  }

  /** Shows something that only this phone knows of, and returns its key. */
  addLocal(message: Partial<ChatDetailRecordItemModel>, key = localKey()): string {
    this.list.add(new ChatDetailRecordItemModel({ msgTimestamp: this.timeOfNext(), ...message, msgId: key }));
    this.sort();
    return key;
  }

  /** Not from another phone of the same person. */
  isFromHere(message: ChatDetailRecordItemModel): boolean {
    return this.keyOf(message).startsWith(LOCAL);
  }

  /** Shows a message that is about to be sent, and returns its key. One that is sent again has it already, and its place. */
  begin(message: Partial<ChatDetailRecordItemModel>, transfer: Transfer | null = null, key = localKey()): string {
    this.failed.delete(key);
    this.sending.set(key, transfer);
    return this.addLocal(message, key);
  }

  /** The server has the message, under an id that everybody uses. */
  settle(key: string, msgId: string) {
    this.sending.delete(key);
    const copy = this.list.rows.find((message) => message.msgId === msgId); // it may have come first
    if (copy) this.list.update((message) => (message === copy ? null : message));
    this.keys.set(msgId, key);
    // Until its copy tells the time, it is the last that the server has taken.
    const newest = this.list.rows.findLast((message) => !this.isSending(message))?.msgTimestamp ?? 0;
    const msgTimestamp = copy?.msgTimestamp ?? Math.max(serverNow(), newest);
    this.change(key, { msgId, msgTimestamp });
    this.sort();
  }

  /** The message has not been sent, and stays until the user has decided what becomes of it. */
  fail(key: string) {
    this.sending.delete(key);
    this.failed.add(key);
    this.sort();
  }

  /** The message has not been sent. */
  withdraw(key: string) {
    this.sending.delete(key);
    this.list.update((message) => (message.msgId === key ? null : message));
  }

  take(messages: readonly ChatDetailRecordItemModel[]) {
    const fresh = messages.filter(({ msgId, msgTimestamp, customEvent, customExts, customExtsModel }) => {
      // A request that no event of its own has answered comes again.
      const isAnswered = kindOf(customEvent)?.answers !== undefined && customExtsModel.customMsgStatus !== "0";
      const isShown = this.keys.has(msgId ?? "");
      if (isAnswered) this.change(msgId, { customExts });
      else if (isShown) this.change(msgId, { msgTimestamp });
      return !isAnswered && !isShown && !hiddenEvents.includes(customEvent ?? "");
    });
    this.list.add(...fresh);
    this.sort();
  }

  /** A server whose data was restored knows less than was said here, and gives the same ids to what comes next. */
  private dropLost(before: readonly ChatDetailRecordItemModel[], newest: readonly ChatDetailRecordItemModel[]) {
    const last = Math.max(0, ...newest.map(({ msgTimestamp }) => msgTimestamp ?? 0));
    const kept = new Set(newest.map(({ msgId }) => msgId));
    const isLost = ({ msgId, msgTimestamp }: ChatDetailRecordItemModel) =>
      (msgTimestamp ?? 0) > last && !kept.has(msgId) && !msgId?.startsWith(LOCAL);
    const lost = new Set(before.filter(isLost).map(({ msgId }) => msgId));
    if (lost.size === 0) return;
    for (const id of lost) this.keys.delete(id ?? "");
    this.list.update((message) => (lost.has(message.msgId) ? null : message));
  }

  /** Takes in what has come while nobody told of it. */
  async catchUp() {
    await this.list.loadNewer();
    this.sort();
  }

  /** Both sides read the messages in the order in which the server took them. What it has yet to take comes last. */
  private sort() {
    const waiting = new Set(this.sending.keys());
    const placeOf = (message: ChatDetailRecordItemModel) =>
      Number(waiting.size > 0 && waiting.has(this.keyOf(message)));
    const timeOf = ({ msgTimestamp }: ChatDetailRecordItemModel) => msgTimestamp ?? 0;
    this.list.sort((a, b) => placeOf(a) - placeOf(b) || timeOf(a) - timeOf(b));
  }

  change(msgId: string | null, changes: Partial<ChatDetailRecordItemModel>) {
    this.list.update((message) => (message.msgId === msgId ? message.with(changes) : message));
  }

  /** One side may read hundreds at once. */
  markRead(ids: readonly (string | null)[]) {
    const read = new Set(ids);
    this.list.update((message) => (read.has(message.msgId) ? message.with({ isAckRead: 1 }) : message));
  }

  /**
   * The time that stands above a message: after a pause or midnight, and above the oldest once that is old or others have gone
   * before it.
   */
  timeAbove(index: number): number | null {
    const [before, message] = [this.list.rows[index - 1], this.list.rows[index]];
    const at = message?.msgTimestamp ?? 0;
    if (!before) return (this.hasDeleted && this.list.more === "end") || serverNow() - at > PAUSE ? at : null;
    const last = before.msgTimestamp ?? 0;
    return at - last > PAUSE || new TownTime(at).daysSince(new TownTime(last)) > 0 ? at : null;
  }
}

/** A message as the service brings it, in the form in which the history keeps it. */
export function fromService({ id, from, time, type, body, ext }: ImMessage): ChatDetailRecordItemModel {
  const { msg, url, size, length, customEvent, customExts } = body;
  return ChatDetailRecordItemModel.fromJson({
    msgId: id,
    msgType: type,
    msgTimestamp: time,
    fromId: from,
    fromUserId: ext.fromUserId,
    ext: JSON.stringify(ext),
    text: msg,
    url,
    ...(size as { width: number; height: number } | undefined),
    duration: length,
    customEvent,
    customExts: customExts && JSON.stringify(customExts),
  });
}
