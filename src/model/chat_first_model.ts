import { anyText, bool, id, record, required } from "@/core/record";

/** Whether two users have talked before. */
export class ChatFirstModel extends record({
  greetings: anyText, // with placeholders
  chatSessionId: id,
  isFirstChat: required(bool, false),
  positionId: id, // the post that the chat is about
  whyOver: anyText, // says why nothing more can be sent
}) {}
