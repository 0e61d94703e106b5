/*
 * Pairs the page that manages the phrases with its controller.
 */
import { binding } from "@/core/layer";
import { ChatManageUsualMsgController } from "./chat_manage_usualmsg_controller";
import { ChatManageUsualMsgView } from "./chat_manage_usualmsg_view";

export const ChatManageUsualMsgBinding = binding(ChatManageUsualMsgView, ChatManageUsualMsgController);
