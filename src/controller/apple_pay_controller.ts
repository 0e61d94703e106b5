import { reaction } from "mobx";
import { OpenOrder, openOrders, paysAgain, paysAllTheSame, Stage } from "@/actions/open_order";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator, put } from "@/core/navigator";
import { text } from "@/core/record";
import { NewOrder, type ProductModel } from "@/model/props/order_models";
import { PayApi } from "@/net/apis/pay_api";
import { PropApi } from "@/net/apis/prop_api";
import { once } from "@/net/idempotency";
import { onReconnect } from "@/platform/im/on_reconnect";
import { appStore, type Purchase } from "@/platform/payment/app_store";
import { pay } from "@/platform/payment/payment";
import { preferences } from "@/platform/storage/preferences";
import { PAYMENT_REFUSED } from "@/shared/pay_type";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** Order numbers sent to the store whose outcome isn't known yet, oldest first. */
const PENDING = "com.velmora.iospay";
const pendingOrders = {
  all: () => (preferences.get(PENDING, text) ?? "").split(",").filter(Boolean),
  add: (orderNo: string) => preferences.set(PENDING, [...pendingOrders.all(), orderNo].join(",")),
  remove(orderNo: string) {
    const others = pendingOrders.all().filter((other) => other !== orderNo);
    if (others.length > 0) preferences.set(PENDING, others.join(","));
    else preferences.remove(PENDING);
  },
};

const CHANNEL = "appStore";

const fail = (reason: string | null): false => {
  VelmoraToast.show(reason || "支付失败!");
  return false;
};

/** In-app purchases (App Store). A purchase stays unfinished in the store until the back end has credited it. */
export class ApplePayController {
  /** Paid but not credited yet, by order number. */
  private readonly paid = new Map<string, Purchase>();
  private readonly order = once(PayApi.createApplePayOrder);
  private isBuying = false;
  /** The order that the user is paying right now. */
  private orderNo = "";

  constructor() {
    appStore.onPurchase((purchase) => void this.receive(purchase));
    onReconnect(this.creditPaid);
    reaction(() => find(ProfileController).token, this.creditPaid);
  }

  /** True once the amount has been credited. Stops when the user leaves the page before the store's sheet has opened. */
  async buy(product: ProductModel): Promise<boolean> {
    if (this.isBuying) return false;
    this.isBuying = true;
    const { page } = navigator;
    const isWanted = () => page?.isOpen !== false;
    const hide = VelmoraLoading.show("加载中...");
    try {
      const isSettled = await this.settleEarlier(isWanted);
      if (isSettled !== null) return isSettled;
      const isPaid = await this.buyNow(product, isWanted);
      if (isPaid && !isWanted()) {
        VelmoraToast.show("充值成功");
        navigator.lookAgain();
      }
      return isPaid;
    } finally {
      this.isBuying = false;
      this.orderNo = "";
      hide();
    }
  }

  /** First looks for earlier payments that were not credited. Null when the user still wants to pay now. */
  private async settleEarlier(isWanted: () => boolean): Promise<boolean | null> {
    const replies = await Promise.all([...this.paid.values()].map(this.credit));
    const lost = replies.find(({ isLost }) => isLost);
    if (lost) return fail(lost.msg);
    const hasArrived = replies.some(({ isSuccess }) => isSuccess);
    if (!isWanted()) {
      if (hasArrived) VelmoraToast.show("充值成功");
      return false; // the page has closed
    }
    if (hasArrived && !(await paysAgain())) return false;
    const unclear = pendingOrders.all().filter((orderNo) => !this.paid.has(orderNo));
    if (unclear.length === 0) return null;
    if (!(await paysAllTheSame())) return false;
    const left = pendingOrders.all();
    unclear.forEach(pendingOrders.remove);
    const hasCome = unclear.some((orderNo) => !left.includes(orderNo)); // while the dialog was open
    return hasCome && !(await paysAgain()) ? false : null;
  }

  /** A new order, or the same one again after a cancelled payment. Null when that was paid after all, and one is enough. */
  private async orderNumber(productId: number): Promise<string | null> {
    const open = openOrders.all().findLast((one) => one.productId === productId && one.channel === CHANNEL);
    const reply = open && (await PropApi.payOrderInfo(open.number));
    if (reply && !reply.isSuccess && reply.code !== PAYMENT_REFUSED) return open.number;
    if (open) openOrders.forget(open.number);
    if (reply?.isSuccess && !(await paysAgain())) return null;
    return (await this.order(productId)).responseData?.orderId ?? "";
  }

  private async buyNow({ id, appleProductId }: ProductModel, isWanted: () => boolean): Promise<boolean> {
    const productId = appleProductId ?? "";
    if (!(await appStore.isAvailable())) return fail("不允许应用内支付");
    const isSold = await appStore.sells(productId).catch(() => null);
    if (!isSold) return fail(isSold === null ? "获取商品信息失败" : "暂无该商品");
    const orderNo = await this.orderNumber(id!);
    if (orderNo === "") return fail("获取订单号失败");
    if (orderNo === null || !isWanted()) return false;

    this.orderNo = orderNo;
    openOrders.forget(orderNo); // it must not be paid twice
    pendingOrders.add(orderNo);
    const outcome = await pay({ by: "appStore", productId, orderNo });
    if (outcome.is === "cancelled" || outcome.is === "failed") {
      pendingOrders.remove(orderNo);
      const order = new NewOrder({ orderId: orderNo });
      openOrders.keep(new OpenOrder({ order, productId: id, channel: CHANNEL, stage: Stage.ordered, at: Date.now() }));
      return fail(outcome.is === "failed" ? outcome.reason : "取消支付");
    }
    const purchase = this.paid.get(orderNo);
    const reply = purchase && (await this.credit(purchase));
    return reply?.isSuccess || fail(reply && !reply.isLost ? reply.msg : "支付结果还在确认中，请稍后查看");
  }

  /** The store reports a purchase, now or after a restart. */
  private async receive(purchase: Purchase) {
    const { status, orderNo } = purchase;
    if (status === "pending") return;
    if (status === "cancelled" || status === "error") {
      pendingOrders.remove(orderNo);
      return appStore.finish(purchase);
    }
    this.paid.set(orderNo, purchase);
    await this.creditPaid();
  }

  /** All but the current order, which `buyNow` credits itself. */
  private readonly creditPaid = async () => {
    if (!find(ProfileController).isLogin) return;
    for (const purchase of this.paid.values()) {
      if (purchase.orderNo === this.orderNo || !(await this.credit(purchase)).isSuccess) continue;
      VelmoraToast.show("充值成功");
      navigator.lookAgain();
    }
  };

  /** Sends the receipt to the back end; then the purchase is finished in the store, or refunded. */
  private readonly credit = async (purchase: Purchase) => {
    const reply = await PayApi.applePayNotify(purchase.orderNo, purchase.receipt);
    if (reply.isSuccess || reply.code === PAYMENT_REFUSED) {
      this.paid.delete(purchase.orderNo);
      pendingOrders.remove(purchase.orderNo);
      await appStore.finish(purchase);
    }
    return reply;
  };
}

/** At the start on an iPhone, or with the first purchase if the script failed to load. */
export const startApplePay = () => find.optional(ApplePayController) ?? put(new ApplePayController());
