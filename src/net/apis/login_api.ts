import { dignityOf } from "@/common/role_type";
import { StorageManager } from "@/common/storage";
import { anyText, int } from "@/core/record";
import { preferences } from "@/platform/storage/preferences";
import type { ApiResponse } from "../api_response";
import { httpEvents } from "../http_utils";
import { once } from "../idempotency";
import { after, map, post, whole } from "../operation";
import { CODE_PAUSE } from "./sms_api";
import { userId } from "./user_api";

export enum LoginType {
  phone,
  weChat,
  apple,
}

/** How the user last proved who they are; binding a phone goes on in the same way. */
export const loginType = {
  get: () => preferences.get("LoginTypeKey", int) as LoginType | null,
  set: (type: LoginType) => preferences.set("LoginTypeKey", type),
};

const remember =
  (type: LoginType) =>
  ({ isSuccess }: ApiResponse<unknown>) => {
    if (isSuccess) loginType.set(type);
  };

const dignity = () => dignityOf(StorageManager.getChooseRole());

/** An answer that gets lost costs no code: whoever tries again gets it. */
export const LoginApi = {
  /** The whole reply: "data" holds the opaque "v" that the code check sends back. */
  phone: once(
    (phone: string) => whole("post", "/login/phone", { client: "app", dignity: dignity(), phone }),
    CODE_PAUSE,
  ),

  /**
   * The whole reply: "data" is the token, or a question to be answered first, by `isMine`: see `askWhose`. A refusal is shown here, so
   * that the caller only goes on or not.
   */
  checkCode: (encryptedData: string, smscode: string, isMine?: 0 | 1) =>
    after(whole("post", "/login/checkcode", { encryptedData, smscode, isMine }), ({ code, msg }) => {
      if (code === 200) loginType.set(LoginType.phone);
      else httpEvents.refused(anyText.read(msg));
    }),

  // The reply says whether the user is signed in ("next" 2) or has to bind a phone first ("next" 1).
  wxLogin: (code: string) =>
    after(post("/login/wx", { code, client: "app", dignity: dignity() }, map), remember(LoginType.weChat)),
  appleLogin: (identityToken: string) =>
    after(
      post("/login/apple/login", { identityToken, client: "app", dignity: dignity() }, map),
      remember(LoginType.apple),
    ),

  wxBindPhone: once((encryptedData: string, phone: string, smscode: string, isMine?: 0 | 1) =>
    post("/login/bindphone", { smscode, encryptedData, phone, isMine }, map),
  ),
  appleBindPhone: once((encryptedData: string, phone: string, smscode: string, isMine?: 0 | 1) =>
    post("/login/apple/bindPhone", { smscode, encryptedData, phone, isMine }, map),
  ),

  /** Ends a login, whoever is signed in by now. */
  logout: (token: string) => post("/login/logout", { token }),

  /** Signs the web page in that shows the scanned code; the server's message counts after a success too. */
  qrCodeLogin: (tempToken: string) =>
    post(
      "/qrcode/qrcodeLogin",
      {
        tempToken,
        appToken: StorageManager.getToken(),
        userId: userId(),
      },
      ({ data, msg }) => ({ value: data ?? null, msg: anyText.read(msg) ?? undefined }),
    ),
};
