import { TownTime } from "@/core/town_time";
import { DateTimeUtils } from "@/texts/date_time_utils";

interface Closing {
  endTime: string | null;
}

/** For how many days a card can work for a post: from tomorrow to its last day. */
export const daysToShow = ({ endTime }: Closing): number =>
  endTime ? new TownTime(endTime).daysSince(TownTime.now()) : Number.POSITIVE_INFINITY;

/** What becomes of a card with more days than that, for whoever is about to use it; else nothing. */
export function earlyEnd(card: string, post: Closing, days: number): string {
  const shown = daysToShow(post);
  if (shown >= days) return "";
  const last = DateTimeUtils.getMMdd(post.endTime);
  return `该职位${last}截止招聘，${card}只能生效${shown}天，其余${days - shown}天退回“我的道具”。如需连续使用，请先延后截止时间。`;
}
