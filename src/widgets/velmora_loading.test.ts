import { expect, it, vi } from "vitest";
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
