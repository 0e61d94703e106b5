import type { PaymentParameters } from "@/model/props/order_models";
import type { RechargeOrder } from "@/net/apis/prop_api";
import type { Payment } from "@/platform/payment/payment";
import { PayType } from "@/shared/pay_type";

interface ChannelRow {
  title: string;
  icon: string;
  /** Says first who is about to pay, by a code that the order needs. */
  needsCode: boolean;
  /** Who gives up in its app leaves the checkout too, instead of being back on it. */
  endsCheckout: boolean;
  /** What an order over so many yuan says of it. */
  order: (yuan: number) => Pick<RechargeOrder, "payType" | "tradeType" | "scence" | "totalFee">;
  payment: (parameters: PaymentParameters) => Payment;
}

const rows = {
  wx: {
    title: "微信支付",
    icon: "assets/images/icon_wx_pay.png",
    needsCode: true,
    endsCheckout: false,
    order: () => ({ tradeType: "APP", payType: PayType.wechat }),
    payment: ({ appid, partnerId, prepayId, packageValue, noncestr, timestamp, sign }) => ({
      by: "wx",
      request: {
        appId: appid ?? "",
        partnerId: partnerId ?? "",
        prepayId: prepayId ?? "",
        packageValue: packageValue ?? "",
        nonceStr: noncestr ?? "",
        timeStamp: Number(timestamp),
        sign: sign ?? "",
      },
    }),
  },
  ali: {
    title: "支付宝支付",
    icon: "assets/images/icon_ali_pay.png",
    needsCode: false,
    endsCheckout: true,
    order: (yuan) => ({ scence: "app", payType: PayType.alipay, totalFee: yuan }),
    payment: ({ orderStr }) => ({ by: "ali", orderStr: orderStr ?? "" }),
  },
} satisfies Record<string, ChannelRow>;

export type Channel = keyof typeof rows;

/** The ways to pay among which the checkout lets the user choose. */
export const channels: Record<Channel, ChannelRow> = rows;
