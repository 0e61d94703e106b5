/*
 * Checks that a visibility change alone, with no timer firing, reruns an observer of today's date
 * after the clock has jumped one day ahead.
 */
import { autorun } from "mobx";
import { expect, onTestFinished, test, vi } from "vitest";
import { TownTime } from "./town_time";

test("whoever looks at a phone that has slept sees the new day at once", () => {
  const days: string[] = [];
  onTestFinished(autorun(() => void days.push(TownTime.today().format("D"))));
  vi.spyOn(Date, "now").mockReturnValue(Date.now() + 86_400_000); // while all timers stood still
  document.dispatchEvent(new Event("visibilitychange"));
  expect(new Set(days).size).toBe(2);
});
