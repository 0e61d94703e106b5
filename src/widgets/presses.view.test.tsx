/*
 * Sends touches to a scrolling list of two buttons, one of them disabled by aria-disabled, and
 * reads from data-down which one shows a press.
 */
import { expect, test, vi } from "vitest";
import { draw, fingers, frame, touch } from "@/testing/phone";
import { showPresses } from "./presses";

const pressed = () => document.querySelector("[data-down]")?.textContent;

test("what is tapped or held shows it; what sleeps, or is passed by a scrolling finger, does not", async () => {
  draw(
    <div className="h-400 scrolls-y">
      {["可点", "不可点"].map((name) => (
        <button key={name} type="button" aria-disabled={name === "不可点"} className="block h-100 w-full presses-row">
          {name}
        </button>
      ))}
      <div className="h-900" />
    </div>,
  );
  await frame();
  // From here on, the delays before and after a press shows pass only when the test runs the
  // timers.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  showPresses();

  await touch("touchStart", [[100, 50]]);
  expect(pressed()).toBeUndefined(); // it may still become a scroll
  await touch("touchEnd", []);
  expect(pressed()).toBe("可点");
  vi.runAllTimers();
  expect(pressed()).toBeUndefined();

  await touch("touchStart", [[100, 50]]);
  // The finger still rests, so the mark stays until it lifts.
  vi.runAllTimers();
  expect(pressed()).toBe("可点");
  await touch("touchEnd", []);
  vi.runAllTimers();
  expect(pressed()).toBeUndefined();

  await touch("touchStart", [[100, 150]]);
  await touch("touchEnd", []);
  expect(pressed()).toBeUndefined();

  // Eighty pixels are far more than the 10 a tap may tremble.
  await fingers([[100, 90]], [[100, 10]]);
  expect(pressed()).toBeUndefined();
  vi.useRealTimers();
});
