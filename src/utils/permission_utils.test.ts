/*
 * Checks how the browser's answer about the camera decides whether the app goes on, and what the
 * user sees when it may not.
 */
import { afterEach, expect, test, vi } from "vitest";
import { navigator } from "@/core/navigator";
import { captureImageWithCamera } from "@/widgets/sheets/cameras_and_albums_bottom";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { PermissionUtils } from "./permission_utils";

// A refusal leaves an explanation open, and the next case counts all layers, so it has to be
// closed here.
afterEach(() => {
  vi.unstubAllGlobals();
  navigator.top?.close();
});

/**
 * Replaces the browser's global `navigator`, not the imported one that holds the layers. Without a
 * state the query rejects, which must not stop the app.
 */
const browserSays = (state?: PermissionState) =>
  vi.stubGlobal("navigator", {
    permissions: { query: state ? async () => ({ state }) : async () => Promise.reject() },
  });

test.each([
  { state: "granted", may: true, explained: 0 },
  { state: "prompt", may: true, explained: 0 },
  { state: undefined, may: true, explained: 0 },
  { state: "denied", may: false, explained: 1 },
] as const)("camera $state: may go on $may", async ({ state, may, explained }) => {
  browserSays(state);
  expect(await PermissionUtils.requestCameraPermission()).toBe(may);
  expect(navigator.layers).toHaveLength(explained);
});

test("without the permission no picture is taken, and it is said", async () => {
  browserSays("denied");
  expect(await captureImageWithCamera()).toBeNull();
  expect(VelmoraToast.text).toBe("暂无权限");
});
