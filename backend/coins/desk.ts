/*
 * Adds three sections to the admin panel: payouts, recharge orders and invoices. Their entries are
 * drawn from the coin tables, either as a default list or for a search text, and carry a read
 * callback that works out title, facts and buttons when it is called. The buttons hand over to the
 * Orders and Payouts services, which do the changes; the code here decides which button is
 * offered, in what order entries stand and what the operator is warned of. The order and invoice
 * sections share one search helper, and typed invoice numbers are parsed here before they are
 * passed on.
 */
import { PayType } from "../../src/shared/pay_type.ts";
import { joined, ours, quote, type Sentence, say } from "../../src/shared/sentence.ts";
import { needsWechat } from "../account/accounts.ts";
import { AccountStatus } from "../account/world.ts";
import { goesBy, isNumber, peopleNamed, whoIs } from "../desk/named.ts";
import type { DeskAction } from "../desk/sections.ts";
import { isInvented } from "../invented.ts";
import { type Backend, refuse } from "../kit.ts";
import type { DeepReadonly, Table } from "../store/table.ts";
import { balanceOf } from "./coins.ts";
import { type Orders, productOf } from "./orders.ts";
import type { Payouts } from "./payouts.ts";
import { type Invoice, type InvoiceWishes, NOBODY, type Order, type Payout } from "./world.ts";

const WAYS: Record<PayType, Sentence> = {
  [PayType.wechat]: say`微信支付`,
  [PayType.alipay]: say`支付宝`,
  [PayType.appStore]: say`App Store`,
  [PayType.service]: say`客服收款`,
};

/** The fields of the application form. */
const WRITTEN: [whose: Sentence, key: Exclude<keyof InvoiceWishes, "headerType">][] = [
  [say`发票抬头`, "header"],
  [say`纳税人识别号`, "taxNumber"],
  [say`电子邮箱`, "email"],
  [say`开户银行`, "companyBank"],
  [say`银行账户`, "companyBankAccount"],
  [say`公司地址`, "companyAddress"],
  [say`公司电话`, "companyPhone"],
  [say`备注说明`, "remark"],
];

/** Search results. */
const SHOWN = 50;
/** Finished entries that are listed. */
const DONE = 1_000;
/**
 * Also a search term: find takes exactly this text as a request for what belongs to NOBODY.
 */
const GONE = say`账号已注销`;

/**
 * Labels by stored state. The payouts section puts another stage in their place while a payout is
 * held or its payee still has to bind WeChat.
 */
const PAYOUTS: Record<Payout["state"], Sentence> = {
  byHand: say`待支付`,
  earned: say`转账中`,
  failed: say`支付失败`,
  paid: say`已支付`,
};
const HELD = say`有爽约投诉，或同一次面试已有红包。如您已转账，请点“已支付”登记。`;
/**
 * Shown as the hint of the failure button, and used as the reason if the operator types none.
 */
const ADVICE = "请联系客服，确认收款方式。";

const MISTYPED = "发票抬头或纳税人识别号有误";
const TO_CANCEL = say`金额有变化（如退款、面试红包），但发票在税务局仍有效：请作废或冲红，再点“税务局已作废”登记。`;

type Issued = NonNullable<Invoice["issued"]>;

/**
 * What the tax office has numbered an invoice, in whichever order it was typed or copied. Only older ones have a code, too. A date has as many
 * digits: where two could be meant, none is.
 */
function issuedAs(typed: string): Issued {
  // NFKC turns full-width digits into plain ones first, so １２３４５６７８ is found too. No match and
  // more than one match both give an empty string.
  const find = (form: RegExp) => {
    const [found = "", another] = typed.normalize("NFKC").match(form) ?? [];
    return another ? "" : found;
  };
  // The lookarounds demand a whole run of digits: without them, eight digits out of a 12-digit
  // code would pass for a number. A run of 19 digits matches neither pattern.
  const number = find(/(?<!\d)(\d{20}|\d{8})(?!\d)/g);
  const code = find(/(?<!\d)(\d{12}|\d{10})(?!\d)/g);
  // 20 digits are enough alone, while 8 digits need a code beside them. "12345678 0320021002"
  // gives both; "开票日期20261231 代码037002100311 号码12345678" has two runs of eight, so the number
  // stays empty and the input is refused.
  if (number.length === 20 || (number && code)) return { number, code };
  return refuse("请填写发票上的号码：20位的发票号码，或8位的发票号码和10位或12位的发票代码");
}
const numbersOf = ({ number, code }: DeepReadonly<Issued>): Sentence =>
  joined([say`发票号码 ${ours(number)}`, code !== "" && say`发票代码 ${ours(code)}`], "，");

/** Payments, refunds, invoices and payouts in the admin panel, in place of the payment services and the tax office. */
export function addCoinDesk(backend: Backend, orders: Orders, payouts: Payouts): void {
  const { coins, account } = backend.world;
  // A missing account and a cancelled one read the same, so callers needn't tell them apart.
  const buyerOf = ({ userId }: { userId: number }) => {
    const buyer = account.accounts.peek(userId);
    return buyer && buyer.status !== AccountStatus.cancelled ? whoIs(buyer) : GONE;
  };

  // The order of the checks matters: a refund outranks the payment before it, and paidAt may be
  // set on an order that isPaid doesn't accept yet, which is then shown as in progress. The
  // helpers used here are declared further down, so this may run only once addCoinDesk has got
  // past them.
  const stateOf = (order: DeepReadonly<Order>, isOwed: boolean) => {
    if (order.refundedAt !== null) return order.neverCame ? say`未到账` : say`已退款`;
    if (orders.isPaid(order)) return isOwed ? (isUnproved(order) ? say`待核实` : say`待退款`) : say`已支付`;
    if (order.paidAt !== null) return say`支付处理中`;
    if (order.refusedAt === null) return say`待支付`;
    return isService(order) ? say`已取消` : say`支付失败`;
  };
  const payoutsTo = (sought: string) =>
    peopleNamed(backend, sought).flatMap(({ id }) => coins.payouts.peekWhere("userId", id));
  // Details kept in the payout itself win over the account's, so a payout whose payee has deleted
  // the account can still be found by them.
  const isMeant = ({ number, userId, to }: DeepReadonly<Payout>, sought: string) => {
    const payee = to ?? account.accounts.peek(userId);
    return number.includes(sought) || (payee !== undefined && goesBy(payee, sought));
  };

  backend.desk.push({
    id: "payouts",
    title: "求职红包",
    empty: "没有要支付的红包",
    seeks: "单号、手机号或姓名",
    // Unfinished payouts come first, held ones at their end, then paid ones from new to old. A
    // search for a person reaches all their paid ones, but a search by payout number sees only
    // those among the newest DONE.
    entries(sought = "") {
      const theirs = new Set(sought ? payoutsTo(sought) : []);
      return [
        ...(["byHand", "earned", "failed"] as const)
          .flatMap((state) => coins.payouts.peekWhere("state", state))
          .sort((a, b) => Number(payouts.isHeld(a)) - Number(payouts.isHeld(b))),
        ...[...new Set([...coins.payouts.newest(DONE), ...theirs])]
          .filter(({ state }) => state === "paid")
          .sort((a, b) => b.at - a.at),
      ]
        .filter((one) => payouts.isHeld(one) || payouts.isConfirmed(one))
        .filter((one) => !sought || theirs.has(one) || isMeant(one, sought))
        .map((payout) => ({
          id: String(payout.id),
          by: payout.userId,
          waits: payouts.isDue(payout),
          read: () => {
            const { id, userId, amount, number, at, to } = payout;
            // A payout that is due is treated as byHand whatever its stored state, so that it gets
            // both the paid and the failed button.
            const state = payouts.isDue(payout) ? "byHand" : payout.state;
            const { nickName, wechat, phone } = to ?? account.accounts.peek(userId) ?? {};
            const isBanned = account.accounts.peek(userId)?.status === AccountStatus.banned;
            const isHeld = payouts.isHeld(payout);
            // Only an earned payout can be waiting for WeChat to be bound.
            const isAsked = state === "earned" && needsWechat(backend, userId);
            const stage = isHeld ? say`请勿支付` : isAsked ? say`待绑定微信` : PAYOUTS[state];
            const closed = to ? say`（账号已注销）` : isBanned && say`（账号已封禁）`;
            const payee = joined([phone === undefined ? GONE : ours(phone), closed]);
            // Whom to pay isn't kept after the account is gone.
            const pay = {
              label: "已支付",
              isFinal: to !== undefined,
              isWeighty: true,
              run: () => payouts.settle(id, "paid"),
            };
            // Offered only for a paid payout that is noted and still belongs to somebody.
            const reopen = { label: "未支付", isWeighty: true, run: () => payouts.reopen(id) };
            const paid = payout.isNoted && userId !== NOBODY ? [reopen] : [];
            const fail = { label: "失败", hint: ADVICE, run: (words: string) => payouts.fail(payout, words || ADVICE) };
            return {
              at,
              title: say`¥${amount} · ${stage} · ${nickName ? quote(nickName) : say`求职者`}`,
              facts: [
                isHeld && HELD,
                joined([payee, !!wechat && say`微信号 ${quote(wechat)}`, say`单号 ${ours(number)}`], "，"),
              ],
              actions: isHeld ? [pay] : { byHand: [pay, fail], failed: [pay], earned: [], paid }[state],
            };
          },
        }));
    },
  });

  /** Of the people who are meant; or by its number or name, at these paths. */
  const find = <T extends { userId: number }>(table: Table<T>, sought: string, number: string, name = "") => {
    // Up to SHOWN entries are taken for each person who matches, not for all of them together.
    const owners = sought === GONE ? [NOBODY] : peopleNamed(backend, sought).map(({ id }) => id);
    const theirs = owners.flatMap((id) => table.peekNewest("userId", id as never, SHOWN).toReversed());
    // Digits may be a phone number or an entry's own number. People come first; the number is
    // looked up only if they have no entries.
    if (isNumber(sought)) return theirs.length > 0 ? theirs : table.newest(SHOWN, number, sought);
    return [...new Set([...(name ? table.newest(SHOWN, name, sought) : []), ...theirs])];
  };
  // An invoice with an empty header is shown as one of a deleted account.
  const headerOf = ({ header }: Pick<InvoiceWishes, "header">) => (header ? quote(header) : GONE);
  /** Nobody but the operator knows of such a payment. */
  const isService = ({ payType }: DeepReadonly<Order>) => payType === PayType.service;
  // Somebody pressed the paid button for a payment that should have come through a payment
  // service, and the order can still be refunded. Customer service payments are left out, as the
  // operator is their only source.
  const isUnproved = (order: DeepReadonly<Order>) =>
    order.isPaidByHand === true && !isService(order) && orders.canRefund(order);
  /** What to know before a refund. */
  const warningOver = (order: DeepReadonly<Order>) => {
    // Taking back more than is left makes a debt: with 20 left of an order for 60, the text
    // announces a balance of -40. This warning goes before the one on invoices, and only one of
    // them is shown.
    const left = balanceOf(backend, order.userId);
    if (left < order.dou && orders.canTakeBack(order))
      return say`岚豆已使用。如${order.isPaidByHand ? say`未到账` : say`支付平台已退款`}，余额将为${left - order.dou}岚豆，由之后退回或充值的岚豆补足`;
    if (!orders.canRefund(order)) return undefined;
    const invoices = orders.invoicesOver(order);
    if (invoices.length === 0) return undefined;
    // Counts distinct orders on all the invoices concerned, less this one: an invoice over two
    // orders gives 1.
    const others = new Set(invoices.flatMap(({ orderIds }) => orderIds)).size - 1;
    const further = others > 0 ? say`，其中另有${others}笔订单需重新申请` : say``;
    const sums = invoices.map((one) => say`${headerOf(one)} ¥${one.amount}`);
    return say`退款后发票作废：${joined(sums, "、")}${further}`;
  };
  /** Unpaid orders of deleted accounts come last. */
  const isLeftBehind = (order: DeepReadonly<Order>) => order.userId === NOBODY && !orders.isPaid(order);

  /** Open orders first, then the newest. */
  const listed = (owed: ReadonlySet<number>) => {
    // Two ranges together: orders that have an end, and those whose paidAt is now or later. Some
    // may be paid or refused already, so the list below filters them.
    const unpaid = [
      ...coins.orders.peekWhere("ends", 0, Number.MAX_SAFE_INTEGER),
      ...coins.orders.peekWhere("paidAt", backend.clock.now(), Number.MAX_SAFE_INTEGER),
    ];
    // The Set keeps the first place of an order that occurs more than once, so late orders that
    // are owed stay on top, then unpaid ones, then the rest.
    const all = [
      ...coins.orders.peekWhere("isLate", true).filter(({ id }) => owed.has(id)),
      ...unpaid.filter((order) => !orders.isPaid(order) && order.refusedAt === null).sort((a, b) => b.id - a.id),
      ...coins.orders.newest(SHOWN + unpaid.length), // even if all of these are unpaid
    ];
    // Sorting is stable: it moves the left-behind orders to the end and keeps the order of the
    // others.
    return [...new Set(all)].sort((a, b) => Number(isLeftBehind(a)) - Number(isLeftBehind(b)));
  };

  // The callbacks fetch the order by its id when a button is pressed, not when the list is made.
  const actionsFor = (order: DeepReadonly<Order>): DeskAction[] => {
    const pay = () => orders.pay(coins.orders.get(order.id)!, undefined, true);
    const refund = (hasCome: boolean) => orders.refund(coins.orders.get(order.id)!, hasCome);
    const reject = () => orders.reject(coins.orders.get(order.id)!);
    const canRefund = orders.canRefund(order);
    if (canRefund || orders.canTakeBack(order)) {
      // Paid by hand and refundable gives 未到账 and 退款; paid by hand and only to be taken back gives
      // 未到账 alone; otherwise there is one button, 退款 if a refund is possible and 已退款 if not. The
      // label also decides what is passed on: only 未到账 says that the money never came.
      const ways = [order.isPaidByHand && "未到账", canRefund ? "退款" : !order.isPaidByHand && "已退款"];
      return ways.flatMap((label) => (label ? { label, isWeighty: true, run: () => refund(label !== "未到账") } : []));
    }
    if (!orders.canBePaid(order, true)) return [];
    // Only money that had come can be "not refunded" after all. An order closed as 未到账 gets the
    // ordinary paid button again.
    const isRefunded = order.refundedAt !== null && !order.neverCame;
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
      // Worked out once for the whole list, then used for its order, the waiting marks and the
      // states.
      const owed = orders.owed();
      return (sought ? find(coins.orders, sought, "number") : listed(owed)).map((order) => ({
        id: String(order.id),
        by: order.userId,
        waits: owed.has(order.id),
        read: () => ({
          at: order.at,
          title: say`${ours(productOf(order).title)} · ¥${order.price} · ${stateOf(order, owed.has(order.id))}`,
          facts: [
            isUnproved(order) && say`只在后台登记为已支付，支付平台未确认收款：请先核实，未到账则不要转账`,
            warningOver(order),
            say`${buyerOf(order)}，${WAYS[order.payType]}，订单号 ${ours(order.number)}`,
          ],
          actions: actionsFor(order),
        }),
      }));
    },
  });

  /** The operator issues it with the tax office; where everything is invented, the numbers may be, too. */
  const issue = (id: number, label = "开具"): DeskAction => {
    const read = (typed: string) => (typed || !isInvented(backend.world) ? issuedAs(typed) : undefined);
    return {
      label,
      hint: "发票号码 发票代码（如有）",
      isFinal: true,
      // Uses the same parser as run, so the operator sees the numbers as they will be stored, and
      // input that can't be read is refused here already.
      preview(typed) {
        const issued = read(typed);
        return issued ? numbersOf(issued) : say``;
      },
      run: (typed) => orders.issueInvoice(id, read(typed)),
    };
  };

  const turnDown = (id: number): DeskAction => {
    // Only one closing full stop is cut. If nothing is left, as with "。" alone, the standard cause
    // is used.
    const causeIn = (typed: string) => typed.replace(/[。.]$/, "") || MISTYPED; // the notice goes on behind it
    return {
      label: "驳回",
      hint: MISTYPED,
      isFinal: true,
      preview: (typed) => ours(causeIn(typed)),
      run: (typed) => orders.refuseInvoice(id, causeIn(typed)),
    };
  };

  backend.desk.push({
    id: "invoices",
    title: "发票",
    empty: "没有发票",
    seeks: "抬头、号码、手机号或姓名",
    // Without a search, invoices to be cancelled come first, then those still to be issued, then
    // the newest; the Set drops repeats.
    entries: (sought = "") =>
      (sought
        ? find(coins.invoices, sought, "issued.number", "header")
        : [
            ...new Set([
              ...coins.invoices.peekWhere("isToCancel", true),
              ...coins.invoices.peekWhere("issued.number", null).filter(({ isVoid }) => !isVoid),
              ...coins.invoices.newest(DONE),
            ]),
          ]
      ).map(({ id, userId, at, amount, issued, isVoid, isToCancel = false, refusedFor, ...invoice }) => ({
        id: String(id),
        by: userId,
        waits: isToCancel || !(issued || isVoid),
        read: () => {
          // The refusal is checked first, so that a refused invoice isn't called merely void. One
          // that is still pending has no state in its title.
          const state = refusedFor ? say`未通过` : isVoid ? say`已作废` : !!issued && say`已开票`;
          const label = isVoid ? "税务局已作废" : "作废";
          // An issued invoice can only be cancelled, whether it is still valid or already void.
          // One that became void before it was issued can still be registered as issued, after
          // which it waits for cancellation. Once a void invoice was issued or refused and nothing
          // is left to cancel, the buttons are dropped below.
          const actions = issued
            ? [{ label, isFinal: true, run: () => orders.cancelInvoice(id) }]
            : isVoid
              ? [issue(id, "已开具")] // it may have been, while it became void
              : [issue(id), turnDown(id)];
          return {
            at,
            title: joined([say`¥${amount}`, state, headerOf(invoice)], " · "),
            facts: [
              isToCancel && TO_CANCEL,
              !!refusedFor && say`未通过的原因：${ours(refusedFor)}`,
              !!issued && numbersOf(issued),
            ],
            quotes: WRITTEN.map(([whose, key]) => ({ whose, words: invoice[key] })),
            actions: isVoid && !isToCancel && (issued || refusedFor) ? [] : actions,
          };
        },
      })),
  });
}
