/*
 * Puts the state of an application into one coloured word.
 */
import type { InvoiceDetailModel } from "@/model/invoice";
import { InvoiceStatus } from "@/shared/codes";

/** Where an application stands. */
export const InvoiceState = ({ status, refusedFor }: Pick<InvoiceDetailModel, "status" | "refusedFor">) => {
  // A reason for refusal outranks the status, so it is looked at first. A missing or other status
  // ends as waiting.
  if (refusedFor) return <span className="shrink-0 text-brand">未通过</span>;
  if (status === InvoiceStatus.issued) return <span className="shrink-0 text-[#23C61B]">已开票</span>;
  if (status === InvoiceStatus.void) return <span className="shrink-0 text-ink-faint">已作废</span>;
  return <span className="shrink-0 text-[#FB9233]">待开票</span>;
};
