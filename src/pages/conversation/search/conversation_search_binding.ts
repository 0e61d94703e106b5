/*
 * Joins the conversation search page to its logic class in one exported binding.
 */
import { binding } from "@/core/layer";
import { ConversationSearchLogic } from "./conversation_search_logic";
import { ConversationSearchPage } from "./conversation_search_view";

export const ConversationSearchBinding = binding(ConversationSearchPage, ConversationSearchLogic);
