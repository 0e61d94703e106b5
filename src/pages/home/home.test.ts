import { expect, test } from "vitest";
import { RecruitmentListLogic } from "@/pages/job_hunter/home/recruitment_list/recruitment_list_logic";
import { ResumeManageController } from "@/pages/job_hunter/resume/files/resume_manage_controller";
import { anotherPhone, goOnline, openLogic, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { HomeLogic } from "./home_logic";

test("what the user changes of themselves on another phone shows here", async () => {
  const backend = startApp();
  const profile = await signIn(backend, "13903160001");
  openLogic(HomeLogic);
  const home = openLogic(RecruitmentListLogic);
  const companies = () => home.current?.posts.rows.map(({ corporationId }) => corporationId);
  await eventually(() => expect(companies()?.length).toBeGreaterThan(0));
  const { files } = openLogic(ResumeManageController);
  await files.load();
  expect(files.value).toHaveLength(1);
  await goOnline();

  const ask = anotherPhone(backend, Number(profile.userInfo?.userId), 1);
  await ask("POST", "/user/jobSeekerPersonalSettings/setHideResumeToBoss", { status: 1 });
  await eventually(() => expect(profile.hideResume).toBe(true));
  await ask("GET", `/resume/resumeFile/removeById?id=${files.value![0]!.id}`);
  await eventually(() => expect(files.value).toEqual([]));
  const [first] = companies()!;
  await ask("POST", "/system/shieldCorporation", { corporationIds: String(first), shieldStatus: 1 });
  await eventually(() => expect(companies()).not.toContain(first));
});
