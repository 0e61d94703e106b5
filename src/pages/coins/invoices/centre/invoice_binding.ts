/*
 * Binds the invoice centre's page to its logic.
 */
import { binding } from "@/core/layer";
import { InvoiceLogic } from "./invoice_logic";
import { InvoicePage } from "./invoice_view";

export const InvoiceBinding = binding(InvoicePage, InvoiceLogic);
