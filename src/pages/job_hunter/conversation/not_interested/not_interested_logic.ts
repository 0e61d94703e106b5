import type { Logic } from "@/core/layer";
import { navigator, type PageOf } from "@/core/navigator";
import { type Conversation, ConversationList, chatOf } from "../message/conversation_list";

/** The chats with recruiters whom the job seeker has waved away. */
export class NotInterestedLogic implements Logic {
  page!: PageOf<"/jobhunter/conversation/not_interested">;
  readonly list = new ConversationList({ msgType: "notInterested" });

  onInit() {
    this.list.follow(this.page);
  }

  /** From the chat the way leads back to the message tab. */
  onTap = (row: Conversation) => void navigator.replace("/jobhunter/chat/chat_view", { arg: chatOf(row) });
}
