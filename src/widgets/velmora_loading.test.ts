import { expect, it, vi } from "vitest";
import { VelmoraLoading } from "./velmora_loading";

it("is taken away by a tap, but not by the second half of a double tap nor from a call that must end first", () => {
  vi.useFakeTimers();
  const hide = VelmoraLoading.show("加载中...");
  VelmoraLoading.tapped();
  expect(VelmoraLoading.status).toBe("加载中...");
  vi.advanceTimersByTime(1000);
  const end = VelmoraLoading.show("", { dismissOnTap: false });
  VelmoraLoading.tapped();
  expect(VelmoraLoading.shown).toHaveLength(1);
  end();
  hide();
  expect(VelmoraLoading.shown).toEqual([]);
});
