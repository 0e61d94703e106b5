/** A server that others reach signs nobody in by a stand-in's word, so the app offers none there. */
export const isForThisMachine =
  typeof location === "undefined" || /^(localhost|127(\.\d+){3}|\[::1\])$/.test(location.hostname);

/** What a sign-in service outside the app would answer; neither a code nor an error means that the user refused. */
export interface StandInAnswer {
  code: string | null;
  error?: string;
}

/** What a payment app is asked for. */
export interface PaymentAsked {
  service: "wechat" | "alipay" | "appStore";
  /** Yuan, with two decimals. */
  amount: string;
  /** Who shows it may tell our back end that the order has been paid; the App Store gives a receipt instead. */
  ticket: string | null;
}

/** How a payment ends: "lost" is paid for, but the app never hears of it, "later" arrives after a minute. */
export type PaymentEnding = "paid" | "cancelled" | "failed" | "lost" | "later";

/** The person at the browser answers for services that are not there; the app says how they are asked. */
export const standIns = {
  signIn: async (_title: string, _prefix: string): Promise<StandInAnswer> => ({ code: null }),
  /** Whether WeChat may tell the app who is about to pay. */
  allow: async (): Promise<StandInAnswer> => ({ code: null }),
  pay: async (_payment: PaymentAsked): Promise<PaymentEnding> => "cancelled",
  /** In place of the mini-program's page for resumes. */
  upload: async () => {},
  /** What a face check comes to, as its service says it; null when the user leaves it. */
  face: async (): Promise<string | null> => null,
  /** Where the desk has sent the phone; null while it is where it is. */
  place: async (): Promise<{ latitude: number; longitude: number } | null> => null,
};
