/*
 * Checks how the browser's answer about a permission decides whether the camera may be used and
 * whether a dialog explains the refusal. The browser's `navigator` is stubbed as a global, while
 * the imported one is the app's own and holds the dialogs.
 */
import { afterEach, expect, test, vi } from "vitest";
import { navigator } from "@/core/navigator";
import { captureImageWithCamera } from "@/widgets/sheets/cameras_and_albums_bottom";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { PermissionUtils } from "./permission_utils";

// Closes the dialog of a refusal, since the next case counts the layers from zero.
afterEach(() => {
  vi.unstubAllGlobals();
  navigator.top?.close();
});

/** What the user has answered; it changes under the app's eyes. */
const answer = { state: "prompt" };
/**
 * Without a state the query rejects, as in a browser that can't tell about the camera. Otherwise
 * each query hands out the same object, so a later state also shows in a result that was kept.
 */
const browserSays = (state?: string) => {
  if (state) answer.state = state;
  vi.stubGlobal("navigator", {
    permissions: { query: async () => (state ? answer : Promise.reject()) },
  });
};

test.each([
  { state: undefined, may: true, explained: 0 },
  { state: "granted", may: true, explained: 0 },
  { state: "prompt", may: true, explained: 0 },
  { state: "denied", may: false, explained: 1 },
])("camera $state: may go on $may", async ({ state, may, explained }) => {
  browserSays(state);
  expect(await PermissionUtils.requestCameraPermission()).toBe(may);
  expect(navigator.layers).toHaveLength(explained);
});

test("without the permission no picture is taken, and it is said", async () => {
  browserSays("denied");
  expect(await captureImageWithCamera()).toBeNull();
  expect(VelmoraToast.text).toBe("暂无权限");
});
