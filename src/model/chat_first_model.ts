import { anyText, bool, int, record } from "@/core/record";
import { required } from "./fields";

/** Whether two users have talked before. */
export class ChatFirstModel extends record({
  greetings: anyText, // with placeholders
  chatSessionId: int,
  isFirstChat: required(bool),
  positionId: int, // the post that the chat is about
}) {}
