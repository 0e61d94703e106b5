import { PayType } from "../../src/common/pay_type.ts";
import type { Backend } from "../kit.ts";
import { type Orders, productOf } from "./orders.ts";
import type { Order } from "./world.ts";

const WAYS: Record<PayType, string> = {
  [PayType.wechat]: "微信支付",
  [PayType.alipay]: "支付宝",
  [PayType.appStore]: "App Store",
};

/** Of those that are sought, the newest. */
const SHOWN = 50;

/** What the payment services and the tax office would say. */
export function addCoinDesk(backend: Backend, orders: Orders): void {
  const { coins, account } = backend.world;
  const phoneOf = ({ userId }: Readonly<Order>) => account.accounts.peek(userId)?.phone ?? "";

  const stateOf = (order: Readonly<Order>) => {
    if (order.refundedAt !== null) return "已退款";
    if (orders.isPaid(order)) return "已支付";
    if (order.paidAt !== null) return "支付处理中";
    return order.refusedAt === null ? "待支付" : "支付失败";
  };
  const change = (id: number, how: (order: Order) => void) => () => {
    const order = coins.orders.get(id);
    if (order) how(order);
  };

  let sought = "";
  const isSought = (order: Readonly<Order>) => order.number.includes(sought) || phoneOf(order) === sought;
  backend.desk.push({
    id: "orders",
    title: "充值订单",
    empty: "没有订单",
    get actions() {
      const run = (text: string) => {
        sought = text;
      };
      return [{ label: "查找", hint: sought || "订单号或手机号", run }];
    },
    entries: () => {
      const newest = coins.orders.look().toReversed();
      const open = newest.filter((order) => !orders.isPaid(order) && order.refusedAt === null);
      const found = newest.filter(isSought).slice(0, SHOWN);
      return [...new Set(sought ? [...found, ...open] : [...open, ...found])].map((order) => ({
        id: String(order.id),
        by: sought ? undefined : order.userId,
        at: order.at,
        title: `${productOf(order).title} · ¥${order.price} · ${stateOf(order)}`,
        text: `${phoneOf(order)}，${WAYS[order.payType]}，订单号 ${order.number}`,
        actions: !orders.isPaid(order)
          ? [
              { label: "已支付", run: change(order.id, (one) => orders.pay(one)) },
              ...(order.refusedAt === null
                ? [{ label: "拒绝", run: change(order.id, (one) => orders.reject(one)) }]
                : []),
            ]
          : orders.canRefund(order)
            ? [{ label: "退款", run: change(order.id, (one) => orders.refund(one)) }]
            : [],
      }));
    },
  });

  backend.desk.push({
    id: "invoices",
    title: "发票",
    empty: "没有发票",
    entries: () =>
      coins.invoices
        .look()
        .filter(({ isVoid }) => !isVoid)
        .reverse()
        .sort((a, b) => Number(a.issued !== null) - Number(b.issued !== null))
        .map(({ id, userId, at, header, amount, email, taxNumber, issued }) => ({
          id: String(id),
          by: userId,
          at,
          title: `${header} · ¥${amount}${issued ? " · 已开票" : ""}`,
          text: `纳税人识别号 ${taxNumber}，${email}`,
          actions: [
            issued
              ? { label: "作废", run: () => orders.voidInvoice(id) }
              : { label: "开具", run: () => orders.issueInvoice(id) },
          ],
        })),
  });
}
