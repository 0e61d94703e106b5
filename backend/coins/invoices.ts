/*
 * Answers a signed-in user's requests about invoices: which paid orders still have yuan to
 * invoice, applying for one invoice over several of them, and looking up earlier applications. The
 * amounts come from `Orders`, which keeps track of what is billed or tied up in red envelopes; the
 * routes check input and shape rows. An application is checked against the same list that the
 * order route shows, then stored by `orders.invoice`.
 */
import { HeaderType, InvoiceStatus } from "../../src/shared/codes.ts";
import { latin, matchEmail } from "../../src/shared/latin.ts";
import { stamp } from "../clock.ts";
import { Api } from "../contract.ts";
import { read } from "../input.ts";
import { type Backend, caller, mine, ok, refuse } from "../kit.ts";
import { readPage, recordsPage } from "../paging.ts";
import type { DeepReadonly } from "../store/table.ts";
import { type Fee, feeOn, Orders, productOf } from "./orders.ts";
import type { Invoice } from "./world.ts";

/**
 * Counted after duplicates are dropped. The refusal text below repeats the number, so change both
 * together.
 */
const MOST = 200;

/**
 * Void wins over issued: an invoice that has its number and was voided later shows as void. 1
 * stands for neither.
 */
const statusOf = ({ issued, isVoid }: DeepReadonly<Invoice>) =>
  isVoid ? InvoiceStatus.void : issued ? InvoiceStatus.issued : 1;

/**
 * What is neither billed before nor in `fee` is held by red envelopes. With a price of 30, 10
 * billed earlier and a fee of 15, `inRedEnvelopes` is 5 and `totalFee` is 1500.
 */
const orderRow = (invoiceStatus: 0 | 1, { order, fee, billed }: Fee) => ({
  id: order.id,
  title: productOf(order).title,
  totalFee: fee * 100,
  totalFeeYuan: fee,
  inRedEnvelopes: order.price - fee - billed,
  billed,
  createTime: stamp(order.paidAt!),
  invoiceStatus,
});

/** Invoices for recharges; each yuan of them can be on one. */
export function invoiceRoutes(backend: Backend): Api {
  const { orders: all, invoices } = backend.world.coins;
  const orders = new Orders(backend);
  const api = new Api();

  api.post("/payment/invoiceRecord/getInvoiceOrderList", async (c) => {
    const found = orders.toInvoice(caller(backend, c));
    return ok(recordsPage(found, readPage(await read(c)), (one) => orderRow(0, one)));
  });

  api.post("/payment/invoiceRecord/applyInvoice", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    // Without the set, [7, 7] would count as two ids but match one open order, and be refused
    // below.
    const ids = [...new Set(input.texts("orderIds").map(Number))];
    if (ids.length === 0) refuse("请选择需要开发票的订单");
    if (ids.length > MOST) refuse("每次最多200单");
    const chosen = ids.map((id) => mine(me, all, id, "订单不存在"));
    // `toInvoice` leaves out orders that are unpaid, refunded or have no yuan left, so a shorter
    // list means that at least one id can't be invoiced.
    const open = orders.toInvoice(me).filter(({ order }) => ids.includes(order.id));
    if (open.length < ids.length) refuse("部分订单已退款或已申请开票，请重新选择");
    const amount = open.reduce((sum, { fee }) => sum + fee, 0);
    if (input.int("amount", amount) !== amount) refuse("订单的可开票金额已变化，请重新选择"); // a red envelope went out meanwhile
    const headerType = input.int("headerType");
    if (headerType !== HeaderType.personal && headerType !== HeaderType.company) refuse("请选择抬头类型");
    const email = latin(input.text("email", undefined, 100));
    if (!matchEmail(email)) refuse("请输入正确的电子邮箱");
    const ofCompany = (key: Parameters<typeof input.text>[0]) =>
      headerType === HeaderType.company ? input.text(key, "", 100) : "";
    // `invoice` works the fees out again. Nothing is awaited since `toInvoice`, so they equal the
    // checked ones; an await in between could let another request bill the same orders first.
    orders.invoice(chosen, {
      headerType,
      header: input.text("headerContent", undefined, 100),
      taxNumber: latin(input.text("taxpayerIdentificationNumber", undefined, 30)),
      email,
      companyAddress: ofCompany("companyAddress"),
      companyPhone: ofCompany("companyPhone"),
      companyBank: ofCompany("companyBank"),
      companyBankAccount: latin(ofCompany("companyBankAccount")),
      remark: ofCompany("remark"),
    });
    return ok();
  });

  api.get("/payment/invoiceRecord/getInvoiceRecordList", async (c) => {
    const found = invoices.peekWhere("userId", caller(backend, c).account.id);
    return ok(
      recordsPage(found.reverse(), readPage(await read(c)), (invoice) => ({
        invoiceRecordId: invoice.id,
        invoiceType: String(invoice.headerType),
        invoiceHeader: invoice.header,
        applyTime: stamp(invoice.at),
        invoiceNumber: invoice.issued?.number ?? null,
        invoiceCode: invoice.issued?.code ?? null,
        status: statusOf(invoice),
        refusedFor: invoice.refusedFor ?? null,
      })),
    );
  });

  api.get("/payment/invoiceRecord/getInvoiceRecordDetail", async (c) => {
    const me = caller(backend, c);
    const invoice = mine(me, invoices, (await read(c)).int("id"), "发票不存在");
    // The rows use the fees stored with the invoice, not today's, and an order without a stored
    // fee counts with its full price. Orders that no longer exist are left out.
    return ok({
      headerType: invoice.headerType,
      headerContent: invoice.header,
      taxpayerIdentificationNumber: invoice.taxNumber,
      content: "信息技术服务*网络招聘费",
      amount: invoice.amount,
      email: invoice.email,
      companyAddress: invoice.companyAddress,
      companyPhone: invoice.companyPhone,
      companyBank: invoice.companyBank,
      companyBankAccount: invoice.companyBankAccount,
      remark: invoice.remark,
      invoiceNumber: invoice.issued?.number ?? null,
      invoiceCode: invoice.issued?.code ?? null,
      invoiceUrl: null,
      status: statusOf(invoice),
      refusedFor: invoice.refusedFor ?? null,
      orderList: invoice.orderIds
        .flatMap((id) => all.peek(id) ?? [])
        .map((order) => orderRow(invoice.isVoid ? 0 : 1, feeOn(invoice, order))),
    });
  });

  return api;
}
