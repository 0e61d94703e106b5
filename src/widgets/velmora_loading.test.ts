import { expect, it, vi } from "vitest";
import { binding } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { taskSigns } from "@/core/task";
import { VelmoraLoading } from "./velmora_loading";

it("a tap takes away what stands for a load, but not as the second half of a double tap, nor from what is being submitted", () => {
  vi.useFakeTimers();
  const hide = VelmoraLoading.show("加载中...", { dismissOnTap: true });
  VelmoraLoading.tapped();
  expect(VelmoraLoading.status).toBe("加载中...");
  vi.advanceTimersByTime(1000);
  const end = VelmoraLoading.show();
  VelmoraLoading.tapped();
  expect(VelmoraLoading.shown).toHaveLength(1);
  end();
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
  expect(VelmoraLoading.visible).toEqual([]);
  hide();
});

it("is to be seen while the script of a sheet is on its way", () => {
  taskSigns.busy = VelmoraLoading.show;
  void navigator.openSheet(new Promise<null>(() => {}));
  expect(VelmoraLoading.visible).toHaveLength(1);
});
