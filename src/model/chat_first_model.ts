import { anyText, bool, id, record } from "@/core/record";
import { required } from "./fields";

/** Whether two users have talked before. */
export class ChatFirstModel extends record({
  greetings: anyText, // with placeholders
  chatSessionId: id,
  isFirstChat: required(bool),
  positionId: id, // the post that the chat is about
}) {}
