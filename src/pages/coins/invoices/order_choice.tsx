/*
 * Holds the choice of orders for an invoice and draws it. A choice is a plain read-only array: a
 * tap on a card goes to the owner through onTap, toggled makes the next array, and both card and
 * bar are drawn from what the owner passes back in. Amounts are summed by sumOf, which takes fen
 * and gives yuan.
 */
import type { InvoiceOrder } from "@/model/invoice";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { ChooseAllBar } from "@/widgets/bottom_bar";
import { ChoiceMark } from "@/widgets/velmora_choice";
import { inYuan, sumOf } from "./money";

type Orders = readonly InvoiceOrder[];

/**
 * Orders are compared by id, so one that was loaded anew still counts as the same. It walks
 * through the whole choice for an order that isn't in it.
 */
export const isIn = (orders: Orders, { id }: InvoiceOrder): boolean => orders.some((one) => one.id === id);

/** With the tapped one, or without it when it was there. */
export const toggled = (orders: Orders, order: InvoiceOrder): Orders =>
  isIn(orders, order) ? orders.filter(({ id }) => id !== order.id) : [...orders, order];

/** Why an invoice is over less than was paid. */
export const LeftOut = ({ order: { inRedEnvelopes, billed } }: { order: InvoiceOrder }) => (
  <>
    {inRedEnvelopes ? `，已扣除面试红包${inRedEnvelopes}元` : null}
    {billed ? `，此前已开票${billed}元` : null}
  </>
);

interface OrderCardProps {
  order: InvoiceOrder;
  isChosen: boolean;
  onTap: () => void;
}

/** A recharge that an invoice can be asked for. */
export const OrderCard = ({ order, isChosen, onTap }: OrderCardProps) => (
  <button
    type="button"
    role="checkbox"
    aria-checked={isChosen}
    className="presses-row mb-10 flex w-full items-center gap-12 rounded-12 bg-white px-14 py-16 text-left"
    onClick={() => onTap()}
  >
    <ChoiceMark isChosen={isChosen} size={18} />
    <span className="min-w-0 flex-1">
      <span className="block truncate text-16 font-medium">{order.title}</span>
      <span className="mt-4 block text-12 text-ink-faint">
        {DateTimeUtils.getYYYYMMddWithSlash(order.createTime)}
        <LeftOut order={order} />
      </span>
    </span>
    <span className="shrink-0 text-16 font-medium">¥ {sumOf([order]).toFixed(2)}</span>
  </button>
);

/**
 * The card prints two decimals, the bar drops them for whole yuan: 12,800 fen read 128.00 on the
 * card and 128 in the total.
 */
interface OrderBarProps {
  chosen: Orders;
  isAll: boolean;
  onAll: () => void;
  onApply: () => void;
}

/** What the chosen ones come to. */
export const OrderBar = ({ chosen, isAll, onAll, onApply }: OrderBarProps) => (
  <ChooseAllBar isAll={isAll} onAll={onAll} button="申请开票" onPressed={onApply}>
    <span className="ml-4 text-12 text-ink-faint">
      <span className="block text-ink">
        合计: <span className="font-digits text-16 text-brand">{inYuan(sumOf(chosen))}</span>
      </span>
      共{chosen.length}笔订单
    </span>
  </ChooseAllBar>
);
