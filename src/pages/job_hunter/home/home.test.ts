/*
 * Checks that changes made in a second session of the same user reach the open pages. The posts
 * and the file are loaded and the message login is done before the changes; after that nothing
 * here asks for a reload, so the new values have to arrive by themselves.
 */
import { expect, test } from "vitest";
import { MessageManager } from "@/controller/message_manager";
import { openLogic, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { openSession } from "../../../../backend/account/accounts.ts";
import { ResumeManageController } from "../resume/files/resume_manage_controller";
import { HomeLogic } from "./home_logic";
import { RecruitmentListLogic } from "./recruitment_list/recruitment_list_logic";

test("what the user changes of themselves on another phone shows here", async () => {
  const backend = startApp();
  const profile = await signIn(backend, "13903160001");
  const { userId, hxUname, hxPass } = profile.userInfo!;
  openLogic(HomeLogic);
  const home = openLogic(RecruitmentListLogic);
  // Reads the rows afresh at each call, so eventually sees the list as it changes.
  const companies = () => home.current?.posts.rows.map(({ corporationId }) => corporationId);
  await eventually(() => expect(companies()?.length).toBeGreaterThan(0));
  const { files } = openLogic(ResumeManageController);
  await files.load();
  expect(files.value).toHaveLength(1);
  await MessageManager.loginHX(hxUname ?? "", hxPass ?? "");

  const headers = { Velmora: openSession(backend, Number(userId), 1) };
  // With a body it is a POST, without one a GET; both go straight to the backend.
  const ask = (path: string, body?: object) =>
    backend.fetch(
      new Request(`http://localhost/vl-api${path}`, {
        headers,
        ...(body && { method: "POST", body: JSON.stringify(body) }),
      }),
    );
  await ask("/user/jobSeekerPersonalSettings/setHideResumeToBoss", { status: 1 });
  await eventually(() => expect(profile.hideResume).toBe(true));
  await ask(`/resume/resumeFile/removeById?id=${files.value![0]!.id}`);
  await eventually(() => expect(files.value).toEqual([]));
  // Taken before the company is shielded, as its posts are gone afterwards.
  const [first] = companies()!;
  await ask("/system/shieldCorporation", { corporationIds: String(first), shieldStatus: 1 });
  await eventually(() => expect(companies()).not.toContain(first));
});
