/*
 * Lists the recharges that can still be invoiced, sends the request for an invoice and looks up
 * those made before. The ids of the recharges go into the request as one string, and an id from
 * the history leads to the detail.
 */
import { InvoiceDetailModel, InvoiceHistoryListModel, InvoiceOrderListModel } from "@/model/invoice";
import type { HeaderType } from "@/shared/codes";
import { emptyMap, get, post, read } from "../operation";
import { userId } from "./user_api";

const INVOICES = "/payment/invoiceRecord";

/** What is asked for; the last five only for a company. */
export interface InvoiceRequest {
  amount: number;
  email: string;
  headerContent: string;
  headerType: HeaderType;
  /** Joined by ",". */
  orderIds: string;
  taxpayerIdentificationNumber: string;
  companyAddress?: string;
  companyBank?: string;
  companyBankAccount?: string;
  companyPhone?: string;
  remark?: string;
}

export const InvoiceApi = {
  /** Recharges without an invoice. */
  getInvoiceOrderList: (pageNum: number, pageSize = 10) =>
    post(`${INVOICES}/getInvoiceOrderList`, { invoiceStatus: [0], pageNum, pageSize }, read(InvoiceOrderListModel)),
  // The spread stands before userId, so the signed-in user's id wins over one that the passed
  // object might carry.
  applyInvoice: (request: InvoiceRequest) =>
    post(`${INVOICES}/applyInvoice`, { ...request, userId: userId() }, emptyMap),
  getInvoiceHistoryList: (pageNum: number) =>
    get(`${INVOICES}/getInvoiceRecordList`, { userId: userId(), pageNum, pageSize: 10 }, read(InvoiceHistoryListModel)),
  getInvoiceDetail: (id: number) =>
    get(`${INVOICES}/getInvoiceRecordDetail`, { id }, read(InvoiceDetailModel, { guard: "required" })),
};
