/*
 * Puts one finger on a drawn page, moves it, and lets the gesture finish in different ways to see
 * what `end` is given. Each case follows the finger twice at once, from `pointerdown` and from
 * `touchstart`, so the calls come in pairs. A lift gives the last place, and a cancellation gives
 * null.
 */
import { expect, test, vi } from "vitest";
import { eventually, until } from "@/testing/eventually";
import { draw, touch } from "@/testing/phone";
import { followFinger } from "./gestures";
import { navigator } from "./navigator";
import { binding } from "./navigator_hooks";

/**
 * Serves for the move as well as for the lift, since the finger is lifted where it was moved to.
 * The time is left open.
 */
const lifted = expect.objectContaining({ x: expect.closeTo(80), y: expect.closeTo(90) });
const row = () => document.querySelector("p")!;

test.each<[string, () => unknown, unknown]>([
  ["is lifted", () => touch("touchEnd", []), lifted],
  ["is lifted after what it touched has gone", () => [row().remove(), touch("touchEnd", [])], lifted],
  ["is taken away by the phone", () => touch("touchCancel", []), null],
  ["has another layer under it", () => void navigator.openPage(binding(() => null)), null],
  ["has pressed what is now hidden", () => row().parentElement!.style.setProperty("display", "none"), null],
  ["has pressed what has gone", () => row().parentElement!.remove(), null],
  ["lies on an app that goes out of sight", () => document.dispatchEvent(new Event("visibilitychange")), null],
])("a gesture ends once when the finger %s", async (_, happens, place) => {
  draw(
    <main>
      <div className="h-200 touch-none">
        <p className="h-200" />
      </div>
    </main>,
  );
  const area = (await until(row)).parentElement!;
  const [move, end] = [vi.fn(), vi.fn()];
  for (const type of ["pointerdown", "touchstart"] as const)
    area.addEventListener(type, (event) => followFinger(event, { move, end }), { passive: true });
  await touch("touchStart", [[50, 60]]);
  await touch("touchMove", [[80, 90]]);
  await eventually(() => expect(move.mock.calls).toEqual([[lifted], [lifted]]));
  // A promise inside an array is not awaited here, so the next line polls for the result.
  await happens();
  await eventually(() => expect(end).toHaveBeenCalledTimes(2));
  await touch("touchEnd", []).catch(() => {}); // it may have gone
  // Compared after a further lift: a gesture that has ended must not call `end` again, nor replace
  // its null with a place.
  expect(end.mock.calls).toEqual([[place], [place]]);
});
