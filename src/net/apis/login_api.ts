import { dignityOf } from "@/common/role_type";
import { StorageManager } from "@/common/storage";
import { anyText, int } from "@/core/record";
import { preferences } from "@/platform/storage/preferences";
import { type Body, HttpUtils, httpEvents } from "../http_utils";
import { once } from "../idempotency";
import { map, post } from "../operation";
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

const dignity = () => dignityOf(StorageManager.getChooseRole());

/** An answer that gets lost costs no code: whoever tries again gets it. */
export const LoginApi = {
  /** The whole reply: "data" holds the opaque "v" that the code check sends back. */
  phone: once(
    (phone: string) => HttpUtils.post("/login/phone", { client: "app", dignity: dignity(), phone }),
    CODE_PAUSE,
  ),

  /** The whole reply: "data" is the token. A refusal is shown here, so that the caller only goes on or not. */
  async checkCode(encryptedData: string, smscode: string): Promise<Body> {
    const body = await HttpUtils.post("/login/checkcode", { encryptedData, smscode });
    if (body.code === 200) loginType.set(LoginType.phone);
    else httpEvents.refused(anyText.read(body.msg));
    return body;
  },

  wxLogin: (code: string) => signIn("/login/wx", { code }, LoginType.weChat),
  appleLogin: (identityToken: string) => signIn("/login/apple/login", { identityToken }, LoginType.apple),

  wxBindPhone: once((encryptedData: string, phone: string, smscode: string) =>
    post("/login/bindphone", { smscode, encryptedData, phone }, map),
  ),
  appleBindPhone: once((encryptedData: string, phone: string, smscode: string) =>
    post("/login/apple/bindPhone", { smscode, encryptedData, phone }, map),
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

/** The reply says whether the user is signed in ("next" 2) or has to bind a phone first ("next" 1). */
async function signIn(path: string, proof: Body, type: LoginType) {
  const reply = await post(path, { ...proof, client: "app", dignity: dignity() }, map);
  if (reply.isSuccess) loginType.set(type);
  return reply;
}
