/*
 * Tests the resume score page: which items it lists, the band a score falls into, the counting up
 * and the loading anew after a change. Each test starts with a fresh backend, a signed-in user and
 * the home page, and most go on through open, which waits for the first points. Some let the
 * backend do the scoring, others replace its answer or set the points directly. Fake timers are
 * used only for the counting.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { ProfileController } from "@/controller/profile_controller";
import { navigator } from "@/core/navigator";
import { ChatResumeModel } from "@/model/chat/chat_session_model";
import { EducationExperienceModel, ProjectExperienceModel, WorkExperienceModel } from "@/model/resume_note_model";
import { type ApiResponse, granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { ResumeApi } from "@/net/apis/resume_api";
import { UserApi } from "@/net/apis/user_api";
import { HomeLogic } from "@/pages/home/home_logic";
import { AppNavigator } from "@/routes/app_navigator";
import { answerOnce, holdAnswer, reach, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { BANDS, ResumeScoreLogic } from "./resume_score_logic";

/**
 * Spelled as the request is, since the answers are replaced by this name.
 */
const SCORE = "resumeSocre";

let profile: ProfileController;

beforeEach(async () => {
  const backend = startApp();
  profile = await signIn(backend);
  // The file must exist in storage and belong to the user before the attachment item below can
  // refer to it by its url.
  backend.world.storage.objects.set("resume/a.pdf", { owner: profile.userInfo!.userId! });
  void navigator.reset("/jobhunter/home");
});
// Runs after a failed test too, so fake time can't leak into the next one, whose waits need the
// real clock.
afterEach(() => vi.useRealTimers());

/**
 * Returns only once the first points have arrived, so a test does not mix them up with those it
 * brings about itself.
 */
async function open() {
  void AppNavigator.toResumeScore();
  const logic = await reach(ResumeScoreLogic);
  await eventually(() => expect(logic.points.state).toBe("ready"));
  return logic;
}

/** What fills each item in, in the order of the rows. */
const FILLED: Record<string, () => Promise<unknown>> = {
  // The keys are the names that listData shows, in the same order. The job status is not among
  // them, because the user already has its points at the start.
  微信: () => UserApi.updateWx(true, "lin_xiaolan"),
  邮箱: () => UserApi.updateJobDetails({ email: "lan@example.com" }),
  个人优势: () => ResumeApi.saveResumeNotes({ personalStrength: "细心" }),
  工作经历: () =>
    ResumeApi.saveWorkExperience(
      new WorkExperienceModel({ corporationName: "凌云", postName: "会计", thenStartTime: "2020-09", endThisDay: 1 }),
    ),
  项目经历: () => ResumeApi.saveProjectExperience(new ProjectExperienceModel({ name: "年审" })),
  教育经历: () => ResumeApi.saveEducateExperience(new EducationExperienceModel({ schoolName: "财大", background: 5 })),
  附件简历: () => ChatApi.saveResumeFile(new ChatResumeModel({ fileName: "简历.pdf", url: "/storage/resume/a.pdf" })),
  参加工作时间: () => UserApi.updateJobDetails({ startWorkDate: "" }),
};

test("every item that is filled in takes its row away, from a mere 求职状态 to 100 points", async () => {
  await reach(HomeLogic);
  const logic = await open();
  const rows = () => logic.listData.map(({ name }) => name);
  // Five points come from the job status alone, and the other eight items are still to be filled
  // in.
  expect([logic.score, logic.yhcount, rows()]).toEqual([5, 8, Object.keys(FILLED)]);

  for (const [name, fill] of Object.entries(FILLED)) {
    const { score } = logic;
    await granted(fill() as Promise<ApiResponse>);
    // Loaded explicitly, so the checks below see the points that include this item.
    await logic.points.load();
    expect(rows(), name).not.toContain(name);
    expect(logic.score).toBeGreaterThan(score);
  }
  expect([logic.score, logic.yhcount, rows()]).toEqual([100, 0, []]);

  // The score is 100 again, but the dialog is now on top instead of the page, so arrive opens no
  // second one.
  await logic.points.load(); // says it once
  expect(navigator.layers.map(({ kind }) => kind)).toEqual(["page", "page", "dialog"]);
  // Going back does not close the dialog; only toJobHunt leads away from it.
  navigator.back();
  expect(navigator.top?.kind).toBe("dialog");
  logic.toJobHunt();
  expect(navigator.top?.name).toBe("/jobhunter/home");
});

// Takes both sides of every limit: 59 is still in the band from 0, while 60 already reaches the
// next one.
test.each([
  [0, "待优化"],
  [59, "待优化"],
  [60, "一般"],
  [79, "一般"],
  [80, "中等"],
  [99, "中等"],
  [100, "完美"],
])("%i points are %s", async (score, label) => {
  answerOnce(SCORE, () => Response.json({ code: 200, data: { score } }));
  const logic = await open();
  expect(BANDS[logic.scoreFlag]!.label).toBe(label);
});

test("a score that can't be read is none", async () => {
  answerOnce(SCORE, () => Response.json({ code: 500, msg: "系统繁忙" }));
  void AppNavigator.toResumeScore();
  const logic = await reach(ResumeScoreLogic);
  // With a failed load and no earlier value there is no band at all, which is not the same as a
  // score of 0.
  await eventually(() => expect([logic.points.state, logic.scoreFlag]).toEqual(["failed", -1]));
  // The error was for one answer only; this load gets the real score, which lies in the lowest
  // band, at place 0.
  await logic.points.load();
  expect(logic.scoreFlag).toBe(0);
});

test("the score is counted up, anew for another one, and no longer once the page has closed", async () => {
  const logic = await open();
  // Switched on only after open, whose waiting needs real time.
  vi.useFakeTimers();
  const arrive = (score: number) => logic.points.set({ score });
  const after = (time: number) => {
    vi.advanceTimersByTime(time);
    return logic.displayScore;
  };
  arrive(30);
  // One point is added every 20 ms: 200 ms give 10, and the next 1000 ms are more than enough for
  // the other 20.
  expect([after(200), after(1000)]).toEqual([10, 30]);
  // The same score in a new object sets off the reaction, but the number already stands there and
  // is not reset.
  arrive(30);
  expect(logic.displayScore).toBe(30);
  arrive(20);
  // A different score starts again from 0, even a lower one, and 100 ms bring it to 5.
  expect([logic.displayScore, after(100)]).toEqual([0, 5]);
  logic.page.close();
  // Closing clears the interval, so the number stays at 5 and no timer is left.
  expect([after(1000), vi.getTimerCount()]).toEqual([5, 0]);
});

test("what is saved after its editor has closed counts too", async () => {
  const logic = await open();
  const done = logic.onTapItem.run(logic.listData.find(({ key }) => key === "yj")!);
  await eventually(() => expect(navigator.page?.name).toBe("/jobhunter/personal_info/edit_email"));
  // Holding the answer keeps the save unfinished while the editor closes and the task ends with
  // its own load.
  const arrive = holdAnswer("userJobDetails/update");
  const saving = UserApi.updateJobDetails({ email: "lan@example.com" }).then(() =>
    profile.updateEmail("lan@example.com"),
  );
  navigator.back();
  await done;
  arrive();
  await saving;
  // The profile changes only after the held answer, and follow then loads once more: 5 points for
  // the status and 5 for the email.
  await eventually(() => expect(logic.score).toBe(10));
});
