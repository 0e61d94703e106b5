/*
 * Checks with fake timers how often `withRetries` asks when each answer is lost.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { connectionLost, withRetries } from "./transport";

test.each([
  { slept: 0, times: 3 },
  { slept: 2 * 86_400_000, times: 1 },
])("a request that was lost is tried again, but not by a phone that has slept for $slept ms since", async (one) => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const ask = vi.fn(() => Promise.reject(connectionLost()));
  const asked = expect(withRetries(ask)).rejects.toThrow("网络连接失败");
  // Stops inside the first pause of 500 ms. Setting the clock ahead then fires no timer, but two
  // days exceed the ten-minute limit.
  await vi.advanceTimersByTimeAsync(100);
  vi.setSystemTime(Date.now() + one.slept);
  await vi.runAllTimersAsync();
  await asked;
  expect(ask).toHaveBeenCalledTimes(one.times);
});
