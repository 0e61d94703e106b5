/*
 * Follows one picture from its plain address to its inlined drawing, while fake timers drive the
 * retries of fetchDrawings.
 */
import { expect, test, vi } from "vitest";
import { asset, fetchDrawings, knowAddresses, onMended } from ".";

const line = vi.hoisted(() => ({ isGone: true }));
// The getter throws while the line is gone, so fetchDrawings fails as it would on a lost import,
// and can succeed later.
vi.mock("./drawings", () => ({
  get drawings() {
    if (line.isGone) throw new TypeError("Failed to fetch dynamically imported module");
    return { "./images/gift.svg": "data:gift" };
  },
}));

test("pictures that could not be fetched at the start come once the line is back, also where they stand already", async () => {
  vi.useFakeTimers();
  knowAddresses({ "./images/gift.svg": "/gift.svg" });
  const shown = vi.fn();
  onMended(() => shown(asset("assets/images/gift.png")));
  await fetchDrawings();
  expect(asset("assets/images/gift.png")).toBe("/gift.svg");
  await vi.advanceTimersByTimeAsync(3000);
  // The retry after 3000 ms has failed too, and listeners hear only of success.
  expect(shown).not.toHaveBeenCalled();
  line.isGone = false;
  await vi.advanceTimersByTimeAsync(3000);
  expect(shown).toHaveBeenCalledExactlyOnceWith("data:gift");
});
