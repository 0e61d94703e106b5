/*
 * Joins the chat settings page to its logic class in one binding.
 */
import { binding } from "@/core/layer";
import { ChatSetLogic } from "./chat_set_logic";
import { ChatSetPage } from "./chat_set_view";

export const ChatSetBinding = binding(ChatSetPage, ChatSetLogic);
