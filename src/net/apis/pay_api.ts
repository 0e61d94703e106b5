import { NewOrder } from "@/model/props/order_models";
import { PayType } from "@/shared/pay_type";
import { post, read } from "../operation";

/** Recharges by the App Store. */
export const PayApi = {
  createApplePayOrder: (productId: number) => {
    const unused = { propType: null, postId: null, douPrice: null, num: null, realPrice: null };
    return post(
      "/pay/createOrder",
      { productId, payType: PayType.appStore, handleType: 1, ...unused },
      read(NewOrder, { from: "data.data" }),
    );
  },
  /** Hands over the store's receipt: what was paid is credited then. */
  applePayNotify: (orderNo: string, receipt: string) => post("/pay/apple/native/notify", { orderNo, receipt }),
};
