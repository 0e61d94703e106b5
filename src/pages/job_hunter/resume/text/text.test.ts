/*
 * Drives the text editor's logic through real navigation and checks what it refuses, saves, brings
 * back, suggests and asks before it is left. edit opens the page for a type and gives back its
 * logic together with the promise of its result, which settles once the page closes. Answers of
 * the server are held, lost or replaced to bring about the orders and failures that matter.
 */
import { afterEach, expect, test } from "vitest";
import { ResumeController } from "@/controller/resume_controller";
import { find, navigator } from "@/core/navigator";
import { AppNavigator } from "@/routes/app_navigator";
import { EditShortTextPageType, EditViewPageType } from "@/routes/page_modes";
import {
  answerOnce,
  choose,
  endApp,
  holdAnswer,
  loseAnswer,
  openLogic,
  reach,
  settled,
  signIn,
  startApp,
} from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { TextEditorLogic } from "./text_editor_logic";

const { COMPANY_NAME, COMPANY_DEPARTMENT, SCHOOL_NAME } = EditShortTextPageType;
const { MY_PERFORMANCE, WORK_CONTENT, MY_ADVANTAGE } = EditViewPageType;

/**
 * Tells the two enums apart by looking the value up as a key, so no short type may share a key
 * with EditViewPageType. The result is handed on without waiting, because it is pending while the
 * page is open.
 */
async function edit(type: EditViewPageType | EditShortTextPageType, content: string | null = null) {
  const result =
    type in EditViewPageType
      ? AppNavigator.toEditViewPage(type as EditViewPageType, content)
      : AppNavigator.toEditShortViewPage(type as EditShortTextPageType, content);
  return { result, logic: await reach(TextEditorLogic) };
}

// A refused text leaves its page open, which would otherwise still be there for the next test.
afterEach(() => navigator.page?.close());

// WORK_CONTENT needs ten characters: the first text has eight and a space, the second has eleven
// with its full stop. MY_PERFORMANCE is long without a minimum, so an empty text passes, while a
// short text must hold more than blanks.
test.each([
  [WORK_CONTENT, "写了九个字的内容 ", "至少输入10个字"],
  [WORK_CONTENT, "写了整整十个字的内容。", null],
  [MY_PERFORMANCE, "", null],
  [COMPANY_DEPARTMENT, "  ", "还没有输入内容"],
  [COMPANY_DEPARTMENT, "研发部", null],
])("%s takes %j: %s", async (type, text, refusal) => {
  startApp();
  const { result, logic } = await edit(type);
  await logic.setText(text);
  await logic.confirm.run();
  expect([logic.page.isOpen, VelmoraToast.text]).toEqual([refusal !== null, refusal ?? ""]);
  // Awaited just for an accepted text; after a refusal it would never settle.
  if (!refusal) expect(await result).toBe(text);
});

test("the advantage is saved from its own editor and shows on the resume at once", async () => {
  await signIn(startApp());
  const own = find(ResumeController);
  await own.getMyResumeNote();
  const { result, logic } = await edit(MY_ADVANTAGE);
  await logic.setText("踏实肯干，善于沟通。");
  // With the first answer lost, the page must stay open and the resume unchanged, as the
  // controller is updated after the server has agreed. The second run then goes through.
  loseAnswer("/resumeNotes/save");
  await logic.confirm.run();
  expect([logic.page.isOpen, own.resumeNoteModel?.personalStrength]).toEqual([true, null]);
  await logic.confirm.run();
  expect([await result, VelmoraToast.text]).toEqual([null, "保存成功"]);
  expect(own.resumeNoteModel?.personalStrength).toBe("踏实肯干，善于沟通。");
});

test("the advantage comes back after the phone has ended the app, until the server has it or one leaves", async () => {
  await signIn(startApp());
  const write = async (text: string) => (await edit(MY_ADVANTAGE)).logic.setText(text);
  // Ends the app and opens the editor again without content, so any text found in it must come
  // from what was kept.
  const found = async () => {
    endApp();
    openLogic(class Opener {});
    const { logic } = await edit(MY_ADVANTAGE);
    return logic;
  };
  await write("踏实肯干，善于沟通。");
  const logic = await found();
  expect(logic.text).toBe("踏实肯干，善于沟通。");
  // The text has exactly ten characters, just enough for the question on leaving. Agreeing to
  // leave must also drop what was kept.
  await choose(async () => void navigator.back(), true);
  await eventually(() => expect(logic.page.isOpen).toBe(false));
  expect((await found()).text).toBe("");

  endApp();
  await write("吃苦耐劳，能上夜班。");
  await (await found()).confirm.run();
  expect([VelmoraToast.text, (await found()).text]).toEqual(["保存成功", ""]);
});

test("suggestions belong to the text that stands there", async () => {
  await signIn(startApp());
  const { result, logic } = await edit(SCHOOL_NAME);
  const names = () => logic.hits?.map(({ item }) => item.name);
  // Holds back the answer for the first text, so that the later search finishes before it. Once
  // released, the older answer must not replace the newer hits.
  const release = holdAnswer("/dictionary/school");
  const older = logic.setText("北");
  await logic.setText("北京大");
  expect(names()).toEqual(["北京大学", "北京大"]);
  release();
  await older;
  expect(names()).toEqual(["北京大学", "北京大"]);

  // A failed search keeps the hits that are already there and tells the reason in a toast.
  answerOnce("/dictionary/school", () => Response.json({ code: 500, msg: "系统繁忙" }));
  await logic.setText("北京大学");
  expect([names(), VelmoraToast.text]).toEqual([["北京大学", "北京大"], "系统繁忙"]);
  logic.page.close(logic.hits![0]!.item);
  expect(await result).toMatchObject({ name: "北京大学" });
});

test("an emptied company name asks for nothing", async () => {
  await signIn(startApp());
  const { logic } = await edit(COMPANY_NAME);
  await logic.setText("公司");
  const found = logic.hits;
  expect(found?.length).toBeGreaterThan(0);
  // A company name may be typed freely, so emptying it starts no search. toBe checks for the very
  // same array, which a new search would have replaced.
  await logic.setText("");
  expect(logic.hits).toBe(found);
});

test("leaving asks once much has been typed", async () => {
  startApp();
  openLogic(class Opener {});
  const { logic } = await edit(WORK_CONTENT, "负责门店的日常经营与人员管理");
  await logic.setText("负责门店的日常经营与人员管理，以及开业筹备");
  const back = async () => void navigator.back();
  await choose(back, false);
  expect(logic.page.isOpen).toBe(true);
  await choose(back, true);
  await eventually(() => expect(logic.page.isOpen).toBe(false));

  // Two characters are too few for the question, so going back closes at once and the result is
  // null.
  const short = await edit(WORK_CONTENT);
  await short.logic.setText("负责");
  navigator.back();
  await settled();
  expect([short.logic.page.isOpen, await short.result]).toEqual([false, null]);
});
