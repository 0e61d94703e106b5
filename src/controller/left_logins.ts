import { StorageManager } from "@/common/storage";
import { LoginApi } from "@/net/apis/login_api";
import { wait } from "./delivery";

/** In milliseconds: the pauses before the server is asked again, each twice as long as the one before. */
const FIRST_PAUSE = 1_000;
const LONGEST_PAUSE = 60_000;

/** Has the server end a login that was left on this phone, as soon as there is a line: until then it would be good for half a year. */
export async function endLogin(token: string) {
  const others = () => StorageManager.getLeftLogins().filter((one) => one !== token);
  StorageManager.saveLeftLogins([...others(), token]);
  let reply = await LoginApi.logout(token);
  for (let pause = FIRST_PAUSE; reply.isLost; pause = Math.min(2 * pause, LONGEST_PAUSE)) {
    await wait(pause);
    reply = await LoginApi.logout(token);
  }
  if (reply.isSuccess) StorageManager.saveLeftLogins(others());
}

/** After a start: those that the app could tell nobody about before it was closed. */
export const endLeftLogins = () => StorageManager.getLeftLogins().forEach(endLogin);
