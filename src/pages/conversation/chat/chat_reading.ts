import { makeAutoObservable } from "mobx";
import { MessageManager } from "@/controller/message_manager";
import { navigator } from "@/core/navigator";
import { pause } from "@/core/pause";
import type { ChatDetailRecordItemModel } from "@/model/chat/chat_detail_record_model";
import { MessageApi } from "@/net/apis/message_api";
import { device } from "@/platform/device/device";
import { phoneNotices } from "@/platform/notices/phone_notices";
import type { ChatSendController } from "./chat_send_controller";

/** What the other side says in this time is read in one go. */
const TOGETHER = 300;

/** How far the user has read a chat. The other side sees it, and the badges of the app count what is left. */
export class ChatReading {
  /** The newest messages are in sight, not those of earlier on. */
  private isAtEnd = true;
  private isDue = false;

  constructor(private readonly chat: ChatSendController) {
    makeAutoObservable<this, "chat">(this, { chat: false }, { autoBind: true });
  }

  /** What the other side has said since the user has looked. */
  get unread(): readonly ChatDetailRecordItemModel[] {
    const { history, isMine } = this.chat;
    const { rows } = history.list;
    const isRead = (message: ChatDetailRecordItemModel) => message.isAckRead === 1 && !isMine(message);
    return rows.slice(rows.findLastIndex(isRead) + 1).filter((message) => !isMine(message));
  }

  /** Marks as read what is on the screen: neither a covered chat, nor who reads further up, has seen what is new. */
  async read() {
    const { unread, isAtEnd } = this;
    const { userInfo, argModel, page, history } = this.chat;
    const [own, peer] = [userInfo?.hxUname, argModel.targetHxId];
    if (!own || !peer || unread.length === 0 || !isAtEnd || navigator.page !== page || !device.isWatched()) return;
    const reply = await MessageApi.readMessageChatDetail(own, peer).catch(() => null);
    if (reply?.isSuccess) history.markRead(unread.map(({ msgId }) => msgId));
    void phoneNotices.remove((about) => about === `chat-${history.sessionId}`);
    void MessageManager.getUnReadCount();
  }

  async readSoon() {
    if (this.isDue) return;
    this.isDue = true;
    await pause(TOGETHER);
    this.isDue = false;
    await this.read();
  }

  /** The user has come to the newest messages, or has left them for earlier ones. */
  follows(isAtEnd: boolean) {
    this.isAtEnd = isAtEnd;
    void this.read();
  }
}
