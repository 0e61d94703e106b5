import { imClient } from "@/platform/im/im_client";
import { type ImMessage, isNotice, LineRestored, MessagesReceived } from "@/platform/im/im_events";

/** A change of what was agreed on comes as a notice. */
const isOfInterview = (message: ImMessage) =>
  isNotice(message) || String(message.body.customEvent).startsWith("interview_");

/** Calls whenever something may have happened to an interview of the user's; hands back what ends that. */
export const followInterviews = (onChanged: () => void): (() => void)[] => [
  imClient.events.on(MessagesReceived, ({ messages }) => messages.some(isOfInterview) && onChanged()),
  imClient.events.on(LineRestored, onChanged),
];
