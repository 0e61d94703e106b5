/*
 * Connects the job seeker's message page to the logic that keeps its chosen tab.
 */
import { binding } from "@/core/layer";
import { ConversationLogic } from "./conversation_logic";
import { ConversationPage } from "./conversation_view";

export const ConversationBinding = binding(ConversationPage, ConversationLogic);
