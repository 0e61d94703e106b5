import { serverNow } from "@/core/server_time";
import { TownTime } from "@/core/town_time";

/** Such as 2024.5.7; without a day it is today's. */
export const fullDay = (date: string | number = serverNow()) => new TownTime(date).format("YYYY.M.D");

/** A day, given as "yyyy-MM-dd", in as few characters as tell which one it is. */
export function dayText(date: string): string {
  const now = TownTime.now();
  const day = new TownTime(date);
  if (day.isSame("day", now)) return "今日";
  if (day.isSame("day", now.add(-1, "day"))) return "昨日";
  if (!day.isSame("year", now)) return date;
  return day.format(day.isSame("month", now) ? "DD日" : "MM月DD日");
}
