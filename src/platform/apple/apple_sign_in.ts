import { standIns } from "../stand_in/stand_ins";

/** Signs in with Apple, asking for e-mail and name: the identity token, or null when the user leaves it. */
export const requestAppleCredential = async (): Promise<string | null> =>
  (await standIns.signIn("通过 Apple 登录（模拟）", "apple-ok")).code;
