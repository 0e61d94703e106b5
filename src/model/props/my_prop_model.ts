import { anyText, id, int, record, sometimes } from "@/core/record";

/** Cards that the user owns, or one that they have put to use. */
export class MyPropModel extends record({
  id,
  name: anyText,
  postTitle: sometimes(anyText), // of the post that an exposure card runs for
  num: int,
  propType: int, // see `propTypes`
  expired: sometimes(anyText),
  activationTime: sometimes(anyText),
  expireTime: anyText, // until when it has to be put to use, or works
  usedTime: sometimes(anyText), // from when it works
  commonDate: anyText,
  description: sometimes(anyText),
  days: int,
  exposure: int,
  residueTimes: sometimes(int), // chats left on a chat card in use
  times: int, // chats on one card
  usedExpire: int, // days
}) {}
