/*
 * Checks the page that lists a job seeker's expectations together with the form it opens, the job
 * status and the switch for a hidden resume. The manager's own count and the feed's list in
 * ResumeController are compared side by side, because both have to follow each change. Answers are
 * held, lost or refused to fix the order in which requests end.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { CommonDataService } from "@/controller/common_data_service";
import type { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import { find, navigator } from "@/core/navigator";
import { JobExpectationModel } from "@/model/job_expectation_model";
import { ResumeApi } from "@/net/apis/resume_api";
import { AppNavigator } from "@/routes/app_navigator";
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
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { jobStatus } from "../../resume/own_resume";
import { termsOf, titleOf } from "../expectation_texts";
import { JobExpectLogic } from "../job_expect_logic";
import { JobExpectManagerLogic } from "./job_expect_manager_logic";

const RESUME = "/resumeNotes/getResumeNotes";
const STATUS = "/userJobDetails/update";
const JAVA = { postId: 10101, postName: "Java", jobCityId: 30890, jobCityName: "三河市", jobType: 0 };
/**
 * Builds a handler that reports failure in the body's code. With null there is no message from the
 * server to show.
 */
const refuse = (msg: string | null) => () => Response.json({ code: 500, msg });

let backend: TestBackend;
let profile: ProfileController;

const open = () => {
  void navigator.reset("/jobhunter/job_expect/job_expect_manager");
  return reach(JobExpectManagerLogic);
};

beforeEach(async () => {
  backend = startApp();
  profile = await signIn(backend);
  await find(CommonDataService).dictionaryData();
  // Every test therefore starts with one expectation on the server, added without telling the
  // controller.
  await ResumeApi.addJobExpectation(JAVA);
});
afterEach(() => expect(VelmoraLoading.shown).toEqual([]));

// The rows cover the gaps: part-time reads 面议 in spite of 8 and 12, a null minimum counts as 0,
// and a maximum of 0 or null reads 面议 even with a minimum of 8. An empty industry reads 不限.
test.each([
  [{ jobType: 1, lowestMoney: 8, maximumMoney: 12, businessName: "互联网" }, "[三河市] Java(兼职)", "面议 互联网"],
  [{ lowestMoney: 8, maximumMoney: 12 }, "[三河市] Java", "8-12K 不限"],
  [{ lowestMoney: null, maximumMoney: 12, businessName: "" }, "[三河市] Java", "0-12K 不限"],
  [{ lowestMoney: 8, maximumMoney: 0, businessName: "互联网,电子商务" }, "[三河市] Java", "面议 互联网,电子商务"],
  [{ lowestMoney: 8, maximumMoney: null }, "[三河市] Java", "面议 不限"],
])("%o reads %s, %s", (fields, title, terms) => {
  const expectation = new JobExpectationModel({ ...JAVA, ...fields });
  expect([titleOf(expectation), termsOf(expectation)]).toEqual([title, terms]);
});

test("what the form adds and deletes is counted here and in the feed", async () => {
  const logic = await open();
  await eventually(() => expect(logic.jobExpNum).toBe(1));

  // Opened past the manager's openForm, so no reload follows from there; the counts rest on what
  // the form reports to the controller.
  void AppNavigator.toAddJobExp();
  const form = await reach(JobExpectLogic);
  form.change({ ...JAVA, postId: 10102, postName: "PHP" });
  await form.save.run();
  // The form closes before the refreshed lists arrive, so the count is polled.
  await eventually(() => expect([logic.jobExpNum, find(ResumeController).jobExpectationList.length]).toEqual([2, 2]));

  void AppNavigator.toEditJobExp(logic.expectations[0]!);
  await choose((await reach(JobExpectLogic)).deleteJobExp.run, true);
  // No polling here: the deleted id has been taken out of both lists by the time the task is done.
  expect([logic.jobExpNum, find(ResumeController).jobExpectationList.length]).toEqual([1, 1]);
});

test("what was added or deleted without an answer is known when the form is left", async () => {
  const logic = await open();
  await eventually(() => expect(logic.jobExpNum).toBe(1));
  // Opened through the manager this time, which reloads once the form has closed.
  void logic.openForm();
  const form = await reach(JobExpectLogic);
  form.change({ ...JAVA, postId: 10102, postName: "PHP" });
  loseAnswer("/jobExpectation/add");
  await form.save.run();
  // The server has stored the expectation, but the client cannot know it yet: the form stays open
  // and the count stays at 1.
  expect([form.page.isOpen, logic.jobExpNum]).toEqual([true, 1]);
  form.page.close();
  await eventually(() => expect([logic.jobExpNum, find(ResumeController).jobExpectationList.length]).toEqual([2, 2]));

  void logic.openForm(logic.expectations[0]);
  const edited = await reach(JobExpectLogic);
  // The same for a deletion: it takes effect on the server, and the count goes from 2 to 1 only
  // after the form is closed.
  loseAnswer("/jobExpectation/removeById");
  await choose(edited.deleteJobExp.run, true);
  expect([edited.page.isOpen, logic.jobExpNum]).toEqual([true, 2]);
  edited.page.close();
  await eventually(() => expect([logic.jobExpNum, find(ResumeController).jobExpectationList.length]).toEqual([1, 1]));
});

test("another try of an expectation that never arrived changes none that the app did not know of", async () => {
  const logic = await open();
  // The server still holds the Java expectation, which the client now has no record of.
  find(ResumeController).jobExpectationList = []; // as when they could not be loaded
  void logic.openForm();
  const form = await reach(JobExpectLogic);
  form.change({ ...JAVA, postId: 10102, postName: "PHP" });
  // Rejects as fetch does when the network is down, so the expectation is not stored.
  answerOnce("/jobExpectation/add", () => Promise.reject(new TypeError("offline")));
  await form.save.run();
  // The retry finds Java on the server as an unfamiliar entry. Taking it for the lost add would
  // overwrite it with PHP, and the list would hold one name, not two.
  await form.save.run();
  const { responseData } = await ResumeApi.getJobExpectation();
  expect(responseData?.map(({ postName }) => postName)).toEqual(["Java", "PHP"]);
});

test("until the resume is there the feed's expectations are shown; a failed load can be tried again", async () => {
  // Fills the feed's list first, which the manager falls back on while there is no resume.
  await find(ResumeController).getJobExpectationList();
  answerOnce(RESUME, refuse(null));
  const logic = await open();
  await eventually(() => expect(logic.resume.state).toBe("failed"));
  expect([logic.jobExpNum, jobStatus().name]).toEqual([1, "离职-随时到岗"]);

  // Holding the answer keeps the loading state long enough to be checked.
  const arrive = holdAnswer(RESUME);
  void logic.resume.load();
  expect(logic.resume.state).toBe("loading");
  arrive();
  await eventually(() => expect(find(ResumeController).resumeNoteModel?.jobExpectationList).toHaveLength(1));
});

test("another job status is sent and shown, the current one is not; a refusal says why", async () => {
  const arrive = holdAnswer(RESUME);
  const logic = await open();
  // Not awaited: the task first waits for the resume, then for a choice in the dialog.
  const chosen = logic.showJobWantedDialog.run();
  await settled();
  expect(navigator.top).toBe(logic.page); // what is on its way would bring the old status back
  arrive();
  await eventually(() => expect(navigator.top).not.toBe(logic.page));
  // The task is still running, so this must not open another dialog; after one close the page is
  // on top again.
  void logic.showJobWantedDialog.run(); // a second tap
  navigator.top?.close(2);
  await chosen;
  expect([navigator.top, VelmoraToast.text, jobStatus().name]).toEqual([logic.page, "更新成功", "在职-考虑机会"]);

  // This refusal waits for the next status request. Choosing the current status 2, or nothing,
  // sends none, so it is still there when 0 is chosen below.
  answerOnce(STATUS, refuse("稍后再试"));
  await choose(logic.showJobWantedDialog.run, 2);
  await choose(logic.showJobWantedDialog.run, null);
  expect(VelmoraToast.text).toBe("更新成功");
  await choose(logic.showJobWantedDialog.run, 0);
  expect([VelmoraToast.text, jobStatus().code]).toEqual(["稍后再试", 2]);
  // Loads the status from the server to show that the refused 0 was not stored there either.
  await find(ResumeController).getMyResumeNote();
  expect(jobStatus().code).toBe(2);
});

test("a hidden resume is shown to recruiters again", async () => {
  // A function, so that each check reads the server's present state.
  const privacy = () => backend.world.account.accounts.get(profile.userInfo!.userId!)!.jobSeeker!.privacy;
  privacy().hideResumeFromBoss = 1;
  const logic = await open();
  await eventually(() => expect(profile.hideResume).toBe(true));

  // One refusal, then a normal answer: the flag has to survive the first try and fall with the
  // second.
  answerOnce("/setHideResumeToBoss", refuse("稍后再试"));
  await logic.setHideResumeToBoss.run();
  expect([VelmoraToast.text, profile.hideResume]).toEqual(["稍后再试", true]);
  await logic.setHideResumeToBoss.run();
  expect([VelmoraToast.text, profile.hideResume]).toEqual(["设置成功", false]);
  expect(privacy().hideResumeFromBoss).toBe(0);
});
