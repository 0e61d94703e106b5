import { find } from "@/core/navigator";
import { ChatHistory } from "../chat_history";
import { ChatSendController } from "../chat_send_controller";

/** What has been written in a chat of late. */
export class ChatNearRecordController {
  /** The chat that it was opened from. */
  readonly chat = find(ChatSendController);
  readonly history = new ChatHistory({ msgType: "txt", pageSize: 15 });

  constructor() {
    this.history.sessionId = this.chat.history.sessionId;
  }
}
