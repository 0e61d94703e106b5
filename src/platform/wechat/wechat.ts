import { isForThisMachine, standIns } from "../stand_in/stand_ins";
import { saveFile, shareFile } from "./share_file";

/** An answer of WeChat, sent to everybody who listens. */
export interface WechatResponse {
  kind: "auth" | "share" | "pay";
  code: string | null;
  errCode: number;
  errStr: string;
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
  /** "saved" when nobody took the card and its picture lies on the phone instead. */
  shareMiniProgram(card: MiniProgramCard): Promise<"shared" | "saved" | "cancelled">;
  /** Leaves the app for a page of a mini-program, in its released edition. */
  openMiniProgram(userName: string, path: string): Promise<void>;
  onResponse(listener: (response: WechatResponse) => void): () => void;
}

const listeners = new Set<(response: WechatResponse) => void>();

/** In a browser there is no WeChat: a sheet asks what it would answer, and pictures go through the system's own sharing. */
export const wechat: Wechat = {
  register: async () => true,
  isInstalled: async () => typeof window !== "undefined" && isForThisMachine,
  async authorize() {
    const answer = isForThisMachine
      ? await standIns.signIn("微信登录（模拟）", "wx-ok")
      : { code: null, error: "微信登录暂未开通" };
    const response: WechatResponse = { kind: "auth", code: answer.code, errCode: answer.code ? 0 : -4, errStr: "" };
    if (answer.error) Object.assign(response, { errCode: -1, errStr: answer.error });
    for (const listener of [...listeners]) listener(response);
  },
  async shareMiniProgram({ picture }) {
    const file = new File([picture], "share.jpeg", { type: picture.type });
    const result = await shareFile(file);
    if (result !== "refused") return result;
    saveFile(file);
    return "saved";
  },
  openMiniProgram: () => standIns.upload(),
  onResponse(listener) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
};
