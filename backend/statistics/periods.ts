import dayjs, { type Dayjs } from "dayjs";
import { refuse } from "../kit.ts";
import type { Period } from "./daily_counts.ts";

interface Kind {
  /** What the app calls one: by a day in it, "2026-12", "2026#4" or "2026". */
  key: RegExp;
  begin(date: Dayjs): Dayjs;
  lasts: [number, "day" | "month"];
}

const A_DAY = /^\d{4}-\d\d-\d\d$/;

/** By the app's numbers. */
const KINDS: Record<number, Kind> = {
  1: { key: A_DAY, begin: (date) => date, lasts: [1, "day"] },
  2: { key: A_DAY, begin: (date) => date.subtract((date.day() + 6) % 7, "day"), lasts: [7, "day"] },
  3: { key: /^\d{4}-\d\d$/, begin: (date) => date.startOf("month"), lasts: [1, "month"] },
  4: {
    key: /^\d{4}#[1-4]$/,
    begin: (date) => date.startOf("month").subtract(date.month() % 3, "month"),
    lasts: [3, "month"],
  },
  5: { key: /^\d{4}$/, begin: (date) => date.startOf("year"), lasts: [12, "month"] },
};

const earlier = (one: Dayjs, other: Dayjs) => (one.isBefore(other) ? one : other);
const periodOf = (from: Dayjs, to: Dayjs): Period => ({ from: from.format("YYYY-MM-DD"), to: to.format("YYYY-MM-DD") });

/** A period and the one before it. It ends today at the latest, also if the phone's clock is ahead. */
export function periodsOf(type: number, key: string, now: number): { current: Period; previous: Period } {
  const { key: pattern, begin, lasts } = KINDS[type] ?? refuse("统计维度不正确");
  if (!pattern.test(key)) refuse("统计周期不正确");
  const [year, quarter] = key.split("#");
  const named = quarter ? dayjs(year).add(Number(quarter) * 3 - 3, "month") : dayjs(key);
  const from = begin(earlier(named, dayjs(now)));
  return {
    current: periodOf(from, earlier(from.add(...lasts).subtract(1, "day"), dayjs(now))),
    previous: periodOf(from.subtract(...lasts), from.subtract(1, "day")),
  };
}

const MOST_DAYS = 366;

/** The days of a range such as "2026-12-21#2026-12-27", up to today. */
export function daysOf(key: string, now: number): string[] {
  const [from = "", to = "", ...more] = key.split("#");
  if (!A_DAY.test(from) || !A_DAY.test(to) || more.length > 0) refuse("统计周期不正确");
  const first = dayjs(from);
  const count = earlier(dayjs(to), dayjs(now)).diff(first, "day") + 1;
  if (count > MOST_DAYS) refuse("统计周期过长");
  return Array.from({ length: Math.max(0, count) }, (_, nth) => first.add(nth, "day").format("YYYY-MM-DD"));
}
