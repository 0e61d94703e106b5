import { anyText, int, record, required } from "@/core/record";
import { listOf, recordOf } from "../fields";

/** One use of a prop. */
export class PropPayInfoModelRelationCard extends record({
  propName: anyText,
  price: int,
  days: int, // of an exposure card, or a refresh
  exposure: int, // how many people it promises to reach; 0 where nobody knows
  usedExpire: int, // days of a chat card
  times: int, // its chats
}) {}

/** What a package holds. */
export class PropPayInfoModelRelation extends record({
  num: int,
  card: recordOf(() => PropPayInfoModelRelationCard),
}) {}

/** A package of props on sale, priced in the app's currency. */
export class PropPayInfoModel extends record({
  id: int,
  name: anyText,
  originalPrice: int,
  currentPrice: int,
  buyNum: int,
  relation: listOf(() => PropPayInfoModelRelation),
}) {}

/**
 * What the user has of the app's currency, and how many props they have used, can still use and have ever had. A balance that did
 * not come is not nothing: they would recharge anew.
 */
export class PropCountModel extends record({ dou: required(int, 0), used: int, left: int, all: int }) {}
