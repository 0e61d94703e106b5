import { navigator } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import type { PropBuyRecordModel, PropConsumeRecordModel } from "@/model/props/order_models";
import { PropApi } from "@/net/apis/prop_api";
import { recordsPageOf } from "@/net/list_reply";
import { Consumed } from "@/shared/codes";

const keyOf = ({ id }: { id: number | null }) => id;

/** What was paid for 岚豆, and what has come of them. */
export class CoinRecordsLogic {
  readonly recharges = new PagedList((page) => recordsPageOf(PropApi.getOrderLogList(page)), keyOf);
  /** By the server's number of each: all, what came in, what went out. */
  readonly movements = [0, 1, 2].map(
    (direction) => new PagedList((page) => recordsPageOf(PropApi.getAccountLogList(direction, page)), keyOf),
  );
}

const states: Record<string, string> = { 0: "（待付款）", 2: "（已退款）", 3: "（未到账）" };

/** What was bought, and whether it is still to be paid, or was taken back. */
export const boughtIn = ({ title, orderStatus }: PropBuyRecordModel) =>
  (title ?? "") + (states[orderStatus ?? ""] ?? "");

/** The page that says how to pay for an order. */
export const waysToPay = ({ orderStatus, orderNo, totalFee, ends }: PropBuyRecordModel) => {
  const order = { number: orderNo ?? "", price: (totalFee ?? 0) / 100, ends };
  return orderStatus === "0" ? () => void navigator.open("/jobhunter/prop/service_pay", order) : undefined;
};

const causes: Record<Consumed, string> = {
  [Consumed.deposit]: "岚豆充值",
  [Consumed.purchase]: "购买道具",
  [Consumed.envelope]: "发布红包岗位",
  [Consumed.envelopeBack]: "红包退回",
};

/** What a movement was for. A recharge that takes 岚豆 away was refunded, or never paid. */
export const causeOf = ({ consumeDescribe, isIn }: PropConsumeRecordModel) =>
  consumeDescribe === Consumed.deposit && !isIn ? "充值扣回" : causes[consumeDescribe as Consumed];
