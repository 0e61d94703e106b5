import { expect, test } from "vitest";
import { serverNow } from "@/core/server_time";
import { startApp } from "@/testing/app";
import { CommonUtils } from "@/utils/common_utils";
import { HttpUtils } from "./http_utils";

test("with a phone's clock wrong, ages are counted by the server's", async () => {
  const { clock } = startApp();
  const differs = () => Math.abs(serverNow() - clock.now()) > 5000;
  clock.advance(-3 * 86_400_000);
  const sent = clock.now();
  await HttpUtils.get("/user/info");
  expect([differs(), CommonUtils.timestampDecode(sent)]).toEqual([false, expect.stringMatching(/^\d+:\d\d$/)]);
  clock.advance(86_400_000);
  await HttpUtils.get("/user/info");
  expect([differs(), CommonUtils.timestampDecode(sent)]).toEqual([false, "昨天"]);
});
