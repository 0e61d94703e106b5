/*
 * Tests the online resume page through its logic, the navigator and a test backend, without
 * looking at what is drawn. Before each test a user is signed in and stands on the home page; open
 * then goes to the resume and gives back its logic. Answers are lost, held or replaced to show how
 * loading, choosing a status and onboarding behave when the server is slow or fails.
 */
import { beforeEach, expect, test } from "vitest";
import { CommonDataService } from "@/controller/common_data_service";
import type { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import { find, navigator } from "@/core/navigator";
import { ResumeApi } from "@/net/apis/resume_api";
import { AppNavigator } from "@/routes/app_navigator";
import { EditResumeOnlineType } from "@/routes/page_modes";
import {
  answerOnce,
  choose,
  holdAnswer,
  loseAnswer,
  reach,
  settled,
  signIn,
  startApp,
  type TestBackend,
} from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { jobStatus } from "../own_resume";
import { RsumeOnlineLogic } from "./rsume_online_logic";

/**
 * Picks out the request for the resume when its answer is held or replaced.
 */
const RESUME = "getResumeNotes";

let backend: TestBackend;
let profile: ProfileController;

beforeEach(async () => {
  backend = startApp();
  profile = await signIn(backend);
  // Loaded beforehand because jobStatus looks up the name of a status in the dictionary.
  await find(CommonDataService).dictionaryData();
  void navigator.reset("/jobhunter/home");
});

/**
 * The navigation is not awaited; reach waits for the logic instead.
 */
function open(type?: EditResumeOnlineType) {
  void AppNavigator.toEditOnlineResume(type);
  return reach(RsumeOnlineLogic);
}

test("what an editor has saved is there once it has closed, also when it got no answer", async () => {
  await open();
  const { id } = (await ResumeApi.getResumeNote(null, null)).responseData!;
  void navigator.open("/jobhunter/job_expect/job_expect_tips");
  await eventually(() => expect(navigator.page?.name).toBe("/jobhunter/job_expect/job_expect_tips"));
  // The save gets no answer, so only the load in onUncovered, after going back, can bring the new
  // text to the controller.
  loseAnswer("resumeNotes/save");
  await ResumeApi.saveResumeNotes({ personalStrength: "细心" });
  navigator.back();
  await eventually(() =>
    expect(find(ResumeController).resumeNoteModel).toMatchObject({ id, personalStrength: "细心" }),
  );
});

test("a resume that did not come can be asked for again; until then its status can't be changed", async () => {
  answerOnce(RESUME, () => Response.json({ code: 500, msg: "" }));
  const logic = await open();
  await eventually(() => expect(logic.resume.state).toBe("failed"));
  await logic.showJobWantedDialog.run();
  // The failed load ends the wait inside the task, which returns without a dialog: the page is
  // still on top, and the status is the fallback.
  expect([navigator.top, jobStatus().name]).toEqual([logic.page, "离职-随时到岗"]);

  await logic.resume.load();
  // The first choice of 0 differs from the stored status, which was never set, and is saved; the
  // second equals it, so nothing is sent and the toast stays empty.
  for (const told of ["更新成功", ""]) {
    VelmoraToast.text = "";
    await choose(logic.showJobWantedDialog.run, 0); // shown as current, but not chosen before
    expect(VelmoraToast.text).toBe(told);
  }
  await choose(logic.showJobWantedDialog.run, 2);
  expect([VelmoraToast.text, jobStatus().code]).toEqual(["更新成功", 2]);
});

test("whoever waits for the resume gets the newer answer when somebody else asks as well", async () => {
  const release = holdAnswer(RESUME);
  const logic = await open();
  // The page's own request is held by release, the second one by newer. Letting the first go must
  // leave the page loading until the second is answered.
  const newer = holdAnswer(RESUME);
  void find(ResumeController).getMyResumeNote();
  release();
  await settled();
  expect(logic.resume.state).toBe("loading");
  newer();
  await eventually(() => expect(logic.resume.state).toBe("ready"));
});

test("a newcomer goes on to the first job expectation, and home once there is one", async () => {
  const logic = await open(EditResumeOnlineType.LOGIN_EDIT);
  expect(logic.isOnboarding).toBe(true);
  const { jobSeeker } = backend.world.account.accounts.get(profile.userInfo!.userId!)!;
  jobSeeker!.step = 1;
  await logic.jumpHome.run();
  // The whole stack is compared, so this also shows that the resume page is gone and not merely
  // covered.
  expect(navigator.layers.map(({ name }) => name)).toEqual(["/jobhunter/job_expect"]);

  const again = await open(EditResumeOnlineType.LOGIN_EDIT);
  await ResumeApi.addJobExpectation({ postId: 10101, postName: "Java" });
  await again.jumpHome.run();
  await settled();
  expect(navigator.layers.map(({ name }) => name)).toEqual(["/jobhunter/home"]);
});
