/*
 * Checks which days, hours and minutes are offered for an interview, and how a time's text becomes
 * moments or wheel positions. Checks that depend on the present hand in a fixed now, so the clock
 * can't change their results. Longer lists are compared by their first and last items.
 */
import { expect, test } from "vitest";
import { TownTime } from "@/core/town_time";
import {
  canChoose,
  endHours,
  getDays,
  isTooLate,
  momentsOf,
  startHours,
  startMinutes,
  wheelsAt,
} from "./interview_times";

const ends = (numbers: readonly (number | undefined)[]) => [numbers[0], numbers.at(-1)];

// On 6 December, thirty days ahead is Sunday 5 January, so getDays runs on to the 11th, though
// canChoose ends at the 4th.
test.each([
  // Today is a Sunday, and so is the day after the last that can be chosen: it brings a week of its own.
  { today: "2024-12-01", first: "2024-12-01", last: "2025-01-04", until: "2024-12-30" },
  { today: "2024-12-06", first: "2024-12-01", last: "2025-01-11", until: "2025-01-04" },
  { today: "2025-01-04", first: "2024-12-29", last: "2025-02-08", until: "2025-02-02" },
])("on $today thirty days can be chosen, out of whole weeks", ({ today, first, last, until }) => {
  const now = new TownTime(`${today} 23:30`);
  const days = getDays(now);
  const text = (day?: TownTime) => day?.format("YYYY-MM-DD");
  expect([days.length % 7, text(days[0]), text(days.at(-1))]).toEqual([0, first, last]);
  const open = days.filter((day) => canChoose(day, now));
  expect([open.length, text(open[0]), text(open.at(-1))]).toEqual([30, today, until]);
});

// At 10:20 the minutes begin at ceil(20 / 5) * 5 = 20. At 10:57 no step of five is left, so 11
// comes first, from minute 0.
test.each([
  { now: "10:20", full: [11, 20], precise: [10, 20], minutes: [20, 55] },
  { now: "10:57", full: [11, 20], precise: [11, 20], minutes: [0, 55] },
  { now: "06:10", full: [8, 20], precise: [8, 20], minutes: [0, 55] },
])("at $now only what is left of today is offered", ({ now, full, precise, minutes }) => {
  const [today, at] = ["2024-05-20", new TownTime(`2024-05-20 ${now}`)];
  expect(ends(startHours(today, false, at))).toEqual(full);
  const hours = startHours(today, true, at);
  expect([ends(hours), ends(startMinutes(today, hours[0]!, at))]).toEqual([precise, minutes]);
  expect([startMinutes(today, hours[1]!, at)[0], ends(startHours("2024-05-21", true, at))]).toEqual([0, [8, 20]]);
});

test("an interview ends by nine in the evening, and can't begin today after five to eight", () => {
  expect([ends(endHours(8)), endHours(20)]).toEqual([[9, 21], [21]]);
  const isLate = (time: string) => isTooLate("2024-05-20", new TownTime(`2024-05-20 ${time}`));
  // The limit itself still counts as in time: 19:55 is minute 1195, and only more than that is too
  // late.
  expect([isLate("19:55"), isLate("19:56"), isTooLate("2024-05-21", new TownTime("2024-05-20 22:00"))]).toEqual([
    false,
    true,
    false,
  ]);
});

test("a time is a moment, or two", () => {
  // Without an offset, Date reads the machine's zone, which must agree with TownTime's here.
  const at = (time: string) => new Date(`2024-05-20T${time}:00`).getTime();
  expect(momentsOf("2024-05-20", "09:35")).toEqual({ start: at("09:35"), end: null });
  expect(momentsOf("2024-05-20", "09:00-10:00")).toEqual({ start: at("09:00"), end: at("10:00") });
});

// Hour 14 stands at 14 - 8 = 6 tomorrow, but at 14 - 10 = 4 today, where the precise hours begin
// at 10.
test.each([
  { date: "2024-05-21", time: "14:00-16:00", stands: [0, 6, 1] },
  { date: "2024-05-21", time: "14:35", stands: [1, 6, 7] },
  { date: "2024-05-20", time: "14:35", stands: [1, 4, 7] },
  { date: "2024-05-20", time: "09:00-10:00", stands: [0, 0, 0] }, // that has passed
  { date: "2024-05-21", time: "", stands: [0, 0, 0] },
])("who changes $time on $date finds the wheels there", ({ date, time, stands }) => {
  // Object.values relies on wheelsAt naming kind, start and end in this order.
  expect(Object.values(wheelsAt(date, time, new TownTime("2024-05-20 10:20")))).toEqual(stands);
});
