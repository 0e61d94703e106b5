import { id, int, list, record, text } from "@/core/record";

/** Feedback as it is sent. */
export class OpinionModel extends record({
  type: int, // the place of the category in the form
  opinionText: text,
  pictureUrl: list(text),
  phoneNumber: text,
}) {}

/** Feedback as the server keeps it, with the official reply. */
export class OpinionResult extends record({
  id,
  userId: id,
  type: int,
  opinionText: text,
  pictureUrl: text, // joined by ","
  phoneNumber: text,
  createTime: text,
  updateTime: text,
  response: text,
  responseTime: text,
}) {}
