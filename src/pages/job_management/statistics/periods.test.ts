/*
 * Checks how periods are keyed, named, listed and carried over midnight. The clock is faked in
 * each test because the code under test asks for today itself.
 */
import { afterEach, expect, test, vi } from "vitest";
import { TownTime } from "@/core/town_time";
import { type Dimension, goingOn, StatisticUtils } from "./periods";

// Without this a faked clock would leak into the next test.
afterEach(() => {
  vi.useRealTimers();
});

// 2025-01-05 is a Sunday, so its week begins on Monday 2024-12-30, in the year before. December is
// month 12, and 12 / 3 gives quarter 4.
test.each<[day: string, Dimension, key: string, text: string]>([
  ["2024-05-15", "天", "2024-05-15", "2024-05-15"],
  ["2024-05-15", "周", "2024-05-15", "2024/05/13-05/15"],
  ["2025-01-05", "周", "2025-01-05", "2024/12/30-01/05"],
  ["2024-05-15", "月", "2024-05", "2024-05"],
  ["2024-12-31", "季", "2024#4", "2024年-冬季"],
  ["2025-01-01", "季", "2025#1", "2025年-春季"],
  ["2024-05-15", "年", "2024", "2024年"],
])("%s lies in the %s that the server knows as %s", (day, dimension, key, text) => {
  const end = new TownTime(`${day}T10:00`);
  // Now is the end itself, so a week's text stops at that day and not at its Sunday.
  vi.useFakeTimers({ now: end.at });
  expect([StatisticUtils.getKey(dimension, end), StatisticUtils.getText(dimension, end)]).toEqual([key, text]);
});

// The count is the running period and the earlier ones: 30 + 1 days, 6 + 1 weeks. From 2025-02-28
// the quarter before is found two months back, in December.
test.each<[now: string, Dimension, count: number, first: string[]]>([
  ["2024-03-01", "天", 31, ["2024-03-01", "2024-02-29"]],
  ["2025-01-08", "周", 7, ["2025/01/06-01/08", "2024/12/30-01/05", "2024/12/23-12/29"]],
  ["2025-03-31", "月", 7, ["2025-03", "2025-02", "2025-01", "2024-12"]],
  ["2025-02-28", "季", 7, ["2025年-春季", "2024年-冬季", "2024年-秋季"]],
  ["2025-01-01", "年", 5, ["2025年", "2024年"]],
])("on %s each %s up to now can be chosen", (now, dimension, count, first) => {
  vi.useFakeTimers({ now: new Date(`${now}T23:30`) });
  const texts = StatisticUtils.getPeriods(dimension).map((end) => StatisticUtils.getText(dimension, end));
  // The set drops repeated texts, so its size matches when no period is listed twice.
  expect([new Set(texts).size, texts.slice(0, first.length)]).toEqual([count, first]);
});

test("a week chosen by a day in its middle is named by all its days, as far as they have come", () => {
  // A function, because the text depends on the clock: the 16th cuts the week short, while in June
  // it reaches its Sunday, the 19th.
  const text = () => StatisticUtils.getText("周", new TownTime("2024-05-14"));
  vi.useFakeTimers({ now: new Date("2024-05-16T10:00") });
  expect(text()).toBe("2024/05/13-05/16");
  vi.setSystemTime(new Date("2024-06-03T10:00"));
  expect(text()).toBe("2024/05/13-05/19");
});

// 2024-05-13 is a Monday, so the first week has a single day; the one before runs to its Sunday.
test.each([
  ["2024-05-13", ["2024-05-13#2024-05-13", "2024-05-06#2024-05-12"]],
  ["2025-01-05", ["2024-12-30#2025-01-05", "2024-12-23#2024-12-29"]],
])("the week up to %s stands beside the whole one before", (day, keys) => {
  vi.useFakeTimers({ now: new Date(`${day}T10:00`) });
  expect(StatisticUtils.getWeekKeys(new TownTime(day))).toEqual(keys);
});

test("what ended with today goes on over midnight, an earlier day that was chosen stays", () => {
  vi.useFakeTimers({ now: new Date("2024-05-15T00:01") });
  const ends = ["2024-05-14", "2024-05-13"].map((end) => goingOn(new TownTime(end), "2024-05-14"));
  expect(ends.map((end) => end.format("YYYY-MM-DD"))).toEqual(["2024-05-15", "2024-05-13"]);
});
