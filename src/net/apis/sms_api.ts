import { onceMore } from "../once_more";
import { get, map } from "../operation";

/** Each makes the server send a code by text message: one, when it is asked again at once. */
export const SMSApi = {
  bindPhone: (phone: string) => onceMore(() => get("/sms/bind", { phone }, map)),
  smsLogoff: (phone: string) => onceMore(() => get("/sms/logoff", { phone }, map)),
  /** To the company administrator's own phone. */
  changeAd: () => onceMore(() => get("/sms/changeAd")),
};
