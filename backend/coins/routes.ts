/*
 * Serves the routes by which people buy 岚豆, follow their orders and read their balance and ledger.
 * An order starts in `/pay/createOrder`, which answers with what the payment app needs; a
 * notification then marks it as paid through the shared `Orders`, and the order's own route tells
 * how it stands. `Orders` and `Payouts` are made once and also given to the desk, so both sides
 * work on the same books. `refuse` ends a request wherever it is called, so the lines after it can
 * rely on the condition. When an account is deleted, a hook clears its orders, movements and
 * payouts in a set order.
 */
import dayjs from "dayjs";
import { Consumed } from "../../src/shared/codes.ts";
import { PAYMENT_REFUSED, PayType } from "../../src/shared/pay_type.ts";
import { quote, say } from "../../src/shared/sentence.ts";
import { MINUTE, stamp } from "../clock.ts";
import { Api } from "../contract.ts";
import { read } from "../input.ts";
import { type Backend, type Caller, caller, ok, refuse } from "../kit.ts";
import { realNameOf } from "../market/membership.ts";
import { readPage, recordsPage } from "../paging.ts";
import type { DeepReadonly } from "../store/table.ts";
import { hasContacts } from "../support/contacts.ts";
import { balanceOf, isBooked, pushBalance } from "./coins.ts";
import { addCoinDesk } from "./desk.ts";
import { invoiceRoutes } from "./invoices.ts";
import { Orders, PRODUCTS, productOf } from "./orders.ts";
import { Payouts } from "./payouts.ts";
import { NOBODY, type Order } from "./world.ts";

/** Recharges, the balance and its history, red envelopes and invoices. */
export function coinRoutes(backend: Backend): Api {
  const { movements, orders: all } = backend.world.coins;
  const { interviews } = backend.world.interviews;
  const { accounts } = backend.world.account;
  const orders = new Orders(backend);
  const payouts = new Payouts(backend);
  const api = new Api();
  addCoinDesk(backend, orders, payouts);
  api.route("/", invoiceRoutes(backend));

  api.get("/api/product/list", (c) => {
    caller(backend, c);
    // Each product is spread into a new object, so `PRODUCTS` itself stays without `enabled`.
    return ok(PRODUCTS.map((product) => ({ ...product, enabled: 1 })));
  });

  api.post("/pay/createOrder", async (c) => {
    // The result is dropped: the caller for whom the order is made is fetched after the last await
    // below.
    caller(backend, c);
    const input = await read(c);
    const wanted = input.int("payType");
    // Only a value that `PayType` itself lists gets through, so `parameters[payType]` below finds
    // its function.
    const payType = Object.values(PayType).find((one) => one === wanted) ?? refuse("请选择支付方式");
    if (payType === PayType.wechat && !input.has("code")) refuse("微信授权失败");
    if (payType === PayType.service && !(await hasContacts(backend))) refuse("支付暂未开通");
    const me = caller(backend, c); // again, as others may have run meanwhile
    const order = orders.make(me, input.int("productId"), payType);
    return ok({ data: { orderId: order.number, ends: endOf(order), data: parameters[payType](order) } });
  });

  api.get("/api/order-info/info/:number", (c) => {
    const order = orders.mine(caller(backend, c), c.req.param("number"));
    // The order of these checks matters: a refund outranks a payment, and a payment outranks a
    // refusal. An order with none of the three gets the last answer, which comes without
    // `PAYMENT_REFUSED`, so "not yet" differs from "over".
    if (order.refundedAt !== null) refuse("支付已退款", PAYMENT_REFUSED);
    if (orders.isPaid(order)) return ok();
    if (order.refusedAt !== null)
      refuse(order.payType === PayType.service ? "充值已取消" : "支付失败", PAYMENT_REFUSED);
    return refuse("订单未支付");
  });

  // The webhook of the payment services. The stand-in's "later" pays a minute from now.
  api.post("/pay/notify", async (c) => {
    if (!backend.hasStandIns) refuse("支付暂未开通", 403);
    const input = await read(c);
    const order = all.where("ticket", input.text("ticket"))[0] ?? refuse("订单不存在");
    const wait = input.raw("later") === true ? MINUTE : 0;
    orders.pay(order, backend.clock.now() + wait);
    const tell = async () => {
      pushBalance(backend, order.userId);
      return true;
    };
    // Only pushes: the balance is right without it.
    if (wait > 0) setTimeout(() => void backend.store.transaction(tell), wait).unref();
    return ok();
  });

  api.post("/pay/apple/native/notify", async (c) => {
    const input = await read(c);
    const order = orders.mine(caller(backend, c), input.text("orderNo"));
    // The expected receipt is built anew from the order and contains its number, so one for
    // another order of the same product doesn't match.
    const isTrue = input.text("receipt", undefined, 10_000) === receiptOf(order);
    if (!backend.hasStandIns || !isTrue || order.payType !== PayType.appStore) refuse("支付凭证无效");
    orders.pay(order);
    // Asked after `pay` and on the same order, so a refund noted during that call would be seen as
    // well as an earlier one.
    if (order.refundedAt !== null) refuse("支付已退款", PAYMENT_REFUSED);
    return ok();
  });

  api.get("/coins/account/getBalance", (c) => ok(balanceOf(backend, caller(backend, c).account.id)));

  api.get("/api/order-info/list/", async (c) => {
    const me = caller(backend, c);
    // Unpaid orders stand before paid ones, and the pages are taken from the joined list.
    const asked = [...orders.unpaidBy(me), ...orders.paidBy(me)];
    const billed = orders.billedTo(me.account.id);
    // `totalFee` is in fen: a price of 30 yuan goes out as 3000. `createTime` is the time of
    // payment or, before there is one, that of the order.
    return ok(
      recordsPage(asked, readPage(await read(c)), (order) => ({
        id: order.id,
        title: productOf(order).title,
        orderNo: order.number,
        userId: order.userId,
        productId: order.productId,
        totalFee: order.price * 100,
        paymentType: String(order.payType),
        orderStatus: statusOf(order),
        ends: endOf(order),
        invoiceStatus: billed.has(order.id) ? 1 : 0,
        createTime: stamp(order.paidAt ?? order.at),
        handleType: 1,
        dou: order.dou,
      })),
    );
  });

  /** The recruiter of a red envelope: an administrator pays for colleagues too. */
  const invitationOf = (me: Caller, id: number) => {
    const interview = interviews.peek(id);
    // `of` may also mean an order or bought cards. Without an interview of that id, the entry gets
    // no remark.
    if (!interview) return null;
    const { recruiterId, jobSeekerId } = interview;
    // Nobody is named if the reader is the recruiter; the remark then begins with 邀请.
    const by = recruiterId === me.account.id ? say`` : quote(realNameOf(accounts.peek(recruiterId)!));
    return say`${by}邀请${quote(accounts.peek(jobSeekerId)?.nickName ?? "")}面试`;
  };

  api.get("/coins/accountLog/getList", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    const direction = input.int("status", 0);
    // With 0 everything is shown, with 1 what came in, with any other number the rest. For 2, an
    // amount of -50 gives false === false and is shown, while 50 is hidden.
    const isShown = (amount: number) => direction === 0 || amount > 0 === (direction === 1);
    const found = movements
      .peekNewest("userId", me.account.id)
      .filter((one) => isBooked(backend, one) && isShown(one.amount));
    // The time decides, and the higher id where two times are equal, so entries of the same moment
    // keep a fixed order across pages. `filter` has made a new array, which may be sorted in
    // place.
    const newest = found.sort((a, b) => b.at - a.at || b.id - a.id);
    // The sign moves into `handleType`: -50 becomes type 2 with a `num` of 50.
    return ok(
      recordsPage(newest, readPage(input), ({ id, amount, cause, of, at }) => ({
        id,
        userId: me.account.id,
        orderId: of ?? null,
        handleType: amount > 0 ? 1 : 2,
        num: Math.abs(amount),
        consumeDescribe: Consumed[cause],
        remark: of === undefined ? null : invitationOf(me, of),
        createTime: stamp(at),
      })),
    );
  });

  backend.onAccountDeleted.push(async (account) => {
    const { id } = account;
    await orders.forget(id); // first, as a payment of one of these would add a movement
    // Their money in colleagues' red envelopes isn't refunded to anybody.
    for await (const [, one] of backend.store.each(movements, "userId", id))
      if (interviews.has(one.of ?? 0)) Object.assign(one, { userId: NOBODY, ahead: one.ahead && NOBODY });
      else movements.delete(one.id);
    await payouts.forget(account);
  });
  return api;
}

/**
 * A null `ends` goes out as null and isn't formatted.
 */
const endOf = ({ ends }: DeepReadonly<Order>) => ends && stamp(ends);

/**
 * "0" is unpaid, "1" paid, "2" refunded and "3" taken back because no money had come. The refund
 * is asked first, so `paidAt` can't hide it.
 */
function statusOf({ paidAt, refundedAt, neverCame }: DeepReadonly<Order>): string {
  if (refundedAt !== null) return neverCame ? "3" : "2";
  return paidAt === null ? "0" : "1";
}

/** The parameters for the payment app on the phone. */
const parameters: Record<PayType, (order: Order) => object | null> = {
  // An order "A1" of 30 yuan gets the `prepayId` "A1/30.00". `unix()` gives whole seconds, so an
  // `at` of 1700000000000 becomes "1700000000".
  [PayType.wechat]: ({ number, price, at, ticket }) => ({
    appid: "wx-stand-in",
    partnerId: "stand-in",
    prepayId: `${number}/${price.toFixed(2)}`, // WeChat knows the amount by it
    packageValue: "Sign=WXPay",
    noncestr: number,
    timestamp: String(dayjs(at).unix()),
    sign: ticket,
  }),
  // `URLSearchParams` escapes the values, so no character in them can split the string. The ticket
  // travels as `sign`; `/pay/notify` finds the order by it.
  [PayType.alipay]: ({ number, price, ticket }) => ({
    orderStr: new URLSearchParams({ out_trade_no: number, total_amount: price.toFixed(2), sign: ticket }).toString(),
  }),
  [PayType.appStore]: () => null, // the store has a price of its own
  [PayType.service]: () => null,
};

/** What the stand-in for the App Store gives for a payment; the real one's receipts are checked with Apple. */
const receiptOf = (order: Order) => `${productOf(order).appleProductId}/${order.number}`;
