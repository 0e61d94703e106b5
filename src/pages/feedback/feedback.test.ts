/*
 * Runs the logics of the feedback form and of the list below it against a test backend, and checks
 * what is stored, what the user is told and which page stays open. Answers are lost or held back
 * to reach the moments between sending and closing. Where the pause before the close matters, fake
 * timers replace the waiting.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { navigator } from "@/core/navigator";
import { holdAnswer, loseAnswer, openLogic, signIn, startApp, type TestBackend } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { FeedbackLogic } from "./feedback_logic";
import { MyFeedbackLogic } from "./my/my_feedback_logic";

/** It lies in the storage for everybody. */
const PICTURE = "/storage/resource/service_qr.svg";

let backend: TestBackend;

// signIn needs the backend that startApp returns, so each test begins with a new app and a
// signed-in user.
beforeEach(async () => {
  backend = startApp();
  await signIn(backend);
});
// Timers and spies are shared by the tests of this file; left in place, they would hold up the
// next test's waiting or count its calls.
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

// Content is checked before the phone, so the first row gets the message about the content though
// its number is wrong too. "1380013800" has only ten digits. In the last row three spaces count as
// content, and an empty phone is allowed.
test.each([
  ["", "12800138000", "内容不能为空!"],
  ["很好", "12800138000", "手机号格式不正确!"],
  ["很好", "1380013800", "手机号格式不正确!"],
  ["很好", "13800138000", null],
  ["   ", "", null],
])("text %j with phone %j: %s", (content, phone, message) => {
  const logic = openLogic(FeedbackLogic);
  Object.assign(logic, { content, phone });
  expect(logic.validate()).toBe(message);
});

test("feedback whose answer got lost is not sent again", async () => {
  const logic = openLogic(FeedbackLogic);
  logic.content = "很好 "; // which the server trims
  loseAnswer("/opinion/add");
  await logic.submit.run();
  expect(logic.page.isOpen).toBe(true);
  // Not awaited, as the task runs on through its pause after the thanks, and the toast can be seen
  // before that ends.
  void logic.submit.run();
  await eventually(() => expect(VelmoraToast.text).toBe("反馈成功! 感谢您的反馈!"));
  // One entry after two tries: the second has to count as the same feedback.
  expect(backend.world.support.opinions.look()).toHaveLength(1);
});

test("a picture that is added after a lost answer arrives too", async () => {
  const logic = openLogic(FeedbackLogic);
  logic.content = "很好";
  loseAnswer("/opinion/add");
  await logic.submit.run();
  logic.imageUrls = [PICTURE];
  void logic.submit.run();
  await eventually(() => expect(VelmoraToast.text).toBe("反馈成功! 感谢您的反馈!"));
  // How many entries there are is left open; the last one has to carry the picture, so changed
  // feedback must not pass for a repeat of the first try.
  expect(backend.world.support.opinions.look().at(-1)?.pictureUrl).toBe(PICTURE);
});

test("feedback is sent once, then its own page closes and the list below shows it", async () => {
  // Opened first so that it lies below the form and is uncovered when the form closes.
  const list = openLogic(MyFeedbackLogic);
  await list.opinionList.refresh();
  expect(list.opinionList.state).toBe("empty");

  const logic = openLogic(FeedbackLogic);
  Object.assign(logic, { content: "很好", selectedTypeIndex: 2 });
  vi.useFakeTimers();
  void logic.submit.run();
  void logic.submit.run();
  await eventually(() => expect(VelmoraToast.text).toBe("反馈成功! 感谢您的反馈!"));
  // This run falls into the pause, when the answer is already there but the task is still pending.
  // An entry too many would turn the types at the end into [2, 2].
  void logic.submit.run();
  expect(logic.onBack()).toBe(true);
  await vi.advanceTimersByTimeAsync(2000);
  expect(navigator.top).toBe(list.page);
  await eventually(() => expect(list.opinionList.rows.map(({ type }) => type)).toEqual([2]));
});

test("whoever leaves while it goes out is not told that it is unsaved, and hears of its end", async () => {
  const ask = vi.spyOn(VelmoraDialog, "showNormalAlert");
  const logic = openLogic(FeedbackLogic);
  logic.content = "很好";
  const release = holdAnswer("/opinion/add");
  void logic.submit.run();
  // The pending task alone makes onBack agree here; the content would otherwise bring up the
  // question.
  expect([logic.onBack(), ask.mock.calls.length]).toEqual([true, 0]);
  logic.page.close();
  release();
  await eventually(() => expect(VelmoraToast.text).toBe("反馈成功! 感谢您的反馈!"));
});

test("whoever left before the delayed close keeps the page that is open then", async () => {
  const logic = openLogic(FeedbackLogic);
  logic.content = "很好";
  vi.useFakeTimers();
  void logic.submit.run();
  await eventually(() => expect(VelmoraToast.text).toBe("反馈成功! 感谢您的反馈!"));
  logic.page.close();
  const next = openLogic(FeedbackLogic);
  // Well beyond the pause of 2000 ms, so a late close would have hit the new page by now.
  await vi.advanceTimersByTimeAsync(5000);
  expect([next.page.isOpen, navigator.top]).toEqual([true, next.page]);
});

test("what was entered is not lost by a way back, nor by a refusal", async () => {
  // The first question is answered with staying, the second with leaving.
  const ask = vi.spyOn(VelmoraDialog, "showNormalAlert").mockResolvedValueOnce(false).mockResolvedValueOnce(true);
  const logic = openLogic(FeedbackLogic);
  logic.phone = "13800138000";
  expect(logic.onBack()).toBe(true); // a phone number alone is no feedback
  // One picture more than the four allowed, which makes the submission fail and leaves the form
  // open.
  logic.imageUrls = Array(5).fill(PICTURE);
  logic.content = "很好";
  await logic.submit.run();
  expect([VelmoraToast.text, logic.page.isOpen, logic.content]).toEqual(["最多上传4张照片", true, "很好"]);

  navigator.back();
  await eventually(() => expect(ask).toHaveBeenCalledTimes(1));
  expect(logic.page.isOpen).toBe(true);
  navigator.back();
  await eventually(() => expect(logic.page.isOpen).toBe(false));
});
