import dayjs from "dayjs";
import type { PayType } from "../../src/common/pay_type.ts";
import { DAY } from "../clock.ts";
import { type Backend, type Caller, refuse } from "../kit.ts";
import { randomDigits, secret } from "../secret.ts";
import { balanceOf, hasCome, moveCoins, tellOwner } from "./coins.ts";
import { type Invoice, type InvoiceWishes, NOBODY, type Order } from "./world.ts";

/** One yuan buys one 岚豆. The amounts are those that the App Store knows. */
export const PRODUCTS = [6, 18, 30, 68, 128, 298, 648].map((price, nth) => ({
  id: nth + 1,
  title: `${price}岚豆`,
  appleProductId: `com.velmora.landou.${price}`,
  price,
  dou: price,
}));

/** The services may tell of a payment that late: what isn't paid by then ends. */
const STAYS_OPEN = 30 * DAY;

export const productOf = ({ productId }: Pick<Order, "productId">) => PRODUCTS.find(({ id }) => id === productId)!;

/** The payment services know each payment, in or out, by a number of its own. */
export const numberFor = (id: number, at: number) => `${dayjs(at).format("YYYYMMDDHHmmss")}${id}`;

/** Recharges. Each is credited once, however often and whenever the news of its payment comes. */
export class Orders {
  constructor(private readonly backend: Backend) {}

  make(me: Caller, productId: number, payType: PayType): Order {
    const { backend } = this;
    const product = PRODUCTS.find(({ id }) => id === productId) ?? refuse("该商品已下架");
    backend.measures.records.take(me.account.id);
    const id = backend.nextId();
    const at = backend.clock.now();
    backend.world.coins.orders.deleteOver("ends", at);
    return backend.world.coins.orders.set(id, {
      id,
      number: numberFor(id, at),
      userId: me.account.id,
      productId,
      price: product.price,
      dou: product.dou,
      payType,
      at,
      ticket: secret(),
      ends: at + STAYS_OPEN,
      paidAt: null,
      refusedAt: null,
      refundedAt: null,
      invoiceId: null,
    });
  }

  /** One of the caller's, by the number that the payment services know. */
  mine(me: Caller, number: string): Order {
    const order = this.backend.world.coins.orders.where("number", number)[0];
    return order?.userId === me.account.id ? order : refuse("订单不存在");
  }

  isPaid = ({ id, paidAt }: Readonly<Order>): boolean =>
    paidAt !== null &&
    (paidAt <= this.backend.clock.now() ||
      this.backend.world.coins.movements.where("of", id).every((one) => hasCome(this.backend, one)));

  /** What somebody has paid for, the latest first. */
  paidBy({ account }: Caller): Readonly<Order>[] {
    const paid = this.backend.world.coins.orders.peekNewest("userId", account.id).filter(this.isPaid);
    return paid.sort((a, b) => b.paidAt! - a.paidAt! || b.id - a.id);
  }

  /** Whoever has paid gets what they paid for, also when it was refused before. */
  pay(order: Order, at = this.backend.clock.now()): void {
    if (order.paidAt !== null && (this.isPaid(order) || at >= order.paidAt)) return;
    this.takeBack(order); // it was still on its way
    Object.assign(order, { paidAt: at, refusedAt: null, ends: null });
    moveCoins(this.backend, order.userId, order.dou, "deposit", order.id, at);
  }

  reject(order: Order): void {
    if (this.isPaid(order)) return;
    this.takeBack(order);
    order.refusedAt = this.backend.clock.now();
    tellOwner(this.backend, order.userId);
  }

  /** What was on its way doesn't come. */
  private takeBack(order: Order): void {
    const { movements } = this.backend.world.coins;
    for (const { id } of movements.where("of", order.id)) movements.delete(id);
    order.paidAt = null;
    order.ends = this.backend.clock.now() + STAYS_OPEN;
  }

  /** Only what has not been spent goes back; of somebody who is gone, what came after them. */
  canRefund = (order: Readonly<Order>): boolean =>
    this.isPaid(order) &&
    order.refundedAt === null &&
    (order.isLate ?? balanceOf(this.backend, order.userId) >= order.dou);

  /** An account is closed by the operator: what it has not spent waits to be given back. */
  oweUnspent(userId: number): void {
    let left = balanceOf(this.backend, userId);
    for (const order of this.backend.world.coins.orders.where("userId", userId).reverse()) {
      if (!this.canRefund(order) || order.dou > left) continue;
      order.isLate = true;
      left -= order.dou;
    }
  }

  /** An invoice for it holds no longer. */
  refund(order: Order): void {
    if (!this.canRefund(order)) return;
    order.refundedAt = this.backend.clock.now();
    moveCoins(this.backend, order.userId, -order.dou, "withdrawal", order.id);
    this.voidInvoice(order.invoiceId ?? 0);
  }

  /** Asks for one invoice for several orders of one person. */
  invoice(paid: readonly Order[], wishes: InvoiceWishes): Invoice {
    const id = this.backend.nextId();
    for (const order of paid) order.invoiceId = id;
    return this.backend.world.coins.invoices.set(id, {
      id,
      userId: paid[0]!.userId,
      at: this.backend.clock.now(),
      orderIds: paid.map(({ id }) => id),
      amount: paid.reduce((sum, { price }) => sum + price, 0),
      ...wishes,
      issued: null,
      isVoid: false,
    });
  }

  /** They stay in the books, without the person. What a company has asked for is still issued to it. */
  async forget(userId: number): Promise<void> {
    const { store, world } = this.backend;
    const { orders, invoices } = world.coins;
    for await (const [key, invoice] of store.each(invoices, "userId", userId)) {
      invoice.userId = NOBODY;
      if (invoice.issued) forgetApplicant(invoice);
      else if (invoice.headerType === 1) invoices.delete(key);
    }
    for await (const [, order] of store.each(orders, "userId", userId)) {
      if (!invoices.has(order.invoiceId ?? 0)) order.invoiceId = null;
      Object.assign(order, { userId: NOBODY, isLate: order.isLate ?? !this.isPaid(order) });
    }
  }

  issueInvoice(id: number): void {
    const invoice = this.backend.world.coins.invoices.get(id);
    if (!invoice) return;
    invoice.issued ??= { number: randomDigits(8), code: `0${randomDigits(11)}` };
    if (invoice.userId === NOBODY) forgetApplicant(invoice);
    tellOwner(this.backend, invoice.userId);
  }

  /** What is paid for all the same may stand on another one. */
  voidInvoice(id: number): void {
    const { invoices, orders } = this.backend.world.coins;
    const invoice = invoices.get(id);
    if (!invoice) return;
    invoice.isVoid = true;
    for (const orderId of invoice.orderIds) {
      const order = orders.get(orderId);
      if (order) order.invoiceId = null;
    }
    tellOwner(this.backend, invoice.userId);
  }
}

/** It names the company that it was made out to, and nobody else. */
function forgetApplicant(invoice: Invoice): void {
  Object.assign(invoice, { email: "", companyPhone: "", remark: "" });
  if (invoice.headerType === 1) Object.assign(invoice, { header: "", taxNumber: "" });
}
