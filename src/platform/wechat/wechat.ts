import { isForThisMachine, standIns } from "../stand_in/stand_ins";
import { type Saved, shareOrSave } from "./share_file";

/** An answer of WeChat, sent to everybody who listens. */
export interface WechatResponse {
  kind: "auth" | "share" | "pay";
  code: string | null;
  errCode: number;
  errStr: string;
  /** What its request is known by: the state of an authorisation, the `prepayId` of a payment. */
  state?: string;
}

/** What the server has agreed with WeChat about a payment. */
export interface WechatPayment {
  appId: string;
  partnerId: string;
  prepayId: string;
  packageValue: string;
  nonceStr: string;
  timeStamp: number;
  sign: string;
}

/** A card in a chat that opens a page of the mini-program. */
export interface MiniProgramCard {
  userName: string;
  path: string;
  title: string;
  /** Opens where the mini-program cannot. */
  webpageUrl: string;
  picture: Blob;
}

/** What the app asks of the WeChat app on the phone. */
export interface Wechat {
  register(appId: string, universalLink: string): Promise<boolean>;
  isInstalled(): Promise<boolean>;
  /** The answer arrives as a response. */
  authorize(scope: string, state: string): Promise<void>;
  /** Likewise; over once the user is back from WeChat. */
  pay(payment: WechatPayment): Promise<void>;
  /** "saved" when nobody took the card and its picture lies on the phone instead. */
  shareMiniProgram(card: MiniProgramCard): Promise<"shared" | "cancelled" | Saved>;
  /** Whether the operator has a mini-program. */
  readonly hasMiniProgram: boolean;
  /** Leaves the app for a page of it, in its released edition. */
  openMiniProgram(userName: string, path: string): Promise<void>;
  onResponse(listener: (response: WechatResponse) => void): () => void;
}

const listeners = new Set<(response: WechatResponse) => void>();
const answer = (response: WechatResponse) => {
  for (const listener of [...listeners]) listener(response);
};

/** The state of an authorisation that signs somebody in. */
export const SIGN_IN = "wxlogin";

/** Whether people can bind their WeChat, into which red envelopes are then paid. */
export const canBindWechat = isForThisMachine;

/** In a browser there is no WeChat: a sheet asks what it would answer, and pictures go through the system's own sharing. */
export const wechat: Wechat = {
  register: async () => true,
  isInstalled: async () => typeof window !== "undefined" && isForThisMachine,
  async authorize(_scope, state) {
    const ask = state === SIGN_IN ? () => standIns.signIn("微信登录（模拟）", "wx-ok") : standIns.allow;
    const { code, error } = canBindWechat ? await ask() : { code: null, error: "微信登录暂未开通" };
    const errCode = error ? -1 : code ? 0 : -4;
    answer({ kind: "auth", code, errCode, errStr: error ?? "", state });
  },
  async pay({ prepayId, sign }) {
    const amount = prepayId.split("/")[1] ?? "";
    const ending = await standIns.pay({ service: "wechat", amount, ticket: sign });
    if (ending === "lost") return;
    const errCode = { paid: 0, later: 0, cancelled: -2, failed: -1 }[ending];
    answer({ kind: "pay", code: null, errCode, errStr: errCode === -1 ? "银行卡余额不足" : "", state: prepayId });
  },
  shareMiniProgram: ({ picture }) => shareOrSave(new File([picture], "share.jpeg", { type: picture.type })),
  hasMiniProgram: isForThisMachine,
  openMiniProgram: () => standIns.upload(),
  onResponse(listener) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
};
