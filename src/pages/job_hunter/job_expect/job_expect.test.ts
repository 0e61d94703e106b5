/*
 * Drives the expectation form through its logic against a test backend, from the first expectation
 * of a new account to changing and deleting later ones. Pickers and dialogs are answered by
 * helpers, answers can be lost on purpose, and results are checked both in the client's state and
 * in the list the server returns. Every test starts from a freshly signed-in account.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { EventBusController, JobListSelectEvent } from "@/common/event_model";
import type { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import { find, navigator } from "@/core/navigator";
import { BusinessModelSub } from "@/model/business_model";
import { ResumeApi } from "@/net/apis/resume_api";
import { UserApi } from "@/net/apis/user_api";
import { AppNavigator } from "@/routes/app_navigator";
import { choose, loseAnswer, reach, settled, signInNew, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { JobExpectLogic } from "./job_expect_logic";

const JAVA = { code: 10101, name: "Java" };
let profile: ProfileController;

const form = () => reach(JobExpectLogic);

async function pick(job: JobListSelectEvent["job"]) {
  // Fires the event that the form listens to, so the page with the job list need not be opened.
  EventBusController.eventBus.fire(new JobListSelectEvent(job));
  await settled();
}

/**
 * Asks the server itself, not the controller's copy, so a duplicate record would show up here.
 */
const listed = async () => (await ResumeApi.getJobExpectation()).responseData ?? [];

beforeEach(async () => {
  profile = await signInNew(startApp());
  await UserApi.updateJobDetails({ avatar: "/storage/drawn/avatar/m1.svg", sex: 0, birthday: "1998-05-01" });
  await UserApi.updateNickName(true, "小明");
  // Once details and nickname are set, this leads on to the form, which is why the tests can reach
  // it without opening it.
  await profile.getUserInfo({ isToNextPage: true });
});
// A loading overlay that a failed or finished task left behind fails the test.
afterEach(() => expect(VelmoraLoading.shown).toEqual([]));

// In the first case the expectation is stored and answered but the profile reload after it is
// lost; in the second the answer to the add itself is lost. Both leave the form open for another
// try.
test.each(["/user/info", "/jobExpectation/add"])("the first expectation is added once: %s is lost", async (path) => {
  const logic = await form();
  await logic.save.run();
  expect([VelmoraToast.text, await listed()]).toEqual(["请选择期望职位", []]);

  await pick(JAVA);
  loseAnswer(path);
  await logic.save.run();
  expect(navigator.page).toBe(logic.page);
  // Changed between the two tries: the list must end with one record that carries jobType 1, not
  // with an old and a new one.
  logic.change({ jobType: 1 });
  await logic.save.run();
  expect(navigator.page?.name).toBe("/jobhunter/home");
  expect(await listed()).toMatchObject([{ postId: JAVA.code, jobType: 1, jobCityName: "三河市" }]);
});

test("what the pickers hand back is shown and sent; going back from them changes nothing", async () => {
  const logic = await form();
  await pick(JAVA);
  const industries = [
    new BusinessModelSub({ code: 101, name: "互联网" }),
    new BusinessModelSub({ code: 102, name: "电子商务" }),
  ];
  // The null stands for going back, so the second round expects the values of the first.
  for (const choice of [industries, null]) {
    await choose(logic.onTapChooseBusiness, choice);
    expect(logic.form).toMatchObject({ business: "101,102", businessName: "互联网,电子商务", businessStatus: 1 });
  }
  for (const choice of [{ lowest: 8, highest: 12 }, null]) {
    await choose(logic.onTapChooseSalary, choice);
    expect([logic.exploreMoney, logic.form.expectedMoneyStatus]).toEqual(["8k ~ 12k", 1]);
  }
  // A lowest of 0 sets the status to 0, and a highest of 0 makes the shown salary null.
  await choose(logic.onTapChooseSalary, { lowest: 0, highest: 0 });
  expect([logic.exploreMoney, logic.form.expectedMoneyStatus]).toEqual([null, 0]);
  // Unlike null, an empty list is a choice: it clears the industries.
  await choose(logic.onTapChooseBusiness, []);
  expect(logic.form).toMatchObject({ business: "", businessName: "", businessStatus: 0 });

  // This event lights the save button too, so the check inside save has to stop it.
  await pick({ code: null, name: null });
  await logic.save.run();
  expect(VelmoraToast.text).toBe("请选择期望职位");
});

test("further expectations are added up to the server's limit, changed and deleted", async () => {
  const first = await form();
  await pick(JAVA);
  await first.save.run();
  const add = async () => {
    // Not awaited, because the call lasts until the form is closed.
    void AppNavigator.toAddJobExp();
    const logic = await form();
    await pick(JAVA);
    await logic.save.run();
    await settled();
    return logic;
  };
  await add();
  loseAnswer("/jobExpectation/add");
  // The same form is saved twice, the first time without an answer; a repeated add would make this
  // a fourth record and not the third.
  await (await add()).save.run();
  await settled();
  expect(find(ResumeController).jobExpectationList).toHaveLength(3);
  const fourth = await add();
  expect([fourth.page.isOpen, VelmoraToast.text]).toEqual([true, "最多添加3个求职期望"]);
  // The changed form asks before it is left: false keeps it open, true closes it.
  await choose(async () => void navigator.back(), false);
  expect(fourth.page.isOpen).toBe(true);
  await choose(async () => void navigator.back(), true);

  const [kept, gone] = find(ResumeController).jobExpectationList;
  void AppNavigator.toEditJobExp(kept!);
  const edited = await form();
  await choose(edited.onTapChooseSalary, { lowest: 8, highest: 12 });
  // The form works on a copy, so the record it was opened with keeps its old salary.
  expect(kept?.lowestMoney).toBe(0);
  await edited.save.run();
  // Saving does not wait for the lists to be refreshed, hence the polling.
  await eventually(() =>
    expect(find(ResumeController).jobExpectationList[0]).toMatchObject({ id: kept?.id, maximumMoney: 12 }),
  );

  void AppNavigator.toEditJobExp(gone!);
  const deleted = await form();
  expect(deleted.canDelete).toBe(true);
  await choose(deleted.deleteJobExp.run, false);
  await choose(deleted.deleteJobExp.run, true);
  expect([deleted.page.isOpen, VelmoraToast.text]).toEqual([false, "删除成功"]);
  expect(find(ResumeController).jobExpectationList.map(({ id }) => id)).not.toContain(gone?.id);
  expect(await listed()).toHaveLength(2);
});
