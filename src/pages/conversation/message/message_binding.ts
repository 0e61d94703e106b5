/*
 * Pairs MessagePage with MessageLogic by means of the core's `binding`.
 */
import { binding } from "@/core/layer";
import { MessageLogic } from "./message_logic";
import { MessagePage } from "./message_view";

export const MessageBinding = binding(MessagePage, MessageLogic);
