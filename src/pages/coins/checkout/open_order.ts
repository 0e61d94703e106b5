import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { anyText, bool, int, record } from "@/core/record";
import { recordOf } from "@/model/fields";
import { NewOrder } from "@/model/props/order_models";
import { preferences } from "@/platform/storage/preferences";
import { VelmoraDialog } from "@/widgets/velmora_dialog";

/** An order that is not known to be paid. */
export class OpenOrder extends record({
  order: recordOf(() => NewOrder),
  channel: anyText,
  /** The user has been sent off to pay, and nobody has said that they didn't. */
  mayBePaid: bool,
  at: int,
}) {
  get number(): string {
    return this.order?.orderId ?? "";
  }
}

/** The payment services take no money for an older one. */
const LASTS = 2 * 3_600_000;

/** Everybody has their own on this phone, in each role. */
const keyOf = (productId: number) => {
  const { userInfo, roleType } = find(ProfileController);
  return `openOrder/${userInfo?.userId}/${roleType}/${productId}`;
};

/** What was ordered and not paid for, one for each amount on sale: the next try goes on with it, also after a restart. */
export const openOrders = {
  get(productId: number): OpenOrder | null {
    const open = preferences.get(keyOf(productId), { read: (text) => OpenOrder.fromJson(JSON.parse(text as string)) });
    return open && Date.now() - (open.at ?? 0) < LASTS ? open : null;
  },
  set(productId: number, open: OpenOrder | null) {
    if (open) preferences.set(keyOf(productId), JSON.stringify(open));
    else preferences.remove(keyOf(productId));
  },
};

/** An earlier payment has been credited after all. */
export const wantsAnother = () =>
  VelmoraDialog.showAlert({
    title: "上一笔充值已到账",
    content: "还要再充一笔吗？",
    okText: "再充一笔",
    cancelText: "不用了",
  });

/** Nobody knows yet what has become of an earlier payment. */
export const paysAllTheSame = () =>
  VelmoraDialog.showAlert({
    title: "上一笔支付还在确认中",
    content: "如果已经付款，请不要重复支付，到账后岚豆会自动增加。",
    okText: "继续支付",
    cancelText: "再等等",
  });
