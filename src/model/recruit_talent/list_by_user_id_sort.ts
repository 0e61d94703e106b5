import { anyText, bool, id, int, record } from "@/core/record";

/** One of the recruiter's own posts, in the order that the recruiter gave them. */
export class ListByUserIdSort extends record({
  id,
  postName: anyText,
  salaryType: int, // anything but 0 is negotiable
  salary: anyText, // in thousands; part-time, yuan for each unit
  settlementUnit: anyText,
  city: anyText,
  type: int, // 0 full-time, 1 part-time
  redPacket: int,
  financeStage: int,
  tag: anyText,
  endTime: anyText, // last day to apply, of a part-time post that has one
  prop: bool, // an exposure card is in effect
}) {}
