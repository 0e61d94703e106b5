import { TownTime } from "@/core/town_time";
import { steps } from "@/widgets/wheels/steps";

/** Interviews begin at these hours, and end an hour after the last at the latest. */
const FIRST = 8;
const LAST = 20;
/** For so many days from today on. */
const DAYS = 30;

/** Whole weeks, from Sunday on, that hold all days on which an interview can be. */
export function getDays(now = TownTime.now()): TownTime[] {
  const last = now.add(DAYS, "day");
  return steps(-now.weekday, DAYS + 6 - last.weekday).map((away) => now.add(away, "day"));
}

export function canChoose(day: TownTime, now = TownTime.now()): boolean {
  const away = day.daysSince(now);
  return away >= 0 && away < DAYS;
}

const isToday = (date: string, now: TownTime) => new TownTime(date).isSame("day", now);

/** Today, when none of its times is left. */
export const isTooLate = (date: string, now = TownTime.now()) =>
  isToday(date, now) && now.hour * 60 + now.minute > 19 * 60 + 55;

/** The hours in which an interview can begin: at the full hour, or at some minute of it. */
export function startHours(date: string, isPrecise: boolean, now = TownTime.now()): number[] {
  const next = isPrecise && now.minute < 55 ? now.hour : now.hour + 1;
  return steps(isToday(date, now) ? Math.max(FIRST, next) : FIRST, LAST);
}

export const endHours = (start: number): number[] => steps(start + 1, LAST + 1);

export function startMinutes(date: string, hour: number, now = TownTime.now()): number[] {
  const isNow = isToday(date, now) && hour <= now.hour;
  return steps(isNow ? Math.ceil(now.minute / 5) * 5 : 0, 55, 5);
}

/** Where the wheels stand for a time as below: kind, start and end. What can't be chosen is the first that can. */
export function wheelsAt(date: string, time: string, now = TownTime.now()) {
  const [hour = 0, minute = 0, last] = time.split(/[:-]/).map(Number);
  const isPrecise = time !== "" && last === undefined;
  const start = startHours(date, isPrecise, now).indexOf(hour);
  if (start < 0) return { kind: isPrecise ? 1 : 0, start: 0, end: 0 };
  const end = isPrecise ? startMinutes(date, hour, now).indexOf(minute) : endHours(hour).indexOf(last ?? hour + 1);
  return { kind: isPrecise ? 1 : 0, start, end: Math.max(0, end) };
}

/** When it begins and ends: "09:00-10:00" names both, "09:35" the beginning alone. */
export function momentsOf(date: string, time: string): { start: number; end: number | null } {
  const [start, end] = time.split("-").map((text) => new TownTime(`${date} ${text}`).at);
  return { start: start ?? Number.NaN, end: end ?? null };
}
