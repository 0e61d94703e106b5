/*
 * Holds the town's calendar steady on phones set to other time zones. One test reads the same
 * moment from several kinds of input and does sums on it; another lets fake timers carry a
 * reaction past midnight. Both change the zone for the whole process, so it is put back after each
 * test, like the clock.
 */
import { afterEach, expect, test, vi } from "vitest";
import { hearServerTime } from "./server_time";
import { onNewDay, TownTime } from "./town_time";

afterEach(() => {
  vi.unstubAllEnvs();
  vi.useRealTimers();
});

/** With the hour that the phone's own clock has at 08:00 in the town. New York's summer time begins on the 8th of March. */
const phones = [
  ["Asia/Shanghai", 8],
  ["Asia/Tokyo", 9],
  ["America/New_York", 19],
] as const;

test.each(phones)("a phone in %s shows and chooses the town's time", (zone, hour) => {
  vi.stubEnv("TZ", zone);
  const text = "2026-03-05 08:00:00";
  const moment = Date.parse("2026-03-05T08:00+08:00");
  expect(new Date(moment).getHours()).toBe(hour);
  // The first and last match the server's format and are read as town time; the two with a zone go
  // through Date.parse.
  const times = [text, moment, "2026-03-05T08:00:00+08:00", "2026-03-05T00:00:00.000Z", "2026/3/5 8:00"];
  expect(times.map((time) => new TownTime(time).at)).toEqual(times.map(() => moment));

  const time = new TownTime(text);
  expect([time.year, time.month, time.day, time.weekday, time.hour, time.minute]).toEqual([2026, 3, 5, 4, 8, 0]);
  // An hour that New York skips, and one on the other side of that.
  expect(new TownTime("2026-03-08 02:30").format("YYYY年M月D日 H:mm:ss")).toBe("2026年3月8日 2:30:00");
  expect(time.add(5, "day").at - moment).toBe(5 * 86_400_000);
  // They lie 4 days and 20 minutes apart, but each is cut to its midnight first, which gives 5.
  expect(new TownTime("2026-03-10 00:10").daysSince(new TownTime("2026-03-05 23:50"))).toBe(5);
  // February 31st runs over into March 3rd; since 3 is not 31, it goes back to February's last
  // day.
  expect(new TownTime("2026-01-31 08:00").add(1, "month").format("MM-DD HH:mm")).toBe("02-28 08:00");
  expect(new TownTime("2024-02-29").add(-18, "year").format("YYYY-MM-DD")).toBe("2006-02-28");
});

test("what is no time shows as nothing", () => {
  for (const time of [null, undefined, "", "至今"]) expect(new TownTime(time).format("M月D日")).toBe("");
});

test("a page that stays open knows that a day has begun, by the town's clock and the server's", () => {
  vi.stubEnv("TZ", "America/New_York");
  vi.useFakeTimers({ now: Date.parse("2026-03-05T23:58:30+08:00") });
  hearServerTime(new Date().toUTCString());
  const act = vi.fn();
  const end = onNewDay(act);
  vi.advanceTimersByTime(2 * 60_000);
  // It is 00:00:30 in the town; less the minute's delay, that is still 23:59:30 on the 5th.
  expect(act).not.toHaveBeenCalled();
  vi.advanceTimersByTime(60_000);
  expect(act.mock.calls).toEqual([["2026-03-05"]]);
  end();
  expect(vi.getTimerCount()).toBe(0);
});
