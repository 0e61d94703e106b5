import { anyText, id, int, record } from "@/core/record";

/** Cards that the user owns, or one that they have put to use. */
export class MyPropModel extends record({
  id,
  name: anyText,
  postTitle: anyText, // of the post that an exposure card runs for
  num: int,
  propType: int, // see `propTypes`
  expired: anyText,
  activationTime: anyText,
  expireTime: anyText, // until when it has to be put to use, or works
  usedTime: anyText, // from when it works
  commonDate: anyText,
  description: anyText,
  days: int,
  exposure: int,
  residueTimes: int, // chats left on a chat card in use
  times: int, // chats on one card
  usedExpire: int, // days
}) {}
