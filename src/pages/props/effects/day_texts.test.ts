/*
 * Checks the short and full names of days against a faked clock, also across the ends of months
 * and years.
 */
import { afterEach, expect, test, vi } from "vitest";
import { dayText, fullDay } from "./day_texts";

afterEach(() => vi.useRealTimers());

test.each([
  ["2024-05-07", "2024-05-07", "今日"],
  ["2024-05-07", "2024-05-06", "昨日"],
  ["2024-05-07", "2024-05-03", "03日"],
  ["2024-05-07", "2024-04-30", "04月30日"],
  ["2024-05-07", "2023-12-31", "2023-12-31"],
  ["2024-05-01", "2024-04-30", "昨日"],
  ["2024-01-01", "2023-12-31", "昨日"],
])("on %s, %s reads %s", (now, date, text) => {
  vi.useFakeTimers({ now: new Date(`${now}T09:00`) });
  expect(dayText(date)).toBe(text);
  // The pattern drops leading zeros too: 2024-05-07 becomes 2024.5.7.
  expect([fullDay(), fullDay(date)]).toEqual([now, date].map((day) => day.replace(/-0?/g, ".")));
});
