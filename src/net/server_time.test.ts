/*
 * Tests that ages of messages follow the server's clock, which the app learns from replies, and
 * not the phone's. The first test moves the back end's clock and lets ordinary requests carry the
 * news; the second fakes the phone's timers and tells the server's time directly.
 */
import { autorun } from "mobx";
import { expect, test, vi } from "vitest";
import { CommonUtils } from "@/actions/common_utils";
import { hearServerTime, serverNow } from "@/core/server_time";
import { transport } from "@/platform/network/transport";
import { startApp } from "@/testing/app";
import { goToMorning } from "../../backend/testing";
import { HttpUtils } from "./http_utils";

test("with a phone's clock wrong, ages are counted by the server's", async () => {
  const backend = startApp();
  const { clock } = backend;
  // The Date format has whole seconds only, and a request takes time, so the two clocks count as
  // equal within five seconds.
  const differs = () => Math.abs(serverNow() - clock.now()) > 5000;
  goToMorning(backend);
  clock.advance(-3 * 86_400_000);
  const sent = clock.now();
  await HttpUtils.get("/user/info");
  expect([differs(), CommonUtils.timestampDecode(sent)]).toEqual([false, expect.stringMatching(/^\d+:\d\d$/)]);
  clock.advance(86_400_000);
  await HttpUtils.get("/user/info");
  expect([differs(), CommonUtils.timestampDecode(sent)]).toEqual([false, "昨天"]);

  // A web page that something else on the network sends in the server's place must not set the
  // clock: its date of 1970 would put `serverNow` decades back.
  const headers = { "Content-Type": "text/html", Date: new Date(0).toUTCString() };
  vi.spyOn(transport, "fetch").mockResolvedValueOnce(new Response("<p>请先登录网络</p>", { headers }));
  await expect(HttpUtils.get("/user/info")).rejects.toThrow();
  expect(differs()).toBe(false);
});

test("the time beside a row is made anew at midnight alone, and leaves no timer behind", () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 20, 23, 58, 30) });
  // Sets the server's time to the faked one, so that no difference heard in the test before shifts
  // midnight.
  hearServerTime(new Date().toUTCString());
  const sent = Date.now();
  const shown: string[] = [];
  const end = autorun(() => void shown.push(CommonUtils.timestampDecode(sent)));
  vi.advanceTimersByTime(60 * 60_000);
  // Midnight comes 90 seconds after the start. In the whole hour the text is made twice, not once
  // a minute.
  expect(shown).toEqual(["23:58", "昨天"]);
  end();
  expect(vi.getTimerCount()).toBe(0);
  vi.useRealTimers();
});
