/*
 * Joins the page that lists complaint reasons to the logic that loads them.
 */
import { binding } from "@/core/layer";
import { ChatReportLogic } from "./chat_report_logic";
import { ChatReportPage } from "./chat_report_view";

export const ChatReportBinding = binding(ChatReportPage, ChatReportLogic);
