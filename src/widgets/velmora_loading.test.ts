/*
 * Checks when the loading overlay is shown, to which page it belongs and what a tap removes. The
 * tests share one overlay and one navigator, so entries and pages that a test leaves behind are
 * still there for the next.
 */
import { expect, it, vi } from "vitest";
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { taskFeedback } from "@/core/task";
import { VelmoraLoading } from "./velmora_loading";

it("a tap takes away what stands for a load, but not as the second half of a double tap, nor from what is being submitted", () => {
  vi.useFakeTimers();
  const hide = VelmoraLoading.show("加载中...", { dismissOnTap: true });
  // No time has passed since the overlay appeared, so this tap falls within the 500 ms that are
  // ignored.
  VelmoraLoading.tapped();
  expect(VelmoraLoading.status).toBe("加载中...");
  vi.advanceTimersByTime(1000);
  const end = VelmoraLoading.show();
  VelmoraLoading.tapped();
  expect(VelmoraLoading.shown).toHaveLength(1);
  end();
  // Its entry went with the tap; hiding it again changes nothing.
  hide();
  expect(VelmoraLoading.shown).toEqual([]);
});

it("stays with the page that waits when another one opens above it, or the user goes back", () => {
  for (let nth = 0; nth < 2; nth++) void navigator.openPage(binding(() => null));
  const hide = VelmoraLoading.show("提交中...");
  void navigator.openPage(binding(() => null));
  expect(VelmoraLoading.visible).toEqual([]);
  navigator.back();
  expect(VelmoraLoading.status).toBe("提交中...");
  navigator.back();
  // The entry is only out of sight here and stays in `shown` until `hide` runs.
  expect(VelmoraLoading.visible).toEqual([]);
  hide();
});

it("comes down to the page whose work a page above it has begun", () => {
  const [below, owner, above] = [1, 2, 3].map(() => {
    void navigator.openPage(binding(() => null));
    return navigator.top;
  });
  // Shown while `above` is on top, but on behalf of `owner`, where it reappears once `above` has
  // closed.
  const hide = VelmoraLoading.show("", { page: owner });
  above?.close();
  expect([navigator.top, VelmoraLoading.visible.length]).toEqual([owner, 1]);
  owner?.close();
  expect([navigator.top, VelmoraLoading.visible.length]).toEqual([below, 0]);
  hide();
});

it("is to be seen while the script of a sheet is on its way", () => {
  taskFeedback.busy = (status) => VelmoraLoading.show(status);
  // The promise never settles, so the sheet stays on its way.
  void navigator.openSheet(new Promise<null>(() => {}));
  expect(VelmoraLoading.visible).toHaveLength(1);
});
