/*
 * Checks `showDirections` from the tap to the URL handed to the phone, with `device.openOutside`
 * replaced so that nothing really opens. The sheet is answered by closing the top layer with a
 * value, which is how the chosen app, or null, gets back to the waiting call.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { navigator } from "@/core/navigator";
import { device } from "@/platform/device/device";
import { mapsApps } from "@/platform/maps_apps/maps_apps";
import { settled, startApp } from "@/testing/app";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { showDirections } from "./directions";

const company = { name: "汐岚科技 A座", latitude: 39.53, longitude: 116.7 };
const openOutside = vi.spyOn(device, "openOutside").mockReturnValue(true);

beforeEach(() => {
  startApp();
  // The spy is shared by the whole file: this empties its calls, but it goes on returning true.
  openOutside.mockClear();
});

test("two taps open one sheet; the chosen app is given the place, no choice opens nothing", async () => {
  for (const app of [null, ...(await mapsApps.installed())]) {
    const before = navigator.layers.length;
    const done = showDirections(company);
    // Comes while the first call still waits for its sheet, so it must not add a second layer.
    void showDirections(company);
    await settled();
    expect(navigator.layers).toHaveLength(before + 1);
    navigator.top?.close(app);
    await done;
  }
  // Null was tried first and left no call, so two apps give exactly two URLs. One wants the
  // longitude first, the other the latitude.
  const opened = openOutside.mock.calls.map(([url]) => new URL(url));
  expect(opened.map((url) => url.searchParams.get("to") ?? url.searchParams.get("destination"))).toEqual([
    "116.7,39.53,汐岚科技 A座",
    "latlng:39.53,116.7|name:汐岚科技 A座",
  ]);
});

// The number is how many map apps are left. The first two rows keep 2, so only the position can be
// the reason for their message.
test.each([
  ["暂无位置信息，无法导航", { ...company, latitude: null }, 2],
  ["暂无位置信息，无法导航", { ...company, latitude: 0, longitude: 0 }, 2],
  ["未安装地图软件", company, 0],
])("says %s", async (message, place, apps) => {
  // The inner call runs before the mocked value is set, so it still gets the real list, which is
  // then cut.
  const installed = vi.spyOn(mapsApps, "installed").mockResolvedValue((await mapsApps.installed()).slice(0, apps));
  const before = navigator.layers.length;
  await showDirections(place);
  expect([VelmoraToast.text, navigator.layers.length]).toEqual([message, before]);
  installed.mockRestore();
});
