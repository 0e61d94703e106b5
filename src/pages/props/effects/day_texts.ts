import dayjs from "dayjs";
import { serverNow } from "@/core/server_time";

/** Such as 2024.5.7; without a day it is today's. */
export const fullDay = (date: string | number = serverNow()) => dayjs(date).format("YYYY.M.D");

/** A day, given as "yyyy-MM-dd", in as few characters as tell which one it is. */
export function dayText(date: string): string {
  const now = dayjs(serverNow());
  const day = dayjs(date);
  if (day.isSame(now, "day")) return "今日";
  if (day.isSame(now.subtract(1, "day"), "day")) return "昨日";
  if (!day.isSame(now, "year")) return date;
  return day.format(day.isSame(now, "month") ? "DD日" : "MM月DD日");
}
