import { anyText, id, int, record } from "@/core/record";

/** What a prop does, as the server numbers it. */
export enum PropType {
  chat = 2,
  exposure = 3,
}

/** A prop that the user owns. */
export class MyPropModel extends record({
  id,
  name: anyText,
  postTitle: anyText, // of the post that an exposure card runs for
  num: int,
  propType: int,
  expired: anyText,
  activationTime: anyText,
  expireTime: anyText,
  usedTime: anyText,
  commonDate: anyText,
  description: anyText,
  days: int,
  exposure: int,
  residueTimes: int, // chats left on a chat card in use
  times: int, // chats on one card
  usedExpire: int, // days
}) {}
