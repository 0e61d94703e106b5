/*
 * Checks how the device module tells that it runs inside another app, and what a user meets there
 * instead of a dialog or toast. The first table loads a fresh device module under faked globals
 * for each row. The second keeps the imported device and flips its flag between two calls. The
 * hooks clear what one row would leave to the next.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { navigator } from "@/core/navigator";
import { device } from "@/platform/device/device";
import { openOutside, tellSaved } from "./in_browser";
import { VelmoraDialog } from "./velmora_dialog";
import { VelmoraToast } from "./velmora_toast";

const open = vi.fn(() => null);
// The second table reads the toast's text, so an earlier row's words would spoil the row that
// expects none.
beforeEach(() => void VelmoraToast.show(""));
afterEach(() => {
  vi.unstubAllGlobals();
  vi.resetModules();
  Object.assign(device, { isInOtherApp: false });
  for (const layer of navigator.layers) layer.close();
});

const IPHONE = "Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko)";
/**
 * The bracket stays open: a row closes it with "; wv)" or with ")".
 */
const ANDROID = "Mozilla/5.0 (Linux; Android 14; 23049RAD8C";
const CHROME = "AppleWebKit/537.36 (KHTML, like Gecko)";

test.each([
  ["an Android app", `${ANDROID}; wv) ${CHROME} Version/4.0 Chrome/126.0.0.0 Mobile Safari/537.36`, true],
  ["an iPhone's app", `${IPHONE} Mobile/15E148`, true],
  ["an iPhone's home screen", `${IPHONE} Mobile/15E148`, false, true],
  ["Chrome on Android", `${ANDROID}) ${CHROME} Chrome/126.0.0.0 Mobile Safari/537.36`, false],
  ["Firefox on Android", "Mozilla/5.0 (Android 14; Mobile; rv:127.0) Gecko/127.0 Firefox/127.0", false],
  ["Safari", `${IPHONE} Version/17.5 Mobile/15E148 Safari/604.1`, false],
  [
    "Edge on a computer",
    `Mozilla/5.0 (Windows NT 10.0; Win64; x64) ${CHROME} Chrome/126.0.0.0 Safari/537.36 Edg/126.0.0.0`,
    false,
  ],
])("inside another app or not: %s", async (_, userAgent, isInOtherApp, matches = false) => {
  vi.stubGlobal("window", { navigator: { userAgent }, addEventListener: () => {} });
  vi.stubGlobal("navigator", {});
  vi.stubGlobal("matchMedia", () => ({ matches }));
  // Otherwise the first row would get the device module that the imports above have already
  // loaded.
  vi.resetModules();
  expect((await import("@/platform/device/device")).device.isInOtherApp).toBe(isInOtherApp);
});

test.each([
  ["a refused microphone", () => VelmoraDialog.sayRefused("microphone", "请打开麦克风权限"), /^请打开麦克风权限/],
  ["a refused place", VelmoraDialog.showPermissionLocation, /dialog/],
  ["a window that doesn't open", () => openOutside("https://example.com"), /^$/],
  ["a picture", () => tellSaved(device.isInOtherApp ? "unknown" : "saved", "图片已保存"), /^图片已保存$/],
])("only inside another app a sheet leads to the browser: %s", (_, meet, inBrowser) => {
  vi.stubGlobal("window", { open });
  meet();
  expect(navigator.top?.kind ?? VelmoraToast.text).toMatch(inBrowser);
  // Closed, so that the sheet found below can only come from the second call.
  navigator.top?.close();
  Object.assign(device, { isInOtherApp: true });
  meet();
  // Nothing is awaited: the sheet has to be on top before its content has loaded.
  expect(navigator.top?.kind).toBe("sheet");
});
