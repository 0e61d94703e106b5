/*
 * Pairs the communication history page with the class that loads and sifts its talents.
 */
import { binding } from "@/core/layer";
import { RecruiterCommunicationHistoryLogic } from "./recruiter_communication_history_logic";
import { RecruiterCommunicationHistoryPage } from "./recruiter_communication_history_view";

export const RecruiterCommunicationHistoryBinding = binding(
  RecruiterCommunicationHistoryPage,
  RecruiterCommunicationHistoryLogic,
);
