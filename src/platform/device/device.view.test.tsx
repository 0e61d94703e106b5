/*
 * Checks when the device counts as watched and how often a return is told. Only the date is faked,
 * so idle time passes by setting the clock while real mouse events still arrive.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { mouse } from "@/testing/phone";
import { device } from "./device";

const { hasMouse } = device;
const back = vi.fn();
let leave: () => void;
beforeEach(() => {
  vi.useFakeTimers({ toFake: ["Date"] });
  leave = device.onWatched(back);
});
afterEach(() => {
  leave();
  device.hasMouse = hasMouse;
});

const rest = (seconds: number) => vi.setSystemTime(Date.now() + 1_000 * seconds);

test("a computer that nobody uses for two minutes isn't watched until the next movement, which is told once", async () => {
  device.hasMouse = true;
  await mouse("mouseMoved", [100, 100]);
  await mouse("mouseMoved", [110, 100]);
  back.mockClear();
  rest(119);
  expect(device.isWatched()).toBe(true);
  // Starts the count again: another 119 seconds are below the limit of 120, and one more reaches
  // it, which is no longer watched.
  await mouse("mouseMoved", [120, 100]);
  rest(119);
  expect(device.isWatched()).toBe(true);
  rest(1);
  expect([device.isWatched(), device.isInSight()]).toEqual([false, true]);
  window.dispatchEvent(new PointerEvent("pointermove")); // where the mouse hasn't moved
  expect(back).not.toHaveBeenCalled();
  // Only the first of the three finds the computer left, so there is one call.
  for (const x of [130, 140, 150]) await mouse("mouseMoved", [x, 100]);
  expect([device.isWatched(), back.mock.calls.length]).toEqual([true, 1]);
  for (const [nth, bring] of [
    () => window.dispatchEvent(new Event("focus")),
    () => document.dispatchEvent(new Event("visibilitychange")),
  ].entries()) {
    rest(120);
    bring();
    // The focus brings the count to 2, the change of visibility to 3.
    expect([device.isWatched(), back.mock.calls.length]).toEqual([true, 2 + nth]);
  }
});

test("a phone is watched as long as the app is in sight, which alone is told", async () => {
  device.hasMouse = false;
  rest(3_600);
  expect(device.isWatched()).toBe(true);
  // Without a mouse, idle time doesn't count, so a touch after an hour is no return.
  window.dispatchEvent(new PointerEvent("pointerdown"));
  expect(back).not.toHaveBeenCalled();
  document.dispatchEvent(new Event("visibilitychange"));
  expect(back).toHaveBeenCalledOnce();
});
