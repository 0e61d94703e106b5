import { UploadUtils } from "@/actions/upload_utils";
import { isTooLate, TooLate } from "@/controller/delivery";
import { drafts, type OnItsWay, type SaidFile } from "@/controller/drafts";
import { serverNow } from "@/core/server_time";
import { taskFeedback } from "@/core/task";
import type { ChatDetailRecordItemModel } from "@/model/chat/chat_detail_record_model";
import type { ChatSendCallBackModel } from "@/model/chat/chat_session_model";
import { ChatApi } from "@/net/apis/chat_api";
import { HttpError } from "@/platform/network/transport";
import { keptFiles } from "@/platform/storage/kept_files";
import { ChatCustomEventType as Event } from "@/shared/chat_custom_event_type";
import { chooseAction } from "@/widgets/sheets/action_sheet";
import { localKey } from "./chat_history";
import type { Message } from "./chat_outbox";
import type { ChatSendController } from "./chat_send_controller";

/** For files that the phone had no room for when the app was closed. */
const NOT_KEPT = { img: "图片未发出，请重新选择", audio: "语音未发出，请重新录制" };

/**
 * The texts, pictures and recordings of a chat that the server has yet to take: `controller/drafts` keeps them on the phone until
 * then, and if the app ends before, its next run sends them. After a day it gives them back instead.
 */
export class ChatOnItsWay {
  constructor(private readonly chat: ChatSendController) {}

  /** What an earlier run of the app has left. The first words go out as the chat begins. */
  sendLeft() {
    for (const one of drafts.left(this.chat.argModel.targetUserId))
      if (!one.isFirst) void (one.file ? this.sendFile(one, one.file) : this.sendText(one));
  }

  /** A text that can't be sent goes back to where it was typed. */
  async sendText(text: OnItsWay): Promise<boolean> {
    try {
      await this.send(text);
      return true;
    } catch (error) {
      taskFeedback.failed(error);
      return false;
    }
  }

  async send(what: OnItsWay, message: Message = {}, after?: Promise<unknown>): Promise<ChatSendCallBackModel> {
    const one = { at: serverNow(), ...what };
    const { key, at, text = "", card, address } = one;
    const { argModel, outbox, own } = this.chat;
    drafts.send(argModel.targetUserId, one);
    const said = card
      ? { msgType: "custom", customEvent: Event.greetJobInfo, customExts: JSON.stringify(card) }
      : { msgType: "txt", text };
    const post = () => (card ? ChatApi.sendGreet(card, address) : ChatApi.sendTextMessage(text, address));
    try {
      const answer = await outbox.send(own({ ...said, ...message }), post, { key, at, after });
      drafts.end(one, true);
      return answer;
    } catch (error) {
      // A chat that has not begun is greeted anew by whoever opens it.
      if (outbox.isOwn) drafts.end(one, false, error instanceof TooLate && !after);
      this.showFailed();
      throw error;
    }
  }

  async sendNewFile(file: File, said: Omit<SaidFile, "msgTimestamp" | "folder">) {
    const { address, history } = this.chat;
    const one = { key: localKey(), address };
    keptFiles.put(one.key, file);
    const folder = String(history.sessionId ?? 0);
    await this.sendFile(one, { ...said, msgTimestamp: history.timeOfNext(), folder });
  }

  /** It is seen at once, with how far it is. */
  private async sendFile({ key, address, at = serverNow() }: OnItsWay, said: SaidFile) {
    const { argModel, outbox, own } = this.chat;
    const { msgType, width = 0, height = 0, duration: length = 0 } = said;
    const one = { key, address, at, file: said };
    const keep = () => drafts.send(argModel.targetUserId, one);
    keep();
    const isOver = outbox.sendFile(own(said), key, at, {
      upload: async (transfer) => {
        if (said.url) return said.url;
        if (isTooLate(at)) throw new TooLate();
        const file = await keptFiles.get(key);
        if (!file && drafts.has(key)) throw new HttpError("unknown", NOT_KEPT[msgType]);
        return file && UploadUtils.uploadIM(file, said.folder ?? "0", `${said.msgTimestamp}-${key}`, transfer);
      },
      post: (url) => {
        one.file = { ...said, url };
        keep(); // the server knows it again if it says the same
        const filename = url.slice(url.lastIndexOf("/") + 1);
        return msgType === "img"
          ? ChatApi.sendImageMessage({ filename, url, width, height }, address)
          : ChatApi.sendAudioMessage({ filename, url, length }, address);
      },
    });
    void this.showFile(key);
    if ((await isOver) || outbox.isOwn) drafts.end(one, await isOver);
  }

  /** What could not be sent stands where it did, once the messages around it are there. */
  showFailed() {
    const { argModel, history, own } = this.chat;
    for (const { key, at, text, file } of drafts.failed(argModel.targetUserId)) {
      const msgTimestamp = file?.msgTimestamp || at || history.timeOfNext();
      if (msgTimestamp < history.since) continue;
      history.addLocal(own(file ?? { msgType: "txt", text, msgTimestamp }), key);
      history.fail(key);
      if (file) void this.showFile(key);
    }
  }

  /** Asks what becomes of what could not be sent: another try, which may be refused like the last one, or none. */
  async decide(message: ChatDetailRecordItemModel) {
    const { argModel, history } = this.chat;
    const choice = await chooseAction("发送失败", [
      ["again", "重新发送"],
      ["delete", "删除"],
    ]);
    if (!choice) return;
    const key = history.keyOf(message);
    const one = drafts.failed(argModel.targetUserId).find((failed) => failed.key === key);
    if (choice === "again" && one) {
      const { address, text, file } = one;
      return void (await (file ? this.sendFile({ key, address }, file) : this.sendText({ key, address, text })));
    }
    history.withdraw(key);
    if (one) drafts.end(one, true); // else another window has seen to it
  }

  /** From its bytes on this phone, for as long as the chat is open. */
  private async showFile(key: string) {
    const { history, outbox, page } = this.chat;
    const isShown = history.list.rows.some(({ msgId, url }) => msgId === key && url);
    const file = isShown ? null : await keptFiles.get(key);
    if (!file) return;
    const url = URL.createObjectURL(file);
    history.change(key, { url });
    page?.whileOpen(() => outbox.isBusy || URL.revokeObjectURL(url));
  }
}
