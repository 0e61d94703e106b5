import { expect, test } from "vitest";
import { MessageManager } from "@/controller/message_manager";
import { openLogic, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { openSession } from "../../../../backend/account/accounts.ts";
import { HomeLogic } from "./home_logic";

test("what the user changes of themselves on another phone shows here", async () => {
  const backend = startApp();
  const profile = await signIn(backend, "13903160001");
  const { userId, hxUname, hxPass } = profile.userInfo!;
  openLogic(HomeLogic);
  await MessageManager.loginHX(hxUname ?? "", hxPass ?? "");

  const path = "/vl-api/user/jobSeekerPersonalSettings/setHideResumeToBoss";
  const headers = { Velmora: openSession(backend, Number(userId), 1) };
  const body = JSON.stringify({ status: 1 });
  await backend.fetch(new Request(`http://localhost${path}`, { method: "POST", headers, body }));
  await eventually(() => expect(profile.hideResume).toBe(true));
});
