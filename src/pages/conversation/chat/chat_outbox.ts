import { StorageManager } from "@/common/storage";
import { taskSigns } from "@/core/task";
import type { ChatDetailRecordItemModel } from "@/model/chat/chat_detail_record_model";
import type { ChatSendCallBackModel } from "@/model/chat/chat_session_model";
import { ApiResponse, granted, NotGranted } from "@/net/api_response";
import { newKey, withKey } from "@/net/http_utils";
import { device } from "@/platform/device/device";
import { onServerBack } from "@/platform/im/server_back";
import { Transfer } from "@/platform/media/transfer";
import { UploadUtils } from "@/utils/upload_utils";
import type { ChatHistory } from "./chat_history";

export type Message = Partial<ChatDetailRecordItemModel>;

type Post = () => Promise<ApiResponse<ChatSendCallBackModel>>;

/** How long after a lost answer a message goes out again; the last holds for all further times. */
const PAUSES = [500, 2_000, 5_000, 10_000];

/** Until it is time, or a lost connection is back. */
const wait = (ms = 0) =>
  new Promise<void>((resolve) => {
    const end = () => {
      clearTimeout(timer);
      forget();
      resolve();
    };
    const timer = setTimeout(end, ms);
    const forget = onServerBack(end);
  });

/** Ends a message that nobody wants to send any more; nothing is shown of it. */
export const unwanted = () => new NotGranted(Object.assign(new ApiResponse(), { isTold: true }));

/**
 * Sends what is said in one chat, one after the other, so that it arrives in the order in which it was said. Each message is
 * shown at once, and goes out under its key until there is an answer: the server takes it once. Those after it wait too.
 */
export class ChatOutbox {
  private last: Promise<unknown> = Promise.resolve();

  constructor(private readonly history: ChatHistory) {}

  /**
   * What the server has made of it. A message that it does not take is taken back, and the reason is thrown. One that an earlier
   * run of the app may have sent goes by the name that it had.
   */
  send(message: Message, post: Post, name?: string): Promise<ChatSendCallBackModel> {
    const key = this.history.begin(message, null, this.history.addLocal(message, name));
    return this.sendShown(key, post, () => this.history.withdraw(key));
  }

  private sendShown(key: string, post: Post, fail: () => void): Promise<ChatSendCallBackModel> {
    const token = StorageManager.getToken();
    const sent = this.last.then(async () => {
      try {
        const answer = await this.deliver(post, key, token);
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
    const send = async () => {
      this.history.begin(message, transfer, key);
      const fail = () => this.history.fail(key, send);
      await this.sendShown(key, () => post(url), fail).catch(taskSigns.failed);
    };
    if (url) await send();
    else if (transfer.isCancelled) this.history.withdraw(key);
    else this.history.fail(key, () => void this.sendFile(message, file, post, key));
  }

  /** Resolves once everything that was being sent has its end. */
  async idle() {
    await this.last;
  }

  /** Asks until there is an answer. Whoever has signed in meanwhile has not said it. */
  async deliver<T>(post: () => Promise<ApiResponse<T>>, key = newKey(), token = StorageManager.getToken()): Promise<T> {
    for (let tries = 0; token === StorageManager.getToken(); tries++) {
      const reply = await withKey(key, post);
      if (!reply.isLost) return granted(Promise.resolve(reply));
      await wait(PAUSES[Math.min(tries, PAUSES.length - 1)]);
    }
    throw unwanted();
  }
}
