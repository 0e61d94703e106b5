/*
 * Binds the invoice's detail page to the logic that loads it.
 */
import { binding } from "@/core/layer";
import { InvoiceDetailLogic } from "./invoice_detail_logic";
import { InvoiceDetailPage } from "./invoice_detail_view";

export const InvoiceDetailBinding = binding(InvoiceDetailPage, InvoiceDetailLogic);
