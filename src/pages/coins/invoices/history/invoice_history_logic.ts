/*
 * Holds the paged list of invoice applications and reloads it silently, both through
 * followOwnRecord while the page is open and when the page is uncovered again. Rows are told apart
 * by their invoiceRecordId.
 */
import { followOwnRecord } from "@/controller/follow_own_record";
import type { Layer, Logic } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import { InvoiceApi } from "@/net/apis/invoice_api";
import { recordsPageOf } from "@/net/list_reply";

/** The invoices that were asked for. */
export class InvoiceHistoryLogic implements Logic {
  page!: Layer;
  readonly invoices = new PagedList(
    (page) => recordsPageOf(InvoiceApi.getInvoiceHistoryList(page)),
    ({ invoiceRecordId }) => invoiceRecordId,
  );

  onInit() {
    this.page.whileOpen(followOwnRecord(() => this.invoices.refreshSilently()));
  }

  /** One may have been issued meanwhile. */
  onUncovered() {
    void this.invoices.refreshSilently();
  }
}
