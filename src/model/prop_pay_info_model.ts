import { anyText, int, record } from "@/core/record";
import { listOf, recordOf } from "./fields";

/** What is bought, as the pay page is told; `PropType` numbers what is owned otherwise. */
export enum BoughtProp {
  refresh,
  exposure,
  chat,
}

/** One use of a prop. */
export class PropPayInfoModelRelationCard extends record({
  propName: anyText,
  price: int,
  days: int,
  exposure: int,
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

/** What the user has of the app's currency, and of its props. */
export class PropCountModel extends record({ dou: int, used: int, all: int }) {}
