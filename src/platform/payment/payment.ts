import { pause } from "@/core/pause";
import { newKey } from "@/platform/network/transport";
import { isForThisMachine } from "../stand_in/stand_ins";
import { type WechatPayment, type WechatResponse, wechat } from "../wechat/wechat";
import { payByAlipay } from "./alipay";
import { appStore } from "./app_store";

/** An order, as the service that takes the money knows it. */
export type Payment =
  | { by: "wx"; request: WechatPayment }
  | { by: "ali"; orderStr: string }
  | { by: "appStore"; productId: string; orderNo: string };

/** What the payment app has reported. Only the back end knows whether the money has arrived. */
export type Outcome = { is: "paid" | "cancelled" | "unknown" } | { is: "failed"; reason: string };

/** The payment services are simulated: only on the developer's own machine. */
export const canPay = isForThisMachine;

/** In milliseconds after the user is back from the payment app. */
const TIMEOUT = 1000;

/** Opens the payment app or sheet, and waits for its result. */
export async function pay(payment: Payment): Promise<Outcome> {
  if (payment.by === "ali") {
    const { resultStatus, memo } = await payByAlipay(payment.orderStr);
    if (resultStatus === "9000") return { is: "paid" };
    if (resultStatus === "6001") return { is: "cancelled" };
    return ["8000", "6004"].includes(resultStatus) ? { is: "unknown" } : { is: "failed", reason: memo };
  }
  if (payment.by === "wx") {
    const { request } = payment;
    const answer = await wechatAnswer(request.prepayId, () => wechat.pay(request));
    if (!answer) return { is: "unknown" };
    if (answer.errCode === 0) return { is: "paid" };
    return answer.errCode === -2 ? { is: "cancelled" } : { is: "failed", reason: answer.errStr };
  }
  const { productId, orderNo } = payment;
  let isTaken = true;
  const purchase = await heard(
    appStore.onPurchase,
    (news) => news.orderNo === orderNo,
    async () => {
      isTaken = await appStore.buy(productId, orderNo);
    },
  );
  if (!isTaken) return { is: "failed", reason: "购买失败" };
  if (!purchase || purchase.status === "pending") return { is: "unknown" };
  if (purchase.status === "cancelled") return { is: "cancelled" };
  return purchase.status === "error" ? { is: "failed", reason: purchase.error } : { is: "paid" };
}

/** WeChat's code for the user, which the order needs; null without an answer. */
export function authorizeByWechat(): Promise<WechatResponse | null> {
  const state = `pay-${newKey()}`;
  return wechatAnswer(state, () => wechat.authorize("snsapi_userinfo", state));
}

const wechatAnswer = (state: string, ask: () => Promise<void>) =>
  heard(wechat.onResponse, (response) => response.state === state, ask);

/** WeChat sends all answers to all listeners: waits for the one to this request. Null when there is none. */
async function heard<T>(
  listen: (listener: (news: T) => void) => () => void,
  isMeant: (news: T) => boolean,
  ask: () => Promise<void>,
): Promise<T | null> {
  let end = () => {};
  const answer = new Promise<T>((resolve) => {
    end = listen((news) => isMeant(news) && resolve(news));
  });
  try {
    await ask();
    return await Promise.race([answer, pause(TIMEOUT).then(() => null)]);
  } finally {
    end();
  }
}
