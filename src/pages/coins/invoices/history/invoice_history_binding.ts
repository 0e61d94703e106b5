/*
 * Pairs the list of invoice applications with the logic that loads it.
 */
import { binding } from "@/core/layer";
import { InvoiceHistoryLogic } from "./invoice_history_logic";
import { InvoiceHistoryPage } from "./invoice_history_view";

export const InvoiceHistoryBinding = binding(InvoiceHistoryPage, InvoiceHistoryLogic);
