import { imClient } from "@/platform/im/im_client";
import { ConversationsUpdated, type ImMessage, isNotice, MessagesReceived } from "@/platform/im/im_events";

/** A change of what was agreed on comes as a notice. */
const isOfInterview = (message: ImMessage) =>
  isNotice(message) || String(message.body.customEvent).startsWith("interview_");

/** Calls whenever something may have happened to an interview of the user's; hands back what ends that. */
export const followInterviews = (onChanged: () => void): (() => void)[] => [
  imClient.events.on(MessagesReceived, ({ messages }) => messages.some(isOfInterview) && onChanged()),
  // Who cancels their account takes chats and interviews along.
  imClient.events.on(ConversationsUpdated, ({ read }) => read === null && onChanged()),
];
