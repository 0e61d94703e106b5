import { anyText, id, int, record } from "@/core/record";
import { foundPage } from "../pages";

/** Something that the operator has to say. */
export class NofitySystemModelRecords extends record({
  id,
  type: int, // 0 props, 1 events, 2 the system
  title: anyText,
  content: anyText,
  imgUrl: anyText,
  createTime: anyText,
  looked: int,
}) {}

export class NofitySystemModel extends record(foundPage(() => NofitySystemModelRecords)) {}
