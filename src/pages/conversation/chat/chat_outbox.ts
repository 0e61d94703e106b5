import { StorageManager } from "@/common/storage";
import { deliver, wait } from "@/controller/delivery";
import { taskSigns } from "@/core/task";
import type { ChatDetailRecordItemModel } from "@/model/chat/chat_detail_record_model";
import type { ChatSendCallBackModel } from "@/model/chat/chat_session_model";
import type { ApiResponse } from "@/net/api_response";
import { device } from "@/platform/device/device";
import { Transfer } from "@/platform/media/transfer";
import { UploadUtils } from "@/utils/upload_utils";
import type { ChatHistory } from "./chat_history";

export type Message = Partial<ChatDetailRecordItemModel>;

type Post = () => Promise<ApiResponse<ChatSendCallBackModel>>;

/**
 * Sends what is said in one chat, one after the other, so that it arrives in the order in which it was said. Each message is
 * shown at once, and goes out under its key until there is an answer: the server takes it once. Those after it wait too.
 */
export class ChatOutbox {
  private last: Promise<unknown> = Promise.resolve();

  constructor(private readonly history: ChatHistory) {}

  /**
   * What the server has made of it. A message that it does not take is taken back, and the reason is thrown. One that an earlier
   * run of the app may have sent goes by the key that it had.
   */
  send(message: Message, post: Post, known?: string): Promise<ChatSendCallBackModel> {
    const key = this.history.begin(message, null, this.history.addLocal(message, known));
    return this.sendShown(key, post, () => this.history.withdraw(key));
  }

  private sendShown(key: string, post: Post, fail: () => void): Promise<ChatSendCallBackModel> {
    const token = StorageManager.getToken();
    const sent = this.last.then(async () => {
      try {
        const answer = await deliver(post, { key, token });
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
}
