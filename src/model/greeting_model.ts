import { anyText, int, record } from "@/core/record";

/** A phrase that opens a chat. */
export class GreetingModel extends record({
  content: anyText,
  createTime: anyText,
  id: int,
  open: int,
  sort: int,
  template: anyText,
  type: int,
  updateTime: anyText,
  userIdentity: int,
}) {}
