/*
 * Pairs the evidence form with the logic that holds its text and pictures.
 */
import { binding } from "@/core/layer";
import { ChatReportEvidenceLogic } from "./chat_report_evidence_logic";
import { ChatReportEvidencePage } from "./chat_report_evidence_view";

export const ChatReportEvidenceBinding = binding(ChatReportEvidencePage, ChatReportEvidenceLogic);
