import { standIns } from "../stand_in/stand_ins";

/** As Alipay reports it: 9000 paid, 6001 cancelled, 8000 and 6004 not known yet, anything else failed. */
export interface AlipayResult {
  resultStatus: string;
  memo: string;
}

const RESULTS = {
  paid: ["9000", ""],
  cancelled: ["6001", "用户中途取消"],
  failed: ["4000", "银行卡余额不足"],
  lost: ["6004", "支付结果未知"],
  later: ["8000", "正在处理中"],
} as const;

/** Hands Alipay an order in the text that the server has signed for it. In a browser a sheet takes its place. */
export async function payByAlipay(orderStr: string): Promise<AlipayResult> {
  const order = new URLSearchParams(orderStr);
  const amount = order.get("total_amount") ?? "";
  const ending = await standIns.pay({ service: "alipay", amount, ticket: order.get("sign") });
  const [resultStatus, memo] = RESULTS[ending];
  return { resultStatus, memo };
}
