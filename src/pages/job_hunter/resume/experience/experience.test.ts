/*
 * Tests the experience editor for work, projects and education through the running app. A test
 * opens an editor with AppNavigator, reaches its logic, answers pickers with choose, and then
 * checks the entry, the toast or the resume held by the ResumeController. The app is started and
 * signed in before each test, and open pages are closed after it, so that the tests don't lean on
 * each other. Several tests cut the app or an answer off halfway to see what is kept.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { ResumeController } from "@/controller/resume_controller";
import { find, navigator } from "@/core/navigator";
import { DefaultModel } from "@/model/default_model";
import {
  EducationExperienceModel,
  EmployerModel,
  ProjectExperienceModel,
  type ResumeNoteModel,
  WorkExperienceModel,
} from "@/model/resume_note_model";
import { ResumeApi } from "@/net/apis/resume_api";
import { AppNavigator } from "@/routes/app_navigator";
import { EditEducateExperienceType, EditProjectExceptionType, EditWorkExceptionType } from "@/routes/page_modes";
import { choose, endApp, loseAnswer, missAnswer, openLogic, reach, settled, signIn, startApp } from "@/testing/app";
import { until } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { JobListLogic } from "../../job_list/job_list_logic";
import { JobSearchLogic } from "../../job_list/job_search/job_search_logic";
import { TextEditorLogic } from "../text/text_editor_logic";
import type { Entry, FieldRow, PeriodRow, SwitchRow } from "./experience_kind";
import { ExperienceLogic } from "./experience_logic";
import { chooseEmployer } from "./hidden_from";

/**
 * Complete as it stands: with these fields the editor finds no mistake. The period ends well
 * before the faked today, which leaves room to try both limits.
 */
const WORK = new WorkExperienceModel({
  corporationId: 7,
  corporationName: "云岚科技",
  postId: 10101,
  postName: "Java",
  businessId: 101,
  businessName: "互联网",
  thenStartTime: "2020-03",
  thenEndTime: "2022-05",
  wokeDetails: "负责后端服务的设计与开发",
  department: "研发部",
});

let own: ResumeController;
/**
 * A function, so that each check reads the list as it is then, not as it was when the test began.
 */
const works = () => own.resumeNoteModel?.workExperienceList;

beforeEach(async () => {
  // Only Date is faked, so real timers go on running for whatever waits on them. Months count from
  // 0: today is 20 March 2026, and 2026-03 is the last month a period may use.
  vi.useFakeTimers({ now: new Date(2026, 2, 20), toFake: ["Date"] });
  await signIn(startApp());
  own = find(ResumeController);
  openLogic(class Opener {});
});
afterEach(() => {
  vi.useRealTimers();
  // Closes from the top down until no page is left, or the next test would start above this one's
  // pages.
  while (navigator.page) navigator.page.close();
});

/** Of the page that has just been opened. */
const editor = (_opened: unknown) => reach(ExperienceLogic);
/**
 * Finds a row by the title the user sees. The cast is unchecked: a wrong title gives undefined,
 * and the caller answers for the row type.
 */
const row = <R>(logic: ExperienceLogic, title: string) => logic.kind.rows.find((row) => row.title === title) as R;
const pick = (logic: ExperienceLogic, title: string, choice: unknown) =>
  choose(() => logic.edit(row<FieldRow<Entry>>(logic, title)), choice);

/** Saves, and hands back what then is said. */
async function save(logic: ExperienceLogic) {
  // Emptied first, or the toast of an earlier step would end the wait at once. Refusals and
  // successes both speak, so the text marks the end of either.
  VelmoraToast.text = "";
  logic.saveData();
  await until(() => VelmoraToast.text !== "");
  return VelmoraToast.text;
}

test("each kind names the first thing that is missing, in its own order", async () => {
  const { ADD } = EditWorkExceptionType;
  // Collects the mistake of the untouched entry and then after each key, so seven keys give eight
  // results, the last one null.
  const steps = async (opened: unknown, full: Entry, keys: string[]) => {
    const logic = await editor(opened);
    const said = [logic.mistake];
    for (const key of keys) {
      logic.change({ [key]: full[key as keyof Entry] });
      said.push(logic.mistake);
    }
    logic.page.close();
    return said;
  };
  const work = ["corporationName", "postId", "businessId", "thenStartTime", "thenEndTime", "wokeDetails", "department"];
  expect(await steps(AppNavigator.toEditWorkExpPage(null, ADD), WORK, work)).toEqual([
    "请填写公司名称",
    "请选择职位",
    "请选择公司行业",
    "请选择开始时间",
    "请选择结束时间",
    "请填写工作内容",
    "请填写所属部门",
    null,
  ]);
  // Starts and ends in the same month, which counts as a complete period.
  const project = new ProjectExperienceModel({
    name: "改版",
    role: "负责人",
    startTime: "2021-01",
    endTime: "2021-01",
    details: "带领五人完成首页的改版",
  });
  const projects = AppNavigator.toEditProjectExpPage(null, EditProjectExceptionType.ADD);
  expect(await steps(projects, project, ["name", "role", "startTime", "endTime", "details"])).toEqual([
    "请填写项目名称",
    "请填写担任的角色",
    "请选择开始时间",
    "请选择结束时间",
    "请填写项目描述",
    null,
  ]);
  const education = new EducationExperienceModel({
    schoolName: "北京大学",
    background: 5,
    schoolStartTime: "2015-09",
    schoolEndTime: "2019-06",
    specialty: "法学",
  });
  const educations = AppNavigator.toEditEducateExpPage(null, EditEducateExperienceType.ADD);
  // fullTimeType isn't among them: the background alone fills the degree row.
  const keys = ["schoolName", "background", "schoolStartTime", "schoolEndTime", "specialty"];
  expect(await steps(educations, education, keys)).toEqual([
    "请填写学校名称",
    "请选择学历",
    "请选择开始时间",
    "请选择结束时间",
    "请填写专业",
    null,
  ]);
});

test("a new entry is added once though its answer gets lost, and the resume has it at once", async () => {
  const logic = await editor(AppNavigator.toEditWorkExpPage(null, EditWorkExceptionType.ADD));
  logic.change({ ...WORK });
  loseAnswer("/workExperience/save");
  await save(logic);
  expect(logic.page.isOpen).toBe(true);
  // Changed between the two attempts, so that the result shows which one the resume keeps.
  logic.change({ department: "技术部" });
  expect([await save(logic), logic.page.isOpen]).toEqual(["保存成功", false]);
  // toMatchObject compares the length of arrays too, so a second entry from the repeated save
  // would fail here. The two zeros are filled in though WORK doesn't set them.
  expect(works()).toMatchObject([
    { corporationName: "云岚科技", department: "技术部", internship: 0, shieldCorporation: 0 },
  ]);
});

test("what is left without saving changes nothing, also after a refusal; what is deleted is gone", async () => {
  await ResumeApi.saveWorkExperience(WORK);
  await own.getMyResumeNote();
  const [stored] = works()!;
  const logic = await editor(AppNavigator.toEditWorkExpPage(stored!));
  await pick(logic, "所属部门", "市场部");
  // An id that no stored entry has, which makes the save fail.
  logic.change({ id: 1 });
  expect(await save(logic)).toBe("该条经历不存在");
  // Leaving with unsaved changes asks first, and true agrees to it. The resume must then still
  // hold the stored entry, without the picked department.
  await choose(async () => void navigator.back(), true);
  expect([logic.page.isOpen, works()]).toEqual([false, [stored]]);

  const again = await editor(AppNavigator.toEditWorkExpPage(stored!));
  missAnswer("/workExperience/removeById");
  // Not awaited: the page closes itself once the deletion is through.
  again.delete();
  await until(() => !again.page.isOpen);
  expect([VelmoraToast.text, works()]).toEqual(["删除成功", []]);
});

test("what the phone has cut short goes on with the same job alone, as long as that is the same", async () => {
  await ResumeApi.saveWorkExperience(WORK);
  await ResumeApi.saveWorkExperience(WORK.with({ corporationName: "蓝海物流" }));
  await own.getMyResumeNote();
  const [one, other] = works()!;
  // Null opens the editor for a new entry, which has to be told by ADD.
  const open = (entry: WorkExperienceModel | null) =>
    editor(AppNavigator.toEditWorkExpPage(entry, entry ? undefined : EditWorkExceptionType.ADD));
  // Reads what the editor starts with, then ends the app, so that each call looks at a fresh
  // opening.
  const details = async (entry: WorkExperienceModel | null) => {
    const logic = await open(entry);
    const { department, wokeDetails } = logic.entry as unknown as WorkExperienceModel;
    endApp();
    return [department, wokeDetails];
  };
  for (const entry of [one!, null]) {
    const logic = await open(entry);
    logic.change({ department: "市场部" });
    // Not awaited, because the edit lasts as long as the text editor is open, and endApp cuts it
    // off there. The half text can only reach the entry through onWritten.
    void logic.edit(row<FieldRow<Entry>>(logic, "工作内容"));
    await (await reach(TextEditorLogic)).setText("从旧简历里抄来的一半");
    endApp();
  }
  const stored = [WORK.department, WORK.wokeDetails];
  expect(await details(other!)).toEqual(stored);
  // The same job, but its department is no longer the one the draft was begun on, so the stored
  // values win. The draft has to outlast this opening, as the next line still expects it.
  expect(await details(one!.with({ department: "技术部" }))).toEqual(["技术部", WORK.wokeDetails]);
  for (const entry of [one!, null]) expect(await details(entry)).toEqual(["市场部", "从旧简历里抄来的一半"]);

  openLogic(class Opener {});
  const logic = await open(one!);
  // Leaving on purpose drops the draft: the job opens with its stored values again.
  await choose(async () => void navigator.back(), true);
  expect([logic.page.isOpen, await details(one!)]).toEqual([false, stored]);
});

test("who leaves a long text takes it back, as does who has begun another that is too short", async () => {
  const logic = await editor(AppNavigator.toEditWorkExpPage(WORK));
  const edited = logic.edit(row<FieldRow<Entry>>(logic, "工作内容"));
  const editor_ = await reach(TextEditorLogic);
  // The first text goes into the entry while it is written. The second is too short, so onWritten
  // gets null and the entry returns to what it was.
  for (const text of ["从旧简历里抄来的一半", "贴膜"]) await editor_.setText(text);
  expect(logic.entry).toEqual(WORK);
  await editor_.setText("从旧简历里抄来的一半");
  // Closed without a result, the edit gives null and the half text is taken back. onBack then
  // gives true, as nothing differs from the opened entry.
  navigator.page?.close();
  await edited;
  expect([logic.entry, logic.onBack()]).toEqual([WORK, true]);
});

test("what was saved stands on the resume though that can't be loaded anew", async () => {
  await ResumeApi.saveWorkExperience(WORK);
  await own.getMyResumeNote();
  const logic = await editor(AppNavigator.toEditWorkExpPage(works()![0]!));
  logic.change({ department: "市场部" });
  // Loses the reload after the save, not the save itself, so the new department can't come from a
  // fresh resume.
  loseAnswer("/getResumeNotes");
  expect(await save(logic)).toBe("保存成功");
  expect(works()).toMatchObject([{ department: "市场部" }]);
});

test("a company's id goes with its name", async () => {
  const logic = await editor(AppNavigator.toEditWorkExpPage(WORK));
  const company = () => {
    const { corporationName, corporationId } = logic.entry as unknown as WorkExperienceModel;
    return [corporationName, corporationId];
  };
  // Each step starts from the result of the one before. The same name or no choice keeps id 7; a
  // typed "云岚" has no company behind it and clears the id; a suggestion brings its code, 12, or 0
  // when it has none.
  for (const [choice, name, id] of [
    ["云岚科技", "云岚科技", 7],
    [null, "云岚科技", 7],
    ["云岚", "云岚", null],
    [new DefaultModel({ code: 12, name: "三河物流" }), "三河物流", 12],
    [new DefaultModel({ name: "无号公司" }), "无号公司", 0],
  ] as const) {
    await pick(logic, "公司名称", choice);
    expect(company()).toEqual([name, id]);
  }
});

test("a post category found by name comes back to the editor, with all that was entered", async () => {
  const logic = await editor(AppNavigator.toEditWorkExpPage(null, EditWorkExceptionType.ADD));
  await pick(logic, "所属部门", "研发部");
  // Skills hang on the post: without one the edit only says so and ends, with no picker to answer.
  await logic.edit(row(logic, "拥有技能"));
  expect(VelmoraToast.text).toBe("请先选择职位");

  // Kept and awaited later, since it settles only when a post has been chosen on the pages above.
  const done = logic.edit(row(logic, "职位名称"));
  const picker = await reach(JobListLogic);
  await until(() => picker.jobList.rows.length > 0);
  picker.onTapSearch();
  const search = await reach(JobSearchLogic);
  search.search("Java");
  search.selectJob(search.resultList[0]!);
  await done;
  // One choice in the search has closed both the search and the picker below it.
  expect(navigator.page).toBe(logic.page);
  expect(logic.entry).toMatchObject({ postId: 10101, postName: "Java", department: "研发部" });
});

test("a period ends no earlier than it starts, and today at the latest", async () => {
  const logic = await editor(AppNavigator.toEditWorkExpPage(WORK));
  const period = row<PeriodRow<Entry>>(logic, "在职时间");
  // Gives start, end and what was said. The toast is emptied first, so "" means that the choice
  // was taken without a word.
  const tap = async (onTap: typeof logic.onTapStartTime, choice: string | null) => {
    VelmoraToast.text = "";
    await choose(() => onTap(period), choice);
    return [...period.period(logic.entry), VelmoraToast.text];
  };
  const { onTapStartTime, onTapEndTime } = logic;
  expect(await tap(onTapEndTime, "2020年02月")).toEqual(["2020-03", "2022-05", "结束时间不能小于开始时间"]);
  expect(await tap(onTapEndTime, "2026年04月")).toEqual(["2020-03", "2022-05", "结束时间不能大于当前时间"]);
  expect(await tap(onTapEndTime, "2020年03月")).toEqual(["2020-03", "2020-03", ""]);
  expect(await tap(onTapStartTime, "2026年04月")).toEqual(["2020-03", "2020-03", "开始时间不能大于当前时间"]);
  // A start behind the end is accepted here, 2026-03 against 2020-03, so that the user can move
  // the start first. Saving refuses until the end follows.
  expect(await tap(onTapStartTime, "2026年03月")).toEqual(["2026-03", "2020-03", ""]);
  expect(await save(logic)).toBe("结束时间不能小于开始时间");
  expect(await tap(onTapEndTime, "至今")).toEqual(["2026-03", "至今", ""]);
  // The row reads "至今", but the entry keeps an empty end with endThisDay 1. Whoever reads
  // thenEndTime alone would take the end for missing.
  expect(logic.entry).toMatchObject({ thenEndTime: "", endThisDay: 1 });
  expect(logic.mistake).toBe(null);
  logic.change({ thenStartTime: null });
  // Called without choose, because no picker opens while the start is missing.
  await onTapEndTime(period);
  expect(VelmoraToast.text).toBe("请选择开始时间");
});

test("the switch that hides from a company is off until it is turned", async () => {
  const logic = await editor(AppNavigator.toEditWorkExpPage(WORK));
  const hides = row<SwitchRow<Entry>>(logic, "对这家公司隐藏我的信息");
  expect(hides.isOn(logic.entry)).toBe(false);
  // turn only returns the changes; the entry has them after change.
  logic.change(hides.turn(true));
  expect([hides.isOn(logic.entry), logic.entry]).toMatchObject([true, { shieldCorporation: 1 }]);
});

test("whoever was taken for another company's chooses that one, or none of those that are there", async () => {
  // Company 1 is the hidden one, thus the guess, and company 2 is the alternative.
  const [guessed, another] = [1, 2].map((id) => new EmployerModel({ corporationId: id, isHidden: id === 1 }));
  const choice = async (entry: WorkExperienceModel, chosen: EmployerModel | null) => {
    // Starts as an object, so that a null result differs from no result at all.
    let changes: object | null = {};
    await choose(async () => {
      changes = await chooseEmployer(entry, [guessed!, another!]);
    }, chosen);
    return changes;
  };
  expect(await choice(WORK, null)).toBe(null);
  expect(await choice(WORK, another!)).toEqual({ shieldCorporationId: 2, otherCorporationIds: "1" });
  // An employer without an id stands for none of them: nothing is shielded by id, and the guess is
  // still ruled out.
  expect(await choice(WORK, new EmployerModel())).toEqual({ shieldCorporationId: null, otherCorporationIds: "1" });
  // Choosing a company that was ruled out before takes it off that list: "1,3" becomes "3".
  const corrected = WORK.with({ otherCorporationIds: "1,3" });
  expect(await choice(corrected, guessed!)).toEqual({ shieldCorporationId: 1, otherCorporationIds: "3" });

  // With both hidden, choosing company 1 leads to a second question. No answer changes nothing,
  // "only" keeps 1 and rules out 2, and "other" rules out 1 without choosing another.
  for (const [meant, expected] of [
    [null, null],
    ["only", { shieldCorporationId: 1, otherCorporationIds: "2" }],
    ["other", { shieldCorporationId: null, otherCorporationIds: "1" }],
  ]) {
    const both = [guessed!, another!.with({ isHidden: true })];
    let changes: object | null = {};
    const chosen = choose(async () => {
      changes = await chooseEmployer(WORK, both);
    }, guessed!);
    const first = navigator.top;
    // Waits for a sheet other than the one on top before, or the answer would go to the wrong one.
    await until(() => navigator.top !== first && navigator.top?.kind === "sheet");
    navigator.top!.close(meant);
    await chosen;
    expect(changes).toEqual(expected);
  }
});

test("a school is kept with its code as a text, a degree with how it was studied for", async () => {
  const logic = await editor(AppNavigator.toEditEducateExpPage(null, EditEducateExperienceType.ADD));
  await pick(logic, "学校名称", new DefaultModel({ code: 1024, name: "北京大学" }));
  // The specialty row has no take, so only the name is kept and code 3 is dropped.
  await pick(logic, "专业", new DefaultModel({ code: 3, name: "法学" }));
  // The picker answers with a pair, the degree first and the way of study second, and chooseDegree
  // stores the code of each.
  await pick(logic, "学历", [new DefaultModel({ code: 5 }), new DefaultModel({ code: 1 })]);
  const chosen = { schoolName: "北京大学", schoolId: "1024", specialty: "法学", background: 5, fullTimeType: 1 };
  expect(logic.entry).toMatchObject(chosen);
  logic.change({ schoolStartTime: "2015-09", schoolEndTime: "2019-06" });
  expect(await save(logic)).toBe("保存成功");
  // Lets what still runs after the toast finish before the list is compared.
  await settled();
  expect((own.resumeNoteModel as ResumeNoteModel).educationExperienceList).toMatchObject([chosen]);
});
