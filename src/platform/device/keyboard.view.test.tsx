/*
 * Plays the browser's part by faking the visual viewport's height and offset, then checks which
 * keyboard height the app derives and where the phone's screen lies. The tests share one
 * `keyboard` that follows from the start, and the same viewport gives different results depending
 * on what had the focus before, so the order of the steps matters.
 */
import { beforeAll, expect, onTestFinished, test, vi } from "vitest";
import { eventually } from "@/testing/eventually";
import { draw, still } from "@/testing/phone";
import { device } from "./device";
import { keyboard } from "./keyboard";

/** What there is after the browser has told of another part of the page in sight. */
function see(height: number, offsetTop: number) {
  // Both values are in place before the event goes out, as its listeners run inside
  // `dispatchEvent`.
  vi.spyOn(visualViewport!, "height", "get").mockReturnValue(height);
  vi.spyOn(visualViewport!, "offsetTop", "get").mockReturnValue(offsetTop);
  visualViewport!.dispatchEvent(new Event("resize"));
  const { top, height: shown } = document.getElementById("phone")!.getBoundingClientRect();
  return [keyboard.height, top, shown];
}
const whole = innerHeight;
const field = () => document.querySelector("input")!;

beforeAll(() => keyboard.follow());

test("where the keyboard lies over the page, the screen ends above it, with the field that was tapped", async () => {
  draw(
    <div className="scrolls-y h-full pt-700 pb-100">
      <input className="h-40" />
    </div>,
  );
  await still();
  expect(see(whole - 300, 0)).toEqual([0, 0, whole]); // a window that has become smaller
  expect(see(whole, 0)).toEqual([0, 0, whole]);
  field().focus();
  expect(see(whole - 300, 250)).toEqual([300, 250, whole - 300]);
  expect(field().getBoundingClientRect().bottom).toBeLessThan(250 + whole - 300);
  field().blur();
  expect(see(whole - 300, 0)).toEqual([300, 0, whole - 300]); // still on its way down
  expect(see(whole, 0)).toEqual([0, 0, whole]);
});

test("what a window has lost while somebody wrote is no keyboard once they have stopped, and never at a computer", async () => {
  draw(<input />);
  await still();
  see(whole, 0);
  field().focus();
  expect(see(whole / 2, 0)[0]).toBe(whole / 2);
  field().blur();
  // No resize is sent after the blur: the viewport stays at half its height, and the zero has to
  // come with time alone.
  await eventually(() => expect([keyboard.height, keyboard.usual]).toEqual([0, 0]));

  see(whole, 0);
  // Registered before the change, so that a failing expectation can't leave a mouse to later
  // tests.
  onTestFinished(() => void Object.assign(device, { hasMouse: false }));
  device.hasMouse = true;
  field().focus();
  expect(see(whole / 2, 0)[0]).toBe(whole / 2); // its screen can be touched
  vi.spyOn(navigator, "maxTouchPoints", "get").mockReturnValue(0);
  expect(see(whole / 2, 0)[0]).toBe(0);
});
