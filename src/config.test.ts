/*
 * Calls the hooks on navigator and taskFeedback directly, and checks what the user reads, what is
 * logged, and when another try or a new version is offered. No page has to fail for it: startApp
 * prepares the app, and the error passed in decides the outcome.
 */
import { expect, test, vi } from "vitest";
import { navigator } from "@/core/navigator";
import { taskFeedback } from "@/core/task";
import { ApiResponse, NotGranted } from "@/net/api_response";
import { device } from "@/platform/device/device";
import { HttpError } from "@/platform/network/transport";
import { startApp } from "@/testing/app";
import { VelmoraToast } from "@/widgets/velmora_toast";

test("a slip of the app's own leaves its trace and is not blamed on the network", async () => {
  startApp();
  const logged = vi.spyOn(console, "error").mockReturnValue();
  const slip = new TypeError("Cannot read properties of undefined");
  // Also a TypeError: only its wording, "dynamically imported module", tells a script that did not
  // come from a slip.
  const lost = new TypeError("Failed to fetch dynamically imported module: http://localhost/assets/post.js");
  const seen = async (tell: (error: unknown) => void, error: unknown) => {
    logged.mockClear();
    // onFailed looks for a new version before it shows this toast, so the text must not be read
    // earlier.
    await tell(error);
    return [VelmoraToast.text, logged.mock.calls.flat()];
  };
  expect(await seen(navigator.onFailed, lost)).toEqual(["页面加载失败，请检查网络连接", []]);
  expect(await seen(navigator.onFailed, slip)).toEqual(["页面加载失败，请稍后再试", [slip]]);
  expect(await seen(taskFeedback.failed, new HttpError("timeout", "请求超时"))).toEqual(["请求超时", []]);
  expect(await seen(taskFeedback.failed, slip)).toEqual(["操作失败，请稍后再试", [slip]]);
});

test("another try is offered after whatever it may help against", () => {
  startApp();
  const isFinal = (reply: Partial<ApiResponse<unknown>>) =>
    taskFeedback.isFinal(new NotGranted(Object.assign(new ApiResponse<unknown>(), { isSuccess: false }, reply)));
  expect(isFinal({ msg: "不能和自己沟通" })).toBe(true);
  expect(isFinal({ msg: "操作过于频繁，请1分钟后再试" })).toBe(false);
  expect(isFinal({ msg: null })).toBe(false);
  // The text holds neither 再试 nor 重试, so isLost alone keeps this one from being final.
  expect(isFinal({ msg: "网络连接失败，请检查网络", isLost: true })).toBe(false);
});

test("an app that has stood open while the server got a new version offers to open that one", async () => {
  startApp();
  const page = (script: string) => new Response(`<link id="start" rel="modulepreload" href="${script}">`);
  const reload = vi.fn();
  vi.spyOn(device, "startScript").mockReturnValue("/assets/index-1.js");
  vi.stubGlobal("location", { pathname: "/", reload });
  const lost = async () => {
    // Emptied first, so that "" further down means no toast was shown in that run.
    VelmoraToast.text = "";
    await navigator.onFailed(new TypeError("Failed to fetch dynamically imported module: /assets/post-1.js"));
    return [VelmoraToast.text, navigator.top?.kind];
  };
  vi.stubGlobal("fetch", async () => page("/assets/index-1.js"));
  expect(await lost()).toEqual(["页面加载失败，请检查网络连接", undefined]);
  // The served page now names index-2.js while index-1.js is running: that difference brings the
  // dialog in place of the toast.
  vi.stubGlobal("fetch", async () => page("/assets/index-2.js"));
  expect(await lost()).toEqual(["", "dialog"]);
  navigator.top?.close(true);
  await vi.waitFor(() => expect(reload).toHaveBeenCalledOnce(), 10_000);
  vi.unstubAllGlobals();
});
