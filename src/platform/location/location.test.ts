/*
 * Feeds positions to `locate` through a stubbed browser and checks that one in China comes out on
 * the grid of Chinese maps and one in Paris unchanged. The second test sends places through
 * `fromChinese` and back through `toChinese`, and expects the start again.
 */
import { afterEach, expect, test, vi } from "vitest";
import { LocationUtils } from "@/platform/map/location_utils";
import { fromChinese, toChinese } from "./chinese_grid";
import { locate } from "./location";

const told = (latitude: number, longitude: number) => {
  const coords = { latitude, longitude, accuracy: 12 };
  vi.stubGlobal("window", {
    navigator: { geolocation: { getCurrentPosition: (found: (fix: unknown) => void) => found({ coords }) } },
  });
};
afterEach(() => vi.unstubAllGlobals());

test("a position in China is told as its maps have it, any other as it is", async () => {
  told(39.915, 116.404); // in the middle of Beijing
  const fix = await locate();
  expect(LocationUtils.calculateDistance(fix!.latitude, 39.916404, fix!.longitude, 116.410244)).toBeLessThan(1);
  expect(fix!.accuracy).toBe(12);

  told(48.8584, 2.2945);
  expect(await locate()).toEqual({ latitude: 48.8584, longitude: 2.2945, accuracy: 12 });
});

test("there and back, a place is where it was: a map that nobody moves stays", () => {
  for (const [latitude, longitude] of [
    [31.3853, 120.9537],
    [39.915, 116.404],
    [30.5, 105],
    [43.8, 87.6],
    [48.8584, 2.2945],
  ] as const) {
    const back = toChinese(fromChinese({ latitude, longitude }));
    // Ten digits allow 5e-11 degrees, a few micrometres on the ground.
    expect([back.latitude, back.longitude]).toEqual([expect.closeTo(latitude, 10), expect.closeTo(longitude, 10)]);
  }
});
