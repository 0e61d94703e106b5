/*
 * Binds the invoice form to the logic that checks and sends it.
 */
import { binding } from "@/core/layer";
import { InvoiceApplyEditLogic } from "./invoice_apply_edit_logic";
import { InvoiceApplyEditView } from "./invoice_apply_edit_view";

export const InvoiceApplyEditBinding = binding(InvoiceApplyEditView, InvoiceApplyEditLogic);
