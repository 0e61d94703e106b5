/*
 * Joins the list of recent messages and its controller into one page.
 */
import { binding } from "@/core/layer";
import { ChatNearRecordController } from "./chat_near_record_controller";
import { ChatNearRecordView } from "./chat_near_record_view";

export const ChatNearRecordBinding = binding(ChatNearRecordView, ChatNearRecordController);
