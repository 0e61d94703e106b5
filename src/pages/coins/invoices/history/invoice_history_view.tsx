/*
 * Draws the invoice applications as a paged list of cards. The list belongs to the logic; a card
 * merely reads its record and shows what suits the status. A tap opens the detail page and hands
 * over the whole record as its model.
 */
import { observer } from "mobx-react-lite";
import { navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { InvoiceHistoryListModelRecord } from "@/model/invoice";
import { HeaderType, InvoiceStatus } from "@/shared/codes";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { InvoiceState } from "../invoice_state";
import { InvoiceHistoryLogic } from "./invoice_history_logic";

export const InvoiceHistoryPage = observer(() => (
  <Page title="开票记录" isGrey scrolls={false}>
    <PagedListView list={useLogic(InvoiceHistoryLogic).invoices} className="px-12 pt-4">
      {(invoice) => <InvoiceCard invoice={invoice} />}
    </PagedListView>
  </Page>
));

/**
 * The grey box depends on the status. An issued invoice shows its code, or its number when there
 * is no code, and an empty text when there is neither. Below issued, the expected time is shown,
 * and a missing status counts as 0 for that. A record with status 1 and no refusal therefore shows
 * the time of application and the seven working days.
 */
const InvoiceCard = ({ invoice }: { invoice: InvoiceHistoryListModelRecord }) => {
  const { invoiceType, invoiceHeader, applyTime, invoiceNumber, invoiceCode, status, refusedFor } = invoice;
  return (
    <button
      type="button"
      className="presses-row mb-10 block w-full rounded-12 bg-white p-16 text-left"
      onClick={() => navigator.open("/job_management/me/invoice_detail", { model: invoice })}
    >
      <span className="flex items-baseline justify-between gap-12 text-14">
        <span className="truncate text-17 font-medium">
          电子普票({invoiceType === String(HeaderType.personal) ? "个人" : "企业"})
        </span>
        <InvoiceState status={status} refusedFor={refusedFor} />
      </span>
      <span className="mt-4 block truncate text-14 text-ink-faint">{invoiceHeader}</span>
      <span className="mt-12 block rounded-8 bg-[#F8F8F8] px-12 py-10 text-13 leading-22 text-ink-soft">
        <span className="block">申请时间: {DateTimeUtils.getYYYYMMDDHHmm(applyTime)}</span>
        {status === InvoiceStatus.issued &&
          (invoiceCode ? `发票代码: ${invoiceCode}` : `发票号码: ${invoiceNumber ?? ""}`)}
        {refusedFor && `原因: ${refusedFor}`}
        {(status ?? 0) < InvoiceStatus.issued && "预计开出: 提交申请后7个工作日内"}
      </span>
    </button>
  );
};

export const InvoiceHistoryBinding = binding(InvoiceHistoryPage, InvoiceHistoryLogic);
