/** How an order is paid for, as requests name it. */
export const PayType = {
  wechat: 1,
  alipay: 2,
  appStore: 4,
  /** To the operator, by way of the customer service: at the desk they note that it has come. */
  service: 5,
} as const;
export type PayType = (typeof PayType)[keyof typeof PayType];

/** What the back end answers about an order whose payment has failed for good or was given back, instead of not having come yet. */
export const PAYMENT_REFUSED = 410;
/** And what it answers when the 岚豆 don't cover something. */
export const TOO_LITTLE_MONEY = 402;
