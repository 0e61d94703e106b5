import { anyText, id, int, record } from "@/core/record";

/** A phrase that opens a chat. */
export class GreetingModel extends record({
  content: anyText,
  createTime: anyText,
  id,
  open: int,
  sort: int,
  template: anyText,
  type: int,
  updateTime: anyText,
  userIdentity: int,
}) {}
