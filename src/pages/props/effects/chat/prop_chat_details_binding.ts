/*
 * Joins the page on what a chat card has brought to its logic.
 */
import { binding } from "@/core/layer";
import { PropChatDetailsLogic } from "./prop_chat_details_logic";
import { PropChatDetailsPage } from "./prop_chat_details_view";

export const PropChatDetailsBinding = binding(PropChatDetailsPage, PropChatDetailsLogic);
