/*
 * Drives the complaint pages through their logic against a test backend. The setup walks from the
 * home page to the evidence form, so the first two tests start with a chosen reason; the later
 * ones sign in as another user and open the record logic directly. Success is read from what the
 * backend has stored, from the toast and from the layer on top of the navigator.
 */
import { beforeEach, expect, test } from "vitest";
import { navigator } from "@/core/navigator";
import { AppNavigator } from "@/routes/app_navigator";
import {
  answerOnce,
  goOnline,
  holdAnswer,
  loseAnswer,
  openLogic,
  reach,
  signIn,
  startApp,
  type TestBackend,
} from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { deskEntries } from "../../../../backend/testing";
import { ChatReportEvidenceLogic } from "./chat_report_evidence_logic";
import { ChatReportLogic } from "./chat_report_logic";
import { ReportRecordInfoLogic } from "./report_record_info_logic";
import { ReportRecordLogic } from "./report_record_logic";

/** They lie in the storage for everybody. */
const PICTURES = [1, 2].map((nth) => `/storage/resource/wechat/baseimages/avatar${nth}.png`);

let backend: TestBackend;
let logic: ChatReportEvidenceLogic;

/** Chooses the third reason and its first detail, though another reason is tapped meanwhile. */
beforeEach(async () => {
  backend = startApp();
  await signIn(backend);
  void navigator.reset("/jobhunter/home");
  const recruiter = backend.world.market.posts.look()[0]!.belonger;
  void AppNavigator.toChatReportPage(recruiter, "顾艳", 0, 0);
  const { reasons, showReportDetail } = await reach(ChatReportLogic);
  await reasons.refresh();
  // Holding the answer keeps the first run pending, so the second tap surely falls into it.
  const release = holdAnswer("/dictionary/list");
  void showReportDetail.run(reasons.rows[2]!);
  void showReportDetail.run(reasons.rows[0]!);
  release();
  await eventually(() => expect(navigator.top?.kind).toBe("sheet"));
  // Closing the sheet with a model returns that model to the task as the chosen detail.
  navigator.top?.close(reasons.rows[0]!.with({ code: 1, name: "频繁发送无关信息" }));
  logic = await reach(ChatReportEvidenceLogic);
});

test("a complaint arrives once, though an answer gets lost, and leads back to where it began", async () => {
  expect(logic.page.args).toMatchObject({ typeId: 1303, reasonIds: "1", label: "骚扰/频繁发送无关信息" });
  // The description is still empty, so this run ends with a toast before it sends anything.
  await logic.submit.run();
  expect(VelmoraToast.text).toBe("请填写补充说明");

  logic.description = "深夜发消息\n"; // which the server trims
  logic.imgUrls = PICTURES;
  // A refusal must leave the form open, so that the same complaint can be tried again.
  answerOnce("/complaintRecord", () => Response.json({ code: 500, msg: "稍后再试" }));
  await logic.submit.run();
  expect([VelmoraToast.text, logic.page.isOpen]).toEqual(["稍后再试", true]);
  // Here the backend stores the complaint and only the answer is lost, so the next run repeats one
  // that has already arrived.
  loseAnswer("/complaintRecord");
  await logic.submit.run();
  // Not awaited, because the task goes on only when the thanks dialog is closed below.
  void logic.submit.run();
  await eventually(() => expect(navigator.top?.kind).toBe("dialog"));
  // Going back must not dismiss the dialog; only closing it lets the task close the form.
  navigator.back();
  expect(navigator.top?.kind).toBe("dialog");
  navigator.top?.close();
  await eventually(() => expect(navigator.top?.name).toBe("/jobhunter/home"));
  // toMatchObject also compares the length of an array, so a second copy of the complaint would
  // fail here.
  expect(backend.world.support.complaints.look().filter(({ text }) => text === "深夜发消息")).toMatchObject([
    { typeId: 1303, reasonIds: [1], files: PICTURES },
  ]);
});

test("proof that is added after a lost answer arrives too", async () => {
  logic.description = "深夜发消息";
  loseAnswer("/complaintRecord");
  await logic.submit.run();
  logic.imgUrls = PICTURES;
  // The text is that of the lost round but the pictures are new, so this must not pass for a
  // repeat.
  void logic.submit.run();
  await eventually(() => expect(navigator.top?.kind).toBe("dialog"));
  expect(backend.world.support.complaints.look().at(-1)).toMatchObject({
    text: "深夜发消息",
    files: PICTURES,
  });
});

test.each([
  [0, "/jobhunter/conversation/report_record_schedule"],
  [1, "/jobhunter/conversation/report_record_info"],
  [2, "/jobhunter/conversation/report_record_info"],
])("a complaint in state %i opens %s", async (status, name) => {
  await signIn(backend, "13903160001");
  const list = openLogic(ReportRecordLogic);
  await list.records.refresh();
  // The status alone decides the page, so one loaded row is altered to play each state.
  list.toReportDetail(list.records.rows[0]!.with({ status }));
  expect(navigator.page?.name).toBe(name);
});

test("who waits for the answer to a complaint sees it arrive", async () => {
  await signIn(backend, "13903160001");
  await goOnline();
  const list = openLogic(ReportRecordLogic);
  await list.records.refresh();
  const waiting = list.records.rows.find(({ status }) => status === 0)!;
  const { model } = openLogic(ReportRecordInfoLogic, { data: waiting });
  await model.load();

  const entries = deskEntries(backend, "complaints");
  entries.find(({ id }) => id === String(waiting.id))!.press("属实", "已核实");
  backend.store.commit();
  await eventually(() => expect(model.value?.auditResultDesc).toBe("已核实"));
  // The list loads by a request of its own, so it is waited for separately from the detail.
  await eventually(() => expect(list.records.rows.find(({ id }) => id === waiting.id)?.status).toBe(1));
});
