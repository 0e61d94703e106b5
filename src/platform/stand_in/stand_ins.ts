/** Simulated services are offered only on the developer's own machine. */
export const isForThisMachine =
  typeof location === "undefined" || /^(localhost|127(\.\d+){3}|\[::1\])$/.test(location.hostname);

/** The answer of a sign-in service. Without code and error, the user has cancelled. */
export interface StandInAnswer {
  code: string | null;
  error?: string;
}

export interface PaymentAsked {
  service: "wechat" | "alipay" | "appStore";
  /** Yuan, with two decimals. */
  amount: string;
  /** Lets the simulated service tell our back end that the order has been paid. The App Store uses a receipt instead. */
  ticket: string | null;
}

/** "lost": paid, but the app gets no answer. "later": paid after a minute. */
export type PaymentEnding = "paid" | "cancelled" | "failed" | "lost" | "later";

/** Simulators (mocks) of outside services: a sheet asks the tester what the service answers. Set in config.ts. */
export const standIns = {
  signIn: async (_title: string, _prefix: string): Promise<StandInAnswer> => ({ code: null }),
  /** WeChat's authorisation before a payment. */
  allow: async (): Promise<StandInAnswer> => ({ code: null }),
  pay: async (_payment: PaymentAsked): Promise<PaymentEnding> => "cancelled",
  /** The mini-program's upload page for resumes. */
  upload: async () => {},
  /** The result of a face check; null when cancelled. */
  face: async (): Promise<string | null> => null,
  /** A location set at `/desk`; null to use the real one. */
  place: async (): Promise<{ latitude: number; longitude: number } | null> => null,
};
