import { kindOf } from "@/model/chat/message_kinds";
import { imClient } from "@/platform/im/im_client";
import { ConversationsUpdated, MessagesReceived } from "@/platform/im/im_events";

/** Calls whenever something may have happened to an interview of the user's; hands back what ends that. */
export const followInterviews = (onChanged: () => void): (() => void)[] => [
  imClient.events.on(
    MessagesReceived,
    ({ messages }) => messages.some(({ body }) => kindOf(body.customEvent)?.about === "interview") && onChanged(),
  ),
  // Another contact to ask for is no message, nor is the end of an account, which takes chats and interviews along.
  imClient.events.on(ConversationsUpdated, ({ read }) => read === null && onChanged()),
];
