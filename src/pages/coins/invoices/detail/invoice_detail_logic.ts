/*
 * Loads one invoice and loads it again while the page is open, as the user's records change. Until
 * then known offers what the history's entry already holds, in the same model, so both can be
 * drawn alike.
 */
import { followOwnRecord } from "@/controller/follow_own_record";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { InvoiceDetailModel } from "@/model/invoice";
import { granted } from "@/net/api_response";
import { InvoiceApi } from "@/net/apis/invoice_api";

export class InvoiceDetailLogic implements Logic {
  page!: PageOf<"/job_management/me/invoice_detail">;
  readonly invoice = new Loaded(() => granted(InvoiceApi.getInvoiceDetail(this.page.args.model.invoiceRecordId ?? 0)));

  onInit() {
    this.page.whileOpen(followOwnRecord(this.invoice.load)); // it may be issued by now
  }

  /** What the history has told of it. */
  get known(): InvoiceDetailModel {
    // The type is turned into a number here, to be compared with HeaderType.
    const { invoiceType, invoiceHeader, invoiceNumber, invoiceCode, status, refusedFor } = this.page.args.model;
    return new InvoiceDetailModel({
      headerType: Number(invoiceType),
      headerContent: invoiceHeader,
      invoiceNumber,
      invoiceCode,
      status,
      refusedFor,
    });
  }
}
