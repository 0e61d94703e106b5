/*
 * Runs `CommonDataService` on fake time against requests that fail at first. `askedAt` refuses the
 * first few dictionary requests and notes the second of each, which the first test compares with
 * the backoff in `retried`. The second test watches the industry list through MobX, as a view
 * would.
 */
import { autorun } from "mobx";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import { answerOnce, restart, startApp } from "@/testing/app";
import { CommonDataService } from "./common_data_service";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** When the dictionaries were asked for, in seconds. */
function askedAt(fails: number): number[] {
  const start = Date.now();
  const times: number[] = [];
  const refuse = () =>
    answerOnce("/listby/", (pass) => {
      times.push(Math.round((Date.now() - start) / 1000));
      if (times.length > fails) return pass();
      refuse();
      throw new TypeError("offline");
    });
  refuse();
  return times;
}

test("lost dictionaries are asked for again after growing pauses, and soon when a screen needs them", async () => {
  startApp();
  await vi.advanceTimersByTimeAsync(100);
  const times = askedAt(5);
  restart();
  await vi.advanceTimersByTimeAsync(8_000);
  expect(times).toEqual([0, 1, 3, 7]);

  // The refusal at 7 s set a pause of 8 s, so the next request was due at 15. The first missed
  // name calls `hurry`, which cuts the pause to 1 s: hence 9. Further misses before then don't
  // push the timer back, because `hurry` returns while the pause is at its shortest.
  while (nameOf(1, DictionaryEnum.education) === "") await vi.advanceTimersByTimeAsync(100); // row after row is drawn
  expect(times).toEqual([0, 1, 3, 7, 9, 10]);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(times).toHaveLength(6);
});

test("industries that were lost come into what shows them", async () => {
  startApp();
  answerOnce("/dictionary/industry", () => Response.json({ code: 500, msg: "维护中" }));
  const service = new CommonDataService();
  const seen: number[] = [];
  const end = autorun(() => seen.push(service.industries.length));
  await vi.advanceTimersByTimeAsync(2000);
  end();
  expect(seen).toEqual([0, service.industries.length]);
  expect(seen[1]).toBeGreaterThan(0);
});
