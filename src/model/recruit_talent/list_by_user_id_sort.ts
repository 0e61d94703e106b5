import { anyText, bool, id, int, record } from "@/core/record";
import { PostType } from "@/shared/codes";

/** One of the recruiter's own posts, in the order that the recruiter gave them. */
export class ListByUserIdSort extends record({
  id,
  postName: anyText,
  salaryType: int, // `MoneyType`
  salary: anyText, // in thousands; part-time, yuan for each unit
  settlementUnit: anyText,
  city: anyText,
  type: int, // `PostType`
  redPacket: int,
  financeStage: int,
  tag: anyText,
  endTime: anyText, // last day to apply, of a part-time post that has one
  prop: bool, // a card is in effect
  propType: int, // which, see `propTypes`
}) {
  get isPartTime(): boolean {
    return this.type === PostType.partTime;
  }
}
