/*
 * Hands errors to the handlers for failed pages and failed tasks, and compares the toast with what
 * reached console.error. Errors of the connection are only shown; others get a general text and
 * are logged.
 */
import { expect, test, vi } from "vitest";
import { navigator } from "@/core/navigator";
import { taskSigns } from "@/core/task";
import { HttpError } from "@/net/http_utils";
import { startApp } from "@/testing/app";
import { VelmoraToast } from "@/widgets/velmora_toast";

test("a slip of the app's own leaves its trace and is not blamed on the network", () => {
  startApp();
  const logged = vi.spyOn(console, "error").mockReturnValue();
  const slip = new TypeError("Cannot read properties of undefined");
  // A TypeError like the slip, so only its message can tell the two apart.
  const lost = new TypeError("Failed to fetch dynamically imported module: http://localhost/assets/post.js");
  const seen = (tell: (error: unknown) => void, error: unknown) => {
    // Without this, a later case would also list the errors logged before it.
    logged.mockClear();
    tell(error);
    return [VelmoraToast.text, logged.mock.calls.flat()];
  };
  expect(seen(navigator.onFailed, lost)).toEqual(["页面加载失败，请检查网络连接", []]);
  expect(seen(navigator.onFailed, slip)).toEqual(["页面加载失败，请稍后再试", [slip]]);
  expect(seen(taskSigns.failed, new HttpError("timeout", "请求超时"))).toEqual(["请求超时", []]);
  expect(seen(taskSigns.failed, slip)).toEqual(["操作失败，请稍后再试", [slip]]);
});
