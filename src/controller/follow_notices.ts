import { imClient } from "@/platform/im/im_client";
import { isNotice, MessagesReceived } from "@/platform/im/im_events";

/** Calls for each new system notice, such as the result of a review. Returns what unsubscribes. */
export const followNotices = (renew: () => unknown): (() => void) =>
  imClient.events.on(MessagesReceived, ({ messages }) => messages.some(isNotice) && renew());
