/*
 * Ties the page of the job seeker's past records to the logic behind it.
 */
import { binding } from "@/core/layer";
import { CommunicationHistoryLogic } from "./communication_history_logic";
import { CommunicationHistoryPage } from "./communication_history_view";

export const CommunicationHistoryBinding = binding(CommunicationHistoryPage, CommunicationHistoryLogic);
