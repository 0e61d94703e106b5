import type { Logic } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import { InvoiceApi } from "@/net/apis/invoice_api";
import { recordsPageOf } from "@/net/list_reply";

/** The invoices that were asked for. */
export class InvoiceHistoryLogic implements Logic {
  readonly invoices = new PagedList(
    (page) => recordsPageOf(InvoiceApi.getInvoiceHistoryList(page)),
    ({ invoiceRecordId }) => invoiceRecordId,
  );

  /** One may have been issued meanwhile. */
  onUncovered() {
    void this.invoices.renew();
  }
}
