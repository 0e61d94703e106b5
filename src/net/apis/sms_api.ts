import { get, map } from "../operation";

/** Each makes the server send a code by text message. */
export const SMSApi = {
  bindPhone: (phone: string) => get("/sms/bind", { phone }, map),
  smsLogoff: (phone: string) => get("/sms/logoff", { phone }, map),
  /** To the company administrator's own phone. */
  changeAd: () => get("/sms/changeAd"),
};
