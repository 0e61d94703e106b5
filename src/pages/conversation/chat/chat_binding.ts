/*
 * Ties the chat's view to its two controllers, the sending one listed first.
 */
import { binding } from "@/core/layer";
import { ChatController } from "./chat_controller";
import { ChatSendController } from "./chat_send_controller";
import { ChatView } from "./chat_view";

export const ChatViewBinding = binding(ChatView, ChatSendController, ChatController);
