import { NotYetBinding } from "@/pages/not_yet/not_yet_binding";

export const InvoiceBinding = NotYetBinding;
