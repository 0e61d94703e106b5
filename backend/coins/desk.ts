import { PayType } from "../../src/shared/pay_type.ts";
import { AccountStatus } from "../account/world.ts";
import { peopleNamed } from "../desk/named.ts";
import type { DeskAction } from "../desk/sections.ts";
import type { Backend } from "../kit.ts";
import { goesBy, realNameOf } from "../market/membership.ts";
import type { DeepReadonly, Table } from "../store/table.ts";
import { balanceOf } from "./coins.ts";
import { type Orders, productOf } from "./orders.ts";
import type { Payouts } from "./payouts.ts";
import { type InvoiceWishes, NOBODY, type Order, type Payout } from "./world.ts";

const WAYS: Record<PayType, string> = {
  [PayType.wechat]: "微信支付",
  [PayType.alipay]: "支付宝",
  [PayType.appStore]: "App Store",
};

/** The fields of the application form. */
const WRITTEN: [name: string, key: keyof InvoiceWishes][] = [
  ["纳税人识别号", "taxNumber"],
  ["电子邮箱", "email"],
  ["开户银行", "companyBank"],
  ["银行账户", "companyBankAccount"],
  ["公司地址", "companyAddress"],
  ["公司电话", "companyPhone"],
  ["备注说明", "remark"],
];

/** Search results. */
const SHOWN = 50;
/** Finished entries that are listed. */
const DONE = 1_000;
const GONE = "账号已注销";

const PAYOUTS: Record<Payout["state"], string> = {
  byHand: "待支付",
  earned: "转账中",
  failed: "支付失败",
  paid: "已支付",
};
const HELD = "有爽约投诉，或同一次面试已有红包。如您已转账，请点“已支付”登记。";
const ADVICE = "请确认您的微信已实名认证，并联系客服。";

/** Payments, refunds, invoices and payouts in the admin panel, in place of the payment services and the tax office. */
export function addCoinDesk(backend: Backend, orders: Orders, payouts: Payouts): void {
  const { coins, account } = backend.world;
  const buyerOf = ({ userId }: { userId: number }) => {
    const buyer = account.accounts.peek(userId);
    return buyer?.phone ? `${realNameOf(buyer)} ${buyer.phone}`.trim() : GONE;
  };

  const stateOf = (order: DeepReadonly<Order>, isOwed: boolean) => {
    if (order.refundedAt !== null) return "已退款";
    if (orders.isPaid(order)) return isOwed ? "待退款" : "已支付";
    if (order.paidAt !== null) return "支付处理中";
    return order.refusedAt === null ? "待支付" : "支付失败";
  };
  const payoutsTo = (sought: string) =>
    peopleNamed(backend, sought).flatMap(({ id }) => coins.payouts.peekWhere("userId", id));
  const isMeant = ({ number, userId, to }: DeepReadonly<Payout>, sought: string) => {
    const payee = to ?? account.accounts.peek(userId);
    return number.includes(sought) || (payee !== undefined && goesBy(payee, sought));
  };

  backend.desk.push({
    id: "payouts",
    title: "求职红包",
    empty: "没有要支付的红包",
    seeks: "单号、手机号或姓名",
    entries: (sought = "") =>
      [
        ...(["byHand", "earned", "failed"] as const)
          .flatMap((state) => coins.payouts.peekWhere("state", state))
          .sort((a, b) => Number(payouts.isHeld(a)) - Number(payouts.isHeld(b))),
        ...[...new Set([...coins.payouts.newest(DONE), ...(sought ? payoutsTo(sought) : [])])]
          .filter(({ state }) => state === "paid")
          .sort((a, b) => b.at - a.at),
      ]
        .filter((one) => (payouts.isHeld(one) || payouts.isConfirmed(one)) && (!sought || isMeant(one, sought)))
        .map((payout) => ({
          id: String(payout.id),
          by: payout.userId,
          read: () => {
            const { id, userId, amount, number, state, at, to } = payout;
            const { nickName, wechat, unionId, phone = GONE } = to ?? account.accounts.peek(userId) ?? {};
            const isBanned = account.accounts.peek(userId)?.status === AccountStatus.banned;
            const isHeld = payouts.isHeld(payout);
            const stage = isHeld ? "请勿支付" : state === "earned" && !unionId ? "待绑定微信" : PAYOUTS[state];
            // Whom to pay isn't kept after the account is gone.
            const pay = {
              label: "已支付",
              isFinal: to !== undefined,
              isWeighty: true,
              run: () => payouts.settle(id, "paid"),
            };
            const reopen = { label: "未支付", isWeighty: true, run: () => payouts.reopen(id) };
            const paid = payout.isNoted && userId !== NOBODY ? [reopen] : [];
            const fail = { label: "失败", hint: ADVICE, run: (words: string) => payouts.fail(payout, words || ADVICE) };
            return {
              at,
              title: `${nickName ?? "求职者"} · ¥${amount} · ${stage}`,
              text: `${isHeld ? `${HELD}\n` : ""}${phone}${to ? "（账号已注销）" : isBanned ? "（账号已封禁）" : ""}${wechat ? `，微信号 ${wechat}` : ""}，单号 ${number}`,
              actions: isHeld ? [pay] : { byHand: [pay, fail], failed: [pay], earned: [], paid }[state],
            };
          },
        })),
  });

  /** Of these people, or else with this text at one of the paths. */
  const find = <T extends { userId: number }>(table: Table<T>, sought: string, ...paths: string[]) => {
    const owners = sought === GONE ? [NOBODY] : peopleNamed(backend, sought).map(({ id }) => id);
    const theirs = owners.flatMap((id) => table.peekNewest("userId", id as never, SHOWN).toReversed());
    return theirs.length > 0 ? theirs : [...new Set(paths.flatMap((path) => table.newest(SHOWN, path, sought)))];
  };
  /** What to know before a refund. */
  const warningOver = (order: DeepReadonly<Order>) => {
    const left = balanceOf(backend, order.userId);
    if (left < order.dou && orders.mayBeUnpaid(order)) return `岚豆已使用，如未到账，只能收回${left}岚豆\n`;
    if (!orders.canRefund(order)) return "";
    const invoice = coins.invoices.peek(order.invoiceId ?? 0);
    if (!invoice) return "";
    const others = invoice.orderIds.length - 1;
    const further = others > 0 ? `，其中另有${others}笔订单需重新申请` : "";
    return `退款后发票作废：${invoice.header || GONE} ¥${invoice.amount}${further}\n`;
  };
  /** Unpaid orders of deleted accounts come last. */
  const isLeftBehind = (order: DeepReadonly<Order>) => order.userId === NOBODY && !orders.isPaid(order);

  /** Open orders first, then the newest. */
  const listed = (owed: ReadonlySet<number>) => {
    const unpaid = [
      ...coins.orders.peekWhere("ends", 0, Number.MAX_SAFE_INTEGER),
      ...coins.orders.peekWhere("paidAt", backend.clock.now(), Number.MAX_SAFE_INTEGER),
    ];
    const all = [
      ...coins.orders.peekWhere("isLate", true).filter(({ id }) => owed.has(id)),
      ...unpaid.filter((order) => !orders.isPaid(order) && order.refusedAt === null).sort((a, b) => b.id - a.id),
      ...coins.orders.newest(SHOWN + unpaid.length), // even if all of these are unpaid
    ];
    return [...new Set(all)].sort((a, b) => Number(isLeftBehind(a)) - Number(isLeftBehind(b)));
  };

  const actionsFor = (order: DeepReadonly<Order>): DeskAction[] => {
    const pay = () => orders.pay(coins.orders.get(order.id)!, undefined, true);
    const refund = () => orders.refund(coins.orders.get(order.id)!);
    const reject = () => orders.reject(coins.orders.get(order.id)!);
    if (orders.canRefund(order)) return [{ label: "退款", isWeighty: true, run: refund }];
    if (orders.mayBeUnpaid(order)) return [{ label: "未到账", isWeighty: true, run: refund }];
    if (!orders.canBePaid(order, true)) return [];
    const isRefunded = order.refundedAt !== null && !order.isPaidByHand;
    return [
      { label: isRefunded ? "未退款" : "已支付", isWeighty: true, run: pay },
      ...(order.refusedAt === null && !orders.isPaid(order) ? [{ label: "拒绝", run: reject }] : []),
    ];
  };

  backend.desk.push({
    id: "orders",
    title: "充值订单",
    empty: "没有订单",
    seeks: "订单号、手机号或姓名",
    entries: (sought = "") => {
      const owed = orders.owed();
      return (sought ? find(coins.orders, sought, "number") : listed(owed)).map((order) => ({
        id: String(order.id),
        by: order.userId,
        read: () => ({
          at: order.at,
          title: `${productOf(order).title} · ¥${order.price} · ${stateOf(order, owed.has(order.id))}`,
          text: `${warningOver(order)}${buyerOf(order)}，${WAYS[order.payType]}，订单号 ${order.number}`,
          actions: actionsFor(order),
        }),
      }));
    },
  });

  backend.desk.push({
    id: "invoices",
    title: "发票",
    empty: "没有发票",
    seeks: "抬头、号码、手机号或姓名",
    entries: (sought = "") =>
      (sought
        ? find(coins.invoices, sought, "header", "issued.number")
        : [
            ...coins.invoices.peekWhere("issued.number", null),
            ...coins.invoices.newest(DONE).filter(({ issued }) => issued !== null),
          ]
      )
        .filter(({ isVoid }) => !isVoid)
        .map(({ id, userId, at, amount, issued, ...invoice }) => ({
          id: String(id),
          by: userId,
          read: () => ({
            at,
            title: `${invoice.header || GONE} · ¥${amount}${issued ? " · 已开票" : ""}`,
            text: [
              ...(issued ? [`发票号码 ${issued.number}`] : []),
              ...WRITTEN.flatMap(([name, key]) => (invoice[key] ? `${name} ${invoice[key]}` : [])),
            ].join("\n"),
            actions: [
              issued
                ? { label: "作废", isFinal: true, run: () => orders.voidInvoice(id) }
                : { label: "开具", run: () => orders.issueInvoice(id) },
            ],
          }),
        })),
  });
}
