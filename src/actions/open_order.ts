import { wantsAnother } from "@/actions/earlier_attempts";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { anyText, int, record } from "@/core/record";
import { recordOf } from "@/model/fields";
import { NewOrder } from "@/model/props/order_models";
import { PropApi } from "@/net/apis/prop_api";
import { preferences } from "@/platform/storage/preferences";
import { dialogColors, VelmoraDialog } from "@/widgets/velmora_dialog";

/** How far an order's payment has come, as far as the phone knows. */
export const Stage = {
  ordered: 0,
  /** The user has been sent off to pay, and nobody has said that they didn't. */
  sentOff: 1,
  /** They know that it may be paid, and chose to go on all the same. */
  letBe: 2,
} as const;

/** An order that is not known to be paid. */
export class OpenOrder extends record({
  order: recordOf(() => NewOrder),
  productId: int,
  channel: anyText,
  stage: int,
  at: int,
}) {
  get number(): string {
    return this.order?.orderId ?? "";
  }
}

/** The payment services take no money for an older one. */
const LASTS = 2 * 3_600_000;

/** Everybody has their own on this phone. */
const key = () => `openOrders/${find(ProfileController).userInfo?.userId}`;

/** What was ordered and not paid for, the latest last: the next try goes on with it, also after a restart. */
export const openOrders = {
  all(): OpenOrder[] {
    const read = (text: unknown) => (JSON.parse(text as string) as object[]).map((one) => OpenOrder.fromJson(one));
    const orders = preferences.get(key(), { read }) ?? [];
    return orders.filter(({ at }) => Date.now() - (at ?? 0) < LASTS);
  },
  keep: (open: OpenOrder) => write([...without(open.number), open]),
  forget: (number: string) => write(without(number)),
  /** Whoever has spent their 岚豆 knows of them. */
  async forgetArrived() {
    for (const { stage, number } of openOrders.all())
      if (stage !== Stage.ordered && (await PropApi.payOrderInfo(number)).isSuccess) openOrders.forget(number);
  },
};

const without = (number: string) => openOrders.all().filter((one) => one.number !== number);

function write(orders: readonly OpenOrder[]) {
  if (orders.length > 0) preferences.set(key(), JSON.stringify(orders));
  else preferences.remove(key());
}

/** An earlier payment has been credited after all. */
export const paysAgain = () =>
  wantsAnother({ title: "上一笔充值已到账", content: "还要再充一笔吗？", okText: "再充一笔" });

/** Nobody knows yet what has become of an earlier payment. */
export const paysAllTheSame = () =>
  VelmoraDialog.showAlert({
    title: "上一笔支付还在确认中",
    content: "如果已经付款，请不要重复支付，到账后岚豆会自动增加。",
    okText: "继续支付",
    okColor: dialogColors.grey,
    cancelText: "再等等",
    cancelColor: dialogColors.blue,
  });
