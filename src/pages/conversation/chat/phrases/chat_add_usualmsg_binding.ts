/*
 * Pairs the page for writing a phrase with its controller.
 */
import { binding } from "@/core/layer";
import { ChatAddUsualMsgController } from "./chat_add_usualmsg_controller";
import { ChatAddUsualMsgView } from "./chat_add_usualmsg_view";

export const ChatAddUsualMsgBinding = binding(ChatAddUsualMsgView, ChatAddUsualMsgController);
