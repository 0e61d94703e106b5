import dayjs, { type Dayjs } from "dayjs";
import { serverNow } from "@/core/server_time";
import { steps } from "@/widgets/wheels/steps";

/** Interviews begin at these hours, and end an hour after the last at the latest. */
const FIRST = 8;
const LAST = 20;
/** For so many days from today on. */
const DAYS = 30;

/** Whole weeks, from Sunday on, that hold all days on which an interview can be. */
export function getDays(now = dayjs(serverNow())): Dayjs[] {
  const today = now.startOf("day");
  const first = today.subtract(today.day(), "day");
  const last = today.add(DAYS, "day").endOf("week");
  return steps(0, last.diff(first, "day")).map((after) => first.add(after, "day"));
}

export function canChoose(day: Dayjs, now = dayjs(serverNow())): boolean {
  const away = day.diff(now.startOf("day"), "day");
  return away >= 0 && away < DAYS;
}

/** Today, when none of its times is left. */
export const isTooLate = (date: string, now = dayjs(serverNow())) =>
  now.isSame(date, "day") && now.hour() * 60 + now.minute() > 19 * 60 + 55;

/** The hours in which an interview can begin: at the full hour, or at some minute of it. */
export function startHours(date: string, isPrecise: boolean, now = dayjs(serverNow())): number[] {
  const next = isPrecise && now.minute() < 55 ? now.hour() : now.hour() + 1;
  return steps(now.isSame(date, "day") ? Math.max(FIRST, next) : FIRST, LAST);
}

export const endHours = (start: number): number[] => steps(start + 1, LAST + 1);

export function startMinutes(date: string, hour: number, now = dayjs(serverNow())): number[] {
  const isNow = now.isSame(date, "day") && hour <= now.hour();
  return steps(isNow ? Math.ceil(now.minute() / 5) * 5 : 0, 55, 5);
}

/** When it begins and ends: "09:00-10:00" names both, "09:35" the beginning alone. */
export function momentsOf(date: string, time: string): { start: number; end: number | null } {
  const [start, end] = time.split("-").map((text) => dayjs(`${date} ${text}`).valueOf());
  return { start: start ?? Number.NaN, end: end ?? null };
}
