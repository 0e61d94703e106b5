import { navigator } from "@/core/navigator";
import { type Conversation, ConversationList, chatOf } from "../message/conversation_list";

/** The chats with recruiters whom the job seeker has waved away. */
export class NotInterestedLogic {
  readonly list = new ConversationList({ msgType: "notInterested" });

  /** From the chat the way leads back to the message tab. */
  onTap = (row: Conversation) => void navigator.replace("/jobhunter/chat/chat_view", { arg: chatOf(row) });
}
