import { text } from "@/core/record";
import { get, put, read } from "../operation";

/** News for this phone while the app is closed. */
export const PhoneApi = {
  getNoticeKey: () => get("/user/phone/noticeKey", undefined, read(text)),
  /** Where its browser takes them. They end with the login. */
  takeNotices: (address: { endpoint: string; p256dh: string; auth: string }) => put("/user/phone/notices", address),
};
