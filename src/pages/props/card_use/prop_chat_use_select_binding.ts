/*
 * Joins the page for using a chat card to its logic.
 */
import { binding } from "@/core/layer";
import { ChatCardUseLogic } from "./chat_card_use_logic";
import { ChatCardUsePage } from "./chat_card_use_view";

export const PropChatUseSelectBinding = binding(ChatCardUsePage, ChatCardUseLogic);
