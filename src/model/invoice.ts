import { anyText, decimal, id, int, record } from "@/core/record";
import { listOf } from "./fields";
import { recordsPage } from "./pages";

/** A recharge, as an invoice has it. */
export class InvoiceOrder extends record({
  id,
  title: anyText,
  totalFee: int, // in fen, as far as an invoice is over it
  totalFeeYuan: int,
  inRedEnvelopes: int, // yuan of the recharge that are no fee
  billed: int, // yuan of it that earlier invoices are over
  createTime: anyText,
  invoiceStatus: int, // 0 without an invoice
}) {}

export class InvoiceOrderListModel extends record(recordsPage(() => InvoiceOrder)) {}

export class InvoiceHistoryListModelRecord extends record({
  invoiceRecordId: id,
  invoiceType: anyText, // `HeaderType`
  invoiceHeader: anyText,
  applyTime: anyText,
  invoiceNumber: anyText,
  invoiceCode: anyText,
  status: int, // `InvoiceStatus`
  refusedFor: anyText, // why it was never issued; it is void then
}) {}

export class InvoiceHistoryListModel extends record(recordsPage(() => InvoiceHistoryListModelRecord)) {}

export class InvoiceDetailModel extends record({
  headerType: int,
  headerContent: anyText,
  taxpayerIdentificationNumber: anyText,
  content: anyText,
  amount: decimal, // yuan
  email: anyText,
  companyAddress: anyText,
  companyPhone: anyText,
  companyBank: anyText,
  companyBankAccount: anyText,
  remark: anyText,
  invoiceNumber: anyText, // begins with zeros, or is too long for a number
  invoiceCode: anyText,
  invoiceUrl: anyText,
  status: int,
  refusedFor: anyText,
  orderList: listOf(() => InvoiceOrder),
}) {}
