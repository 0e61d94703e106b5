import { StorageManager } from "@/common/storage";
import { taskSigns } from "@/core/task";
import { hiddenEvents } from "@/model/chat/chat_custom_event_type";
import type { ChatDetailRecordItemModel } from "@/model/chat/chat_detail_record_model";
import { ChatSendCallBackModel } from "@/model/chat/chat_session_model";
import { ApiResponse, granted, NotGranted, Once } from "@/net/api_response";
import { device } from "@/platform/device/device";
import { Transfer } from "@/platform/media/transfer";
import { UploadUtils } from "@/utils/upload_utils";
import type { ChatHistory } from "./chat_history";

export type Message = Partial<ChatDetailRecordItemModel>;

/** How long after a lost answer the history is asked; the last holds for all further times. */
const ASK_AFTER = [500, 2_000, 5_000, 10_000];

/** How often a message goes out that has not arrived, while the history can be reached. */
const TRIES = 5;

/** Until it is time, or a lost connection is back. */
const wait = (ms = 0) =>
  new Promise<void>((resolve) => {
    const end = () => {
      clearTimeout(timer);
      forget();
      resolve();
    };
    const timer = setTimeout(end, ms);
    const forget = device.onConnected(end);
  });

/** What tells one's own message from others in the history. */
const MARKS = ["fromUserId", "msgType", "text", "url", "customEvent"] as const;

/**
 * Sends what is said in one chat, one after the other, so that it arrives in the order in which it was said. Each message is
 * shown at once. When an answer gets lost, the history tells whether the message has arrived, and only then it goes out
 * again: it waits for the line to be back, and those after it wait too.
 */
export class ChatOutbox {
  private last: Promise<unknown> = Promise.resolve();

  constructor(private readonly history: ChatHistory) {}

  /**
   * What the server has made of it. A message that it does not take is taken back, and the reason is thrown. One that is
   * shown already comes with its key, and with what becomes of it then.
   */
  send(
    message: Message,
    post: () => Promise<ApiResponse<ChatSendCallBackModel>>,
    key = this.history.begin(message),
    fail = () => this.history.withdraw(key),
  ): Promise<ChatSendCallBackModel> {
    const token = StorageManager.getToken();
    const sent = this.last.then(async () => {
      try {
        // Whoever has signed in meanwhile has not said it.
        if (token !== StorageManager.getToken())
          throw new NotGranted(Object.assign(new ApiResponse(), { isTold: true }));
        const answer = await this.deliver(message, post);
        this.history.settle(key, answer.hxMsgId ?? key);
        return answer;
      } catch (error) {
        fail();
        throw error;
      }
    });
    this.last = sent.catch(() => {});
    return sent;
  }

  /**
   * A message that the phone shows from its own file until the storage has it. Nothing else waits for that. When it fails it
   * stays, and can be sent again.
   */
  async sendFile(
    message: Message,
    file: File,
    post: (url: string) => Promise<ApiResponse<ChatSendCallBackModel>>,
    shown?: string,
  ) {
    const transfer = new Transfer();
    const key = this.history.begin(message, transfer, shown);
    while (!device.hasConnection() && !transfer.isCancelled) await wait(500);
    const url = await UploadUtils.uploadIM(file, String(this.history.sessionId ?? 0), transfer);
    if (url) await this.sendStored({ ...message, url }, () => post(url), key, transfer);
    else if (transfer.isCancelled) this.history.withdraw(key);
    else this.history.fail(key, () => void this.sendFile(message, file, post, key));
  }

  /** Another try first looks whether the last one has arrived after all. */
  private async sendStored(
    message: Message,
    post: () => Promise<ApiResponse<ChatSendCallBackModel>>,
    key: string,
    transfer: Transfer,
  ) {
    const before = this.known;
    const once = new Once();
    const arrived = () =>
      this.history.newest(before).then(
        (newest) => {
          const copy = newest.find(({ url }) => url === message.url);
          const responseData = copy && new ChatSendCallBackModel({ hxMsgId: copy.msgId });
          return responseData ? Object.assign(new ApiResponse<ChatSendCallBackModel>(), { responseData }) : null;
        },
        ({ reply }: NotGranted) => reply as ApiResponse<ChatSendCallBackModel>,
      );
    const send = async () => {
      this.history.begin(message, transfer, key);
      const fail = () => this.history.fail(key, send);
      await this.send(message, () => once.run(post, arrived), key, fail).catch(taskSigns.failed);
    };
    await send();
  }

  /** Resolves once everything that was being sent has its end. */
  async idle() {
    await this.last;
  }

  private get known(): ReadonlySet<string | null> {
    return new Set(this.history.list.rows.map(({ msgId }) => msgId));
  }

  private async deliver(message: Message, post: () => Promise<ApiResponse<ChatSendCallBackModel>>) {
    const before = this.known;
    for (let tries = 1; ; tries++) {
      const reply = await post();
      const arrived = reply.isLost ? await this.find(message, before) : null;
      if (arrived) return new ChatSendCallBackModel({ hxMsgId: arrived.msgId });
      // Before the first message there is no history that could tell, and never one of a call's signals.
      const isKept = this.history.sessionId !== null && !hiddenEvents.includes(message.customEvent ?? "");
      const isMissing = arrived === undefined && isKept;
      if (!isMissing || tries === TRIES) return granted(Promise.resolve(reply));
    }
  }

  /** Asks until somebody knows, or nobody is signed in any more: then null. A message that has not arrived is undefined. */
  private async find(message: Message, before: ReadonlySet<string | null>) {
    const token = StorageManager.getToken();
    for (let attempt = 0; token === StorageManager.getToken(); attempt++) {
      await wait(ASK_AFTER[Math.min(attempt, ASK_AFTER.length - 1)]);
      const newest = await this.history.newest(before).catch((error: unknown) => error as NotGranted);
      if (Array.isArray(newest)) {
        return newest.find(
          (one) => !before.has(one.msgId) && MARKS.every((mark) => (one[mark] ?? null) === (message[mark] ?? null)),
        );
      }
      if (!(newest instanceof NotGranted && newest.reply.isLost)) return null;
    }
    return null;
  }
}
