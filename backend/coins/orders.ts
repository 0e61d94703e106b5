import dayjs from "dayjs";
import { HeaderType, NoticeType } from "../../src/shared/codes.ts";
import { PayType } from "../../src/shared/pay_type.ts";
import { joined, ours, type Sentence, say } from "../../src/shared/sentence.ts";
import { AccountStatus } from "../account/world.ts";
import { DAY, day } from "../clock.ts";
import { type Backend, type Caller, refuse } from "../kit.ts";
import { countedAs } from "../rate_limits.ts";
import { randomDigits, secret } from "../secret.ts";
import type { DeepReadonly } from "../store/table.ts";
import { notify } from "../support/notices.ts";
import { balanceOf, isBooked, moveCoins, pushBalance } from "./coins.ts";
import { type Invoice, type InvoiceWishes, type Movement, NOBODY, type Order } from "./world.ts";

/** One yuan buys one 岚豆. Each amount is one that the App Store knows, and has an id of its own, which orders keep. */
const PRICES = { 1: 6, 2: 18, 3: 30, 4: 68, 5: 128, 6: 298, 7: 648 };
export const PRODUCTS = Object.entries(PRICES).map(([id, price]) => ({
  id: Number(id),
  title: `${price}岚豆`,
  appleProductId: `com.velmora.landou.${price}`,
  price,
  dou: price,
}));

/** An unpaid order expires after this time; until then a payment may still be reported. */
const STAYS_OPEN = 30 * DAY;

export const productOf = ({ productId }: Pick<Order, "productId">) => PRODUCTS.find(({ id }) => id === productId)!;

/** The number of a payment for the payment services. */
export const numberFor = (id: number, at: number) => `${dayjs(at).format("YYYYMMDDHHmmss")}${id}`;

/** The part of a recharge, in yuan, that can be invoiced, or is. Earlier invoices are over what was `billed` before. */
export interface Fee {
  order: DeepReadonly<Order>;
  fee: number;
  billed: number;
}

export const feeOn = ({ fees, billed }: DeepReadonly<Invoice>, order: DeepReadonly<Order>): Fee => ({
  order,
  fee: fees?.[order.id] ?? order.price,
  billed: billed?.[order.id] ?? 0,
});

/** Recharges, refunds and invoices. Each payment is credited once, however often it is reported. */
export class Orders {
  constructor(private readonly backend: Backend) {}

  make(me: Caller, productId: number, payType: PayType): Order {
    const { backend } = this;
    const product = PRODUCTS.find(({ id }) => id === productId) ?? refuse("该商品已下架");
    const asked = payType === PayType.service && this.askedBefore(me, productId);
    if (asked) return asked;
    backend.limits.records.take(`orders ${countedAs(me.account)}`);
    const id = backend.nextId();
    const at = backend.clock.now();
    backend.world.coins.orders.deleteExpired("ends", at);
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
    });
  }

  /** Who pays the operator gets the order that waits for it already, on whichever phone. */
  private askedBefore(me: Caller, productId: number): Order | undefined {
    const open = this.unpaidBy(me).find((one) => one.productId === productId);
    return (
      open &&
      Object.assign(this.backend.world.coins.orders.get(open.id)!, { ends: this.backend.clock.now() + STAYS_OPEN })
    );
  }

  /** What somebody is to pay the operator for. */
  unpaidBy({ account }: Caller): DeepReadonly<Order>[] {
    const now = this.backend.clock.now();
    return this.backend.world.coins.orders
      .peekNewest("userId", account.id)
      .filter(({ payType, refusedAt }) => payType === PayType.service && refusedAt === null)
      .filter(({ ends }) => ends !== null && ends > now);
  }

  /** One of the caller's, by the number that the payment services know. */
  mine(me: Caller, number: string): Order {
    const order = this.backend.world.coins.orders.where("number", number)[0];
    return order?.userId === me.account.id ? order : refuse("订单不存在");
  }

  isPaid = ({ id, paidAt }: DeepReadonly<Order>): boolean =>
    paidAt !== null &&
    (paidAt <= this.backend.clock.now() ||
      this.backend.world.coins.movements.peekWhere("of", id).every((one) => isBooked(this.backend, one)));

  /** What somebody has paid for, the latest first. */
  paidBy({ account }: Caller): DeepReadonly<Order>[] {
    const paid = this.backend.world.coins.orders.peekNewest("userId", account.id).filter(this.isPaid);
    return paid.sort((a, b) => b.paidAt! - a.paidAt! || b.id - a.id);
  }

  /**
   * Whether money can still come for it: also after the operator has credited it by mistake, and taken that back. By hand, a refund
   * that wasn't sent can be taken back, too.
   */
  canBePaid = (order: DeepReadonly<Order>, isByHand = order.isPaidByHand === true): boolean =>
    !this.isPaid(order) || (isByHand && order.refundedAt !== null);

  /** Credits a payment, also of an order that was refused before. */
  pay(order: Order, at = this.backend.clock.now(), isByHand = false): void {
    const { paidAt } = order;
    const isKnown =
      !this.canBePaid(order, isByHand || order.isPaidByHand) ||
      (paidAt !== null && !this.isPaid(order) && at >= paidAt);
    if (!isByHand) delete order.isPaidByHand;
    else if (paidAt === null) order.isPaidByHand = true;
    if (isKnown) return;
    const wasTakenBack = order.refundedAt !== null;
    this.takeBack(order); // it was scheduled for later
    Object.assign(order, { paidAt: at, refusedAt: null, refundedAt: null, ends: null });
    delete order.neverCame;
    const buyer = this.backend.world.account.accounts.peek(order.userId);
    order.isLate = buyer?.status === AccountStatus.active ? undefined : true;
    const left = this.backend.world.coins.movements.sum("amount", "of", order.id); // older refunds left what was spent
    if (left < order.dou) moveCoins(this.backend, order.userId, order.dou - left, "deposit", order.id, at);
    if (this.isPaid(order) && (wasTakenBack || order.payType === PayType.service))
      this.tell(order.userId, say`岚豆充值已到账`, say`${nameOf(order)}已到账。`, this.voidedOver(order));
  }

  reject(order: Order): void {
    if (this.isPaid(order)) return;
    this.takeBack(order);
    order.refusedAt = this.backend.clock.now();
    pushBalance(this.backend, order.userId);
    if (order.payType === PayType.service)
      this.tell(order.userId, say`岚豆充值已取消`, say`${nameOf(order)}已取消。如有疑问，请联系客服。`);
  }

  /** Deletes a scheduled credit. */
  private takeBack(order: Order): void {
    const { movements } = this.backend.world.coins;
    for (const one of movements.where("of", order.id)) if (!isBooked(this.backend, one)) movements.delete(one.id);
    order.paidAt = null;
    order.ends = this.backend.clock.now() + STAYS_OPEN;
  }

  /** Only what isn't spent can be refunded; for a deleted account, only what was paid after that. */
  canRefund = (order: DeepReadonly<Order>): boolean =>
    this.isPaid(order) &&
    order.refundedAt === null &&
    (order.userId === NOBODY ? order.isLate === true : balanceOf(this.backend, order.userId) >= order.dou);

  /** For a banned account: its recharges, and any that are still paid, are refunded as far as its balance goes: `owed`. */
  oweUnspent(userId: number): void {
    const { orders } = this.backend.world.coins;
    for (const { id, refundedAt } of orders.peekWhere("userId", userId))
      if (refundedAt === null) orders.get(id)!.isLate = true;
  }

  /** What waits for a refund. Of a banned account's, the latest that its balance covers: red envelopes still come back to it. */
  owed(): ReadonlySet<number> {
    const balances = new Map<number, number>();
    const isCovered = ({ userId, dou }: DeepReadonly<Order>) => {
      const left = userId === NOBODY ? dou : (balances.get(userId) ?? balanceOf(this.backend, userId));
      balances.set(userId, dou > left ? left : left - dou);
      return dou <= left;
    };
    const late = this.backend.world.coins.orders.peekWhere("isLate", true);
    const paid = late.filter((one) => one.refundedAt === null && this.isPaid(one));
    return new Set(paid.reverse().flatMap((one) => (isCovered(one) ? one.id : [])));
  }

  /** The ban was lifted: what wasn't refunded can be spent again. */
  keepUnspent(userId: number): void {
    const { orders } = this.backend.world.coins;
    for (const { id, isLate, refundedAt } of orders.peekWhere("userId", userId))
      if (isLate && refundedAt === null) delete orders.get(id)!.isLate;
  }

  /** Its money may never have come, or be gone again by the payment service: that is taken back even if it is spent. */
  canTakeBack = (order: DeepReadonly<Order>): boolean =>
    order.userId !== NOBODY && order.refundedAt === null && this.isPaid(order);

  /** Refunds an order and voids its invoices. What was spent of it is owed from now on. */
  refund(order: Order, hasCome = true): void {
    const isCovered = this.canRefund(order);
    if (!isCovered && !this.canTakeBack(order)) return;
    const { userId, dou } = order;
    order.refundedAt = this.backend.clock.now();
    if (!hasCome) order.neverCame = true;
    moveCoins(this.backend, userId, -dou, "withdrawal", order.id);
    const voided = [...this.invoicesOver(order).map(this.invalidate), ...this.keepInvoicesTrue(userId)];
    const [title, why] = hasCome ? [say`岚豆充值已退款`, say`已退款`] : [say`岚豆充值未到账`, say`未收到付款`];
    const news = joined([
      say`${nameOf(order)}${why}，岚豆已从余额中扣回。`,
      !isCovered && say`您目前欠${-balanceOf(this.backend, userId)}岚豆，将由之后退回或充值的岚豆补足。`,
      voided.length > 0 && say`您${named(voided)}因此作废。`,
    ]);
    this.tell(userId, title, news, voided);
  }

  /** Those that count, the oldest first. Of a deleted account's orders only those are refunded that were never on any. */
  private invoicesOf(userId: number): DeepReadonly<Invoice>[] {
    if (userId === NOBODY) return [];
    return this.backend.world.coins.invoices.peekWhere("userId", userId).filter(({ isVoid }) => !isVoid);
  }

  /** A recharge is on several where a red envelope had kept some of it from the first. */
  invoicesOver = ({ id, userId }: DeepReadonly<Order>): DeepReadonly<Invoice>[] =>
    this.invoicesOf(userId).filter(({ orderIds }) => orderIds.includes(id));

  private voidedOver = ({ id, userId }: Order): DeepReadonly<Invoice>[] =>
    this.backend.world.coins.invoices
      .peekWhere("userId", userId)
      .filter(({ isVoid, orderIds }) => isVoid && orderIds.includes(id));

  /** How many yuan of somebody's recharges are on invoices, by the orders' ids. */
  billedTo(userId: number): ReadonlyMap<number, number> {
    const billed = new Map<number, number>();
    for (const { orderIds, fees } of this.invoicesOf(userId))
      for (const id of orderIds) {
        const fee = fees?.[id] ?? this.backend.world.coins.orders.peek(id)?.price ?? 0;
        billed.set(id, (billed.get(id) ?? 0) + fee);
      }
    return billed;
  }

  /**
   * What of somebody's recharges is on no invoice yet, the latest first, with the yuan that can be. Money for red envelopes can't, until it
   * comes back: it is taken off the oldest recharges. `tooMuch` is what was invoiced beyond that.
   */
  private feesOf(userId: number, counts: (envelope: DeepReadonly<Movement>) => boolean = () => true) {
    const { movements, orders } = this.backend.world.coins;
    let left = 0;
    for (const one of movements.peekWhere("userId", userId))
      if (one.cause.startsWith("envelope") && isBooked(this.backend, one) && counts(one)) left -= one.amount;
    const billedTo = this.billedTo(userId);
    const open = orders
      .peekWhere("userId", userId)
      .filter((one) => this.isPaid(one) && one.refundedAt === null)
      .sort((a, b) => a.paidAt! - b.paidAt! || a.id - b.id)
      .map((order): Fee => {
        const billed = billedTo.get(order.id) ?? 0;
        const inEnvelopes = Math.min(Math.max(left, 0), order.price - billed);
        left -= inEnvelopes;
        return { order, fee: order.price - billed - inEnvelopes, billed };
      });
    return { open: open.reverse(), tooMuch: left };
  }

  /** What can be invoiced, the latest first. */
  toInvoice = ({ account }: Pick<Caller, "account">): Fee[] =>
    this.feesOf(account.id).open.filter(({ fee }) => fee > 0);

  /** A red envelope was paid out: its money can no longer be invoiced. */
  envelopeHasLeft(interviewId: number): void {
    const kept = this.backend.world.coins.movements.peekWhere("of", interviewId);
    for (const payer of new Set(kept.map(({ userId }) => userId))) {
      const voided = this.keepInvoicesTrue(payer);
      if (voided.length === 0) continue;
      const news = say`您${named(voided)}已作废：其中的部分金额已用于面试红包。`;
      this.tell(payer, say`发票已作废`, news, voided);
    }
  }

  private isGone = ({ of = 0 }: DeepReadonly<Movement>) => this.backend.world.coins.payouts.peek(of)?.state === "paid";

  /** Voids invoices, the newest first, until no more is invoiced than can be. */
  private keepInvoicesTrue(userId: number, counts = this.isGone): Invoice[] {
    const valid = this.invoicesOf(userId);
    const voided: Invoice[] = [];
    const isTooMuch = () => this.feesOf(userId, counts).tooMuch > 0;
    while (valid.length > 0 && isTooMuch()) voided.push(this.invalidate(valid.pop()!));
    return voided;
  }

  /** Applies for one invoice for several orders of one person. */
  invoice(chosen: readonly DeepReadonly<Order>[], wishes: InvoiceWishes): Invoice {
    const { userId } = chosen[0]!;
    const open = new Map(this.feesOf(userId).open.map((one) => [one.order.id, one]));
    const fees = chosen.map(({ id }) => open.get(id)!);
    const byOrder = (yuan: "fee" | "billed") => Object.fromEntries(fees.map((one) => [one.order.id, one[yuan]]));
    const id = this.backend.nextId();
    return this.backend.world.coins.invoices.set(id, {
      id,
      userId,
      at: this.backend.clock.now(),
      orderIds: chosen.map(({ id }) => id),
      fees: byOrder("fee"),
      billed: byOrder("billed"),
      amount: fees.reduce((sum, { fee }) => sum + fee, 0),
      ...wishes,
      issued: null,
      isVoid: false,
    });
  }

  /** Makes the books of a deleted account anonymous. Invoices for companies are still issued. */
  async forget(userId: number): Promise<void> {
    const { store, world } = this.backend;
    const { orders, invoices } = world.coins;
    this.keepInvoicesTrue(userId, () => true); // who has paid for red envelopes isn't known later
    for await (const [key, invoice] of store.each(invoices, "userId", userId)) {
      invoice.userId = NOBODY;
      if (invoice.issued) forgetApplicant(invoice);
      else if (invoice.isVoid || invoice.headerType === HeaderType.personal) invoices.delete(key);
    }
    for await (const [, order] of store.each(orders, "userId", userId))
      Object.assign(order, { userId: NOBODY, isLate: order.isLate ?? !this.isPaid(order) });
  }

  /** Without the tax office's numbers it gets invented ones, as in the sample town. */
  issueInvoice(id: number, issued = { number: randomDigits(8), code: `0${randomDigits(11)}` }): void {
    const invoice = this.backend.world.coins.invoices.get(id);
    if (!invoice) return;
    invoice.issued ??= issued;
    if (invoice.isVoid) invoice.isToCancel = true;
    if (invoice.userId === NOBODY) forgetApplicant(invoice);
    pushBalance(this.backend, invoice.userId);
  }

  /** The operator can't issue it as it was asked for. */
  refuseInvoice(id: number, cause: string): void {
    const { invoices } = this.backend.world.coins;
    const invoice = this.invalidate({ id });
    invoice.refusedFor = cause;
    if (invoice.userId === NOBODY) invoices.delete(id);
    const news = say`您${named([invoice])}未通过审核：${ours(cause)}。`;
    this.tell(invoice.userId, say`发票申请未通过`, news, [invoice]);
  }

  /** The operator has cancelled it at the tax office. */
  cancelInvoice(id: number): void {
    const { isVoid } = this.backend.world.coins.invoices.peek(id)!;
    const invoice = this.invalidate({ id });
    invoice.isToCancel = false;
    if (!isVoid) this.tell(invoice.userId, say`发票已作废`, say`您${named([invoice])}已作废。`, [invoice]);
  }

  /** Voids an invoice: its orders can be invoiced again. One that was issued has to be cancelled at the tax office, too. */
  private invalidate = ({ id }: Pick<Invoice, "id">): Invoice => {
    const invoice = this.backend.world.coins.invoices.get(id)!;
    Object.assign(invoice, { isVoid: true, isToCancel: invoice.issued !== null });
    pushBalance(this.backend, invoice.userId);
    return invoice;
  };

  /** Tells somebody, and to ask for another invoice in place of those that are void now. */
  private tell(userId: number, title: Sentence, news: Sentence, voided: readonly DeepReadonly<Invoice>[] = []): void {
    const isLeft = this.feesOf(userId).open.some(
      ({ order, fee }) => fee > 0 && voided.some(({ orderIds }) => orderIds.includes(order.id)),
    );
    const content = joined([news, isLeft && say`仍可开票的金额，请在开票中心重新申请。`]);
    notify(this.backend, userId, { type: NoticeType.props, title, content });
  }
}

const nameOf = ({ at, dou }: Order): Sentence => say`您${ours(day(at))}的${dou}岚豆充值`;

const named = (invoices: readonly Invoice[]): Sentence =>
  joined(
    invoices.map(({ at, amount }) => say`${ours(day(at))}申请的${amount}元发票`),
    "、",
  );

/** Removes personal data from an invoice. */
function forgetApplicant(invoice: Invoice): void {
  Object.assign(invoice, { email: "", companyPhone: "", remark: "" });
  if (invoice.headerType === HeaderType.personal) Object.assign(invoice, { header: "", taxNumber: "" });
}
