import { once } from "../idempotency";
import { get, map } from "../operation";

/** For so long the server sends a phone no other code. */
export const CODE_PAUSE = 60_000;

/** Each makes the server send a code by text message: one, when its answer got lost and it is asked again. */
export const SMSApi = {
  bindPhone: once((phone: string) => get("/sms/bind", { phone }, map), CODE_PAUSE),
  smsLogoff: once((phone: string) => get("/sms/logoff", { phone }, map), CODE_PAUSE),
  /** To the company administrator's own phone. */
  changeAd: once(() => get("/sms/changeAd"), CODE_PAUSE),
};
