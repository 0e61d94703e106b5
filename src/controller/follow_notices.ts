import { imClient } from "@/platform/im/im_client";
import { isNotice, MessagesReceived } from "@/platform/im/im_events";

/** Calls whenever the system has something new to say, such as the result of a review. Returns what ends it. */
export const followNotices = (renew: () => unknown): (() => void) =>
  imClient.events.on(MessagesReceived, ({ messages }) => messages.some(isNotice) && renew());
