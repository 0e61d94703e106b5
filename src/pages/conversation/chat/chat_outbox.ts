import { StorageManager } from "@/common/storage";
import { deliver, isTooLate, TooLate, unwanted, wait } from "@/controller/delivery";
import { Loaded } from "@/core/loaded";
import { serverNow } from "@/core/server_time";
import { taskFeedback } from "@/core/task";
import type { ChatDetailRecordItemModel } from "@/model/chat/chat_detail_record_model";
import { ChatSendCallBackModel } from "@/model/chat/chat_session_model";
import type { ChatFirstModel } from "@/model/chat_first_model";
import { type ApiResponse, NotGranted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { imClient } from "@/platform/im/im_client";
import { ChatGone } from "@/platform/im/im_events";
import { Transfer } from "@/platform/media/transfer";
import { HttpError } from "@/platform/network/transport";
import { ChatHistory } from "./chat_history";

export type Message = Partial<ChatDetailRecordItemModel>;

type Post = () => Promise<ApiResponse<ChatSendCallBackModel>>;

interface FileSending {
  /** Puts it into the storage, and tells where; null when another window has seen to it. */
  upload: (transfer: Transfer) => Promise<string | null>;
  post: (url: string) => ReturnType<Post>;
}

interface Sending {
  /** Of a message that an earlier run of the app may have sent. */
  key?: string;
  /** When it was said. */
  at?: number;
  /** The chat begins with it: it waits for nothing else. */
  after?: Promise<unknown>;
}

/** How long a chat that something waits for is not asked about again, unless the server is back before. */
const ASKED_AGAIN_AFTER = 2_000;

/** The phone's and the server's, in milliseconds. */
const CLOCKS_DIFFER = 10_000;

/** So many messages are looked through at once. */
const PORTION = 100;

/** Those from which something still goes out, by their chats. */
const busy = new Map<string, ChatOutbox>();
imClient.events.on(ChatGone, ({ sessionId }) => {
  for (const [chat, outbox] of busy) {
    if (outbox.history.sessionId !== sessionId) continue;
    outbox.isGone = true;
    busy.delete(chat);
  }
});

/**
 * Sends what is said in one chat, one after the other, so that it arrives in the order in which it was said. Each message is
 * shown at once, and goes out under its key until there is an answer: the server takes it once. Those after it wait too, and all
 * wait until the chat has begun. It outlives the chat's page: whoever opens the chat again meanwhile finds it as it was. After a day
 * nothing goes out by itself.
 */
export class ChatOutbox {
  readonly history = new ChatHistory();
  /** How the two stand. Where something waits for that, the server is asked until it answers. */
  readonly opening = new Loaded(() => this.open());
  private readonly token = StorageManager.getToken();
  private last: Promise<unknown> = Promise.resolve();
  /** The last file that goes out. */
  private files: Promise<unknown> = Promise.resolve();
  /** All that goes out: files on their way up, too. */
  private all: Promise<unknown> = Promise.resolve();
  private asked: Promise<ChatFirstModel> | null = null;
  private hasOpened = false;
  /** When somebody last opened the chat or said something there. */
  wantedAt = serverNow();
  /** Messages that have arrived though their answers got lost. */
  private readonly found = new Set<string | null>();
  /** What has not gone out when its chat is deleted stays unsaid. */
  isGone = false;

  /** `ask` learns how the two stand, and has the chat begin where they have never talked. */
  constructor(
    private readonly chat: string,
    private readonly ask: () => Promise<ChatFirstModel>,
  ) {}

  static of(chat: string, ask: () => Promise<ChatFirstModel>): ChatOutbox {
    const known = busy.get(chat);
    if (!known?.isOwn) return new ChatOutbox(chat, ask);
    known.wantedAt = serverNow();
    return known;
  }

  get isBusy(): boolean {
    return busy.get(this.chat) === this;
  }

  /** Whoever has signed in meanwhile says nothing of this: it waits for the next login of who has said it. */
  get isOwn(): boolean {
    return this.token === StorageManager.getToken();
  }

  mustBeOwn() {
    if (!this.isOwn || this.isGone) throw unwanted();
  }

  /** Two pages of the same chat make it begin once. */
  begin() {
    if (!this.hasOpened && !this.asked) void this.opening.load();
  }

  private open(): Promise<ChatFirstModel> {
    this.asked ??= this.track(this.askOn()).finally(() => {
      this.asked = null;
    });
    return this.asked;
  }

  private async askOn(): Promise<ChatFirstModel> {
    for (;;) {
      try {
        this.mustBeOwn();
        const first = await this.ask();
        this.hasOpened = true;
        return first;
      } catch (error) {
        const isLost = error instanceof NotGranted && error.reply.isLost;
        if (!isLost || !this.history.isWaiting) throw error;
        await wait(ASKED_AGAIN_AFTER);
      }
    }
  }

  private track<T>(going: Promise<T>): Promise<T> {
    this.last = Promise.allSettled([this.last, going]);
    return this.keep(going);
  }

  /** Whoever opens the chat before this has its end finds it. */
  private keep<T>(going: Promise<T>): Promise<T> {
    busy.set(this.chat, this);
    const all = Promise.allSettled([this.all, going]);
    this.all = all;
    void all.then(() => this.all === all && this.isBusy && busy.delete(this.chat));
    return going;
  }

  /** What the server has made of it. A message that it does not take is taken back, and the reason is thrown. */
  send(message: Message, post: Post, { key: known, ...how }: Sending = {}): Promise<ChatSendCallBackModel> {
    const key = this.history.begin(message, null, known);
    return this.sendShown(message, key, post, how, () => this.history.withdraw(key));
  }

  private sendShown(
    message: Message,
    key: string,
    post: Post,
    { at = serverNow(), after }: Sending,
    fail = () => {},
  ): Promise<ChatSendCallBackModel> {
    const { last } = this;
    this.wantedAt = Math.max(this.wantedAt, at);
    const send = async () => {
      try {
        await (after ?? last);
        if (!after) await this.opened();
        const say = () => {
          this.mustBeOwn();
          if (isTooLate(at)) throw new TooLate();
          return post();
        };
        const answer = await deliver(say, { key, token: this.token });
        this.history.settle(key, answer.hxMsgId ?? key);
        imClient.poll();
        return answer;
      } catch (error) {
        if (error instanceof TooLate && (await this.hasArrived(message, key, at).catch(() => false))) {
          this.history.withdraw(key);
          return new ChatSendCallBackModel();
        }
        fail();
        throw error;
      }
    };
    return this.track(send());
  }

  /** Its answer may have got lost, and by now the server may no longer know its key: then it stands among what was said since. */
  private async hasArrived({ fromId, msgType, text, customEvent }: Message, key: string, at: number): Promise<boolean> {
    const { history, found, token } = this;
    if (history.sessionId === null) return false;
    const isIt = (one: ChatDetailRecordItemModel) =>
      one.fromId === fromId &&
      one.msgType === msgType &&
      (one.url ? one.url.includes(key) : one.text === (text ?? null) && one.customEvent === (customEvent ?? null)) &&
      (one.msgTimestamp ?? 0) >= at - CLOCKS_DIFFER &&
      !history.isFromHere(one) &&
      !found.has(one.msgId);
    for (let page = 1, oldest = Number.POSITIVE_INFINITY; oldest >= at; page++) {
      const ask = () => ChatApi.getMessageChatDetailHistory(String(history.sessionId), page, { pageSize: PORTION });
      const { records, pages } = await deliver(ask, { token });
      const it = records?.find(isIt);
      if (it) found.add(it.msgId);
      if (it || page >= (pages ?? 0)) return it !== undefined;
      oldest = records?.[0]?.msgTimestamp ?? 0;
    }
    return false;
  }

  private async opened() {
    this.begin();
    await this.asked;
  }

  /**
   * A message that the phone shows from its own file until the storage has it. No text waits for that, only the next file. True
   * once it has gone out or nobody wants it any more; one that can't be sent stays.
   */
  sendFile(message: Message, key: string, at: number, { upload, post }: FileSending): Promise<boolean> {
    const { files } = this;
    const send = async () => {
      try {
        const url = await this.uploaded(message, key, upload, files);
        if (url) await this.sendShown(message, key, () => post(url), { at });
        else this.history.withdraw(key);
        return true;
      } catch (error) {
        this.history.fail(key);
        taskFeedback.failed(error);
        return this.isGone;
      }
    };
    const sent = send();
    this.files = sent;
    return this.keep(sent);
  }

  /** Where the storage has the file; null once it is called off. It is tried until there is a line. */
  private async uploaded(message: Message, key: string, upload: FileSending["upload"], before: Promise<unknown>) {
    for (let ready = before; ; ready = wait(ASKED_AGAIN_AFTER)) {
      const transfer = new Transfer();
      this.history.begin(message, transfer, key);
      await Promise.race([ready, new Promise((end) => transfer.signal.addEventListener("abort", end))]);
      try {
        this.mustBeOwn();
        const url = transfer.isCancelled ? null : await upload(transfer);
        if (!transfer.isCancelled) return url;
      } catch (error) {
        const isLost = error instanceof HttpError && error.kind === "connection";
        if (!isLost && !transfer.isCancelled) throw error;
      }
      if (transfer.isCancelled) return null;
    }
  }

  /** Resolves once everything that was being sent has its end; files may still be on their way up. */
  async idle() {
    await this.last;
  }

  /** Resolves once nothing goes out any more. */
  async ended() {
    await this.all;
  }
}
