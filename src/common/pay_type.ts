/** How an order is paid for, as requests name it. */
export const PayType = { wechat: 1, alipay: 2, appStore: 4 } as const;
export type PayType = (typeof PayType)[keyof typeof PayType];
