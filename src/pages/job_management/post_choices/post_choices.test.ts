/*
 * Tests the choosing pages of a post through their logics, without drawing them. A test opens a
 * logic with the arguments a caller would pass, calls the methods that taps and typing would call,
 * and then reads its state, the last toast, or page.result, which gives what the page closed with.
 * Answers can be held back or replaced once, which produces the late and failed ones.
 */
import { beforeEach, expect, test } from "vitest";
import { DictionaryEnum } from "@/common/dictionary_controller";
import { RoleType } from "@/common/role_type";
import { CommonDataService } from "@/controller/common_data_service";
import { navigator } from "@/core/navigator";
import { KeywordDatum } from "@/model/keyword_model";
import type { PartTimeHours } from "@/model/post_details";
import { JobDatum } from "@/model/post_dicts_model";
import { answerOnce, choose, holdAnswer, openLogic, settled, signIn, startApp } from "@/testing/app";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { TimeModel } from "@/widgets/wheels/part_time_sheet_view";
import { JobDescriptionLogic } from "./job_description/job_description_logic";
import { JobKeywordLogic } from "./job_keyword/job_keyword_logic";
import { PartTimeLogic } from "./part_time/part_time_logic";
import { ProfessionDemandLogic } from "./profession_demand/profession_demand_logic";
import { TitleOfPositionLogic } from "./title_of_position/title_of_position_logic";

beforeEach(async () => {
  await signIn(startApp(), "13803160001", RoleType.Recruitment);
});

test("post types follow the text that was typed last, whichever answer comes last", async () => {
  const logic = openLogic(TitleOfPositionLogic);
  const names = () => logic.postDicts?.map(({ name }) => name) ?? null;
  const release = holdAnswer("/getPostDicts/");
  // Not awaited: this answer is held until release, so it arrives after the one for java and must
  // not replace it.
  const older = logic.setJobTitle("会计");
  await logic.setJobTitle(" java ");
  release();
  await older;
  expect([names(), logic.hits[0]!.matched]).toEqual([["Java"], "Java"]);

  // The first and last texts are settled without a request; the second goes out as a search text,
  // and its slash and question mark must not change which address is asked.
  for (const [text, found] of [
    ["..", []],
    ["../list?category=47", []],
    ["C#", ["C#"]],
    ["", null],
  ] as const) {
    await logic.setJobTitle(text);
    expect([text, names()]).toEqual([text, found]);
  }
  expect(VelmoraToast.text).toBe("");

  // A list is found first, so that the failure after it has something to clear.
  await logic.setJobTitle("java");
  answerOnce("/getPostDicts/", () => new Response("Bad Gateway", { status: 502 }));
  await logic.setJobTitle("会计");
  expect([names(), logic.failure]).toEqual([null, "网络连接失败，请检查网络"]);
});

test("a description has ten characters that count", async () => {
  const heard: string[] = [];
  const onWritten = (duty: string) => heard.push(duty);
  // Nine characters and a space: the space does not count, so saving is refused and the page stays
  // open.
  const logic = openLogic(JobDescriptionLogic, { duty: "一二三四五六七八九 ", onWritten });
  await settled();
  logic.save();
  expect([logic.page.isOpen, VelmoraToast.text]).toEqual([true, "岗位描述至少输入10个字"]);
  for (const length of [9, 10]) logic.setDescription("一二三四五六七八九十".slice(0, length));
  expect(heard).toEqual(["一二三四五六七八九十"]);
  navigator.back();
  expect([logic.page.isOpen, navigator.top?.kind]).toEqual([true, "dialog"]);
  logic.save();
  expect(await logic.page.result).toBe("一二三四五六七八九十");
});

/**
 * Opens the page with keywords built anew from their texts, as they return from a post. The tap
 * helper looks a keyword up among those on offer, so the text must be offered by then.
 */
async function openKeywords(...chosen: string[]) {
  const keywordDatumList = chosen.map((k) => new KeywordDatum({ k }));
  const logic = openLogic(JobKeywordLogic, { jobDatum: new JobDatum({ id: 10101, name: "Java" }), keywordDatumList });
  await settled();
  const texts = (list: readonly KeywordDatum[] | null) => list?.map(({ k }) => k);
  const tap = (k: string) => logic.toggle(logic.offered.find((keyword) => keyword.k === k)!);
  return { logic, texts, tap };
}

test("chosen keywords are offered as chosen, also own ones and those that come back as mere texts", async () => {
  const { logic, texts, tap } = await openKeywords("能出差", "Redis");
  await logic.keywordModel.load();
  const tags = ["Spring Boot", "MySQL", "微服务", "Linux", "消息队列", "Docker"];
  expect(texts(logic.offered)).toEqual(["能出差", "Redis", ...tags]);
  expect(texts(logic.offered.filter(logic.isChosen))).toEqual(["能出差", "Redis"]);

  // Two are chosen already, so three tags fill the five places and Linux is refused; taking 能出差
  // off then makes room for it.
  for (const tag of tags.slice(0, 4)) tap(tag);
  expect([logic.keywordDatumList.length, VelmoraToast.text]).toEqual([5, "最多可选5条"]);
  tap("能出差");
  tap("Linux");
  logic.submit();
  expect(texts(await logic.page.result)).toEqual(["Redis", "Spring Boot", "MySQL", "微服务", "Linux"]);
});

test("without the tags own keywords can still be chosen", async () => {
  const { logic, texts, tap } = await openKeywords("能出差");
  answerOnce("/post/tags/list", () => Response.json({ code: 500, msg: "系统繁忙" }));
  await logic.keywordModel.load();
  tap("能出差");
  logic.submit();
  expect([logic.page.isOpen, VelmoraToast.text]).toEqual([true, "请选择关键词"]);
  // Confirming without typing leaves the keyword empty, which is refused with a message and adds
  // nothing.
  await choose(logic.showCustomDialog, true);
  expect(VelmoraToast.text).toBe("招聘偏好不能为空");
  expect(texts(logic.offered)).toEqual(["能出差"]);
});

test("industries start from the current choice, which may be emptied", async () => {
  const logic = openLogic(ProfessionDemandLogic, { lastSelectBusiness: "101,203" });
  await logic.choice.groups.load();
  expect(logic.choice.chosen.map(({ name }) => name)).toEqual(["互联网", "通信设备"]);
  logic.choice.clear();
  logic.submit();
  expect(await logic.page.result).toEqual([]);
});

async function openHours(hours?: PartTimeHours) {
  // weekList reads the dictionary without waiting, so it has to be loaded before days can be
  // tapped by name.
  await CommonDataService.logic.getDictModelList(DictionaryEnum.workDays);
  const logic = openLogic(PartTimeLogic, hours);
  await settled();
  const tap = (...days: string[]) => {
    for (const name of days) logic.clickWeek(logic.weekList.find((day) => day.name === name)!);
  };
  return { logic, tap };
}

const night = { startTime: "22:00", endTime: "06:00" };
// Each row gives the arguments and what saving at once hands back. Mode 1 goes in as a number and
// comes out as text, empty workDays become 0, and periods outlive mode 2, in which they are not
// shown. The night from 22:00 to 06:00 gains isMorrow.
test.each<[string, PartTimeHours | undefined, object]>([
  ["nothing", undefined, { workDays: "0", workTimeMode: "2", workTimes: [], weekNames: "不限" }],
  [
    "a post's hours",
    { workDays: "1,3", workTimeMode: 1, workTimes: [night] },
    { workDays: "1,3", workTimeMode: "1", workTimes: [{ ...night, isMorrow: true }], weekNames: "周一,周三" },
  ],
  [
    "what the page has handed back",
    { workDays: "", workTimeMode: "2", workTimes: [night] },
    { workDays: "0", workTimeMode: "2", workTimes: [{ ...night, isMorrow: true }], weekNames: "不限" },
  ],
])("the hours page starts from %s", async (_, hours, saved) => {
  const { logic } = await openHours(hours);
  logic.save();
  expect(await logic.page.result).toEqual(saved);
});

test("any day gives way to real ones and takes the place of all seven", async () => {
  const { logic, tap } = await openHours();
  // Wednesday is tapped first, yet the codes follow the order of the week.
  tap("周三", "周一");
  expect(logic.weekCodes).toEqual(["1", "3"]);
  tap("周二", "周四", "周五", "周六");
  expect(logic.weekCodes).toHaveLength(6);
  // The seventh day completes the choice, so the codes collapse into 0.
  tap("周日");
  expect(logic.weekCodes).toEqual(["0"]);
  tap("不限");
  expect(logic.weekCodes).toEqual(["0"]);
  tap("周五", "不限");
  expect(logic.weekCodes).toEqual(["0"]);
});

test("periods are added and removed one by one", async () => {
  const { logic } = await openHours();
  const day = () => new TimeModel("09:00", "18:00");
  await choose(logic.clickAddTime, day());
  await choose(logic.clickAddTime, day());
  await choose(logic.clickAddTime, null);
  // The two periods are equal but separate objects, so just one of them goes; the null before
  // added nothing.
  logic.removeTime(logic.timeList[0]!);
  expect(logic.timeList).toEqual([day()]);
  // Without custom time an empty list could be saved, so this is switched on before the refusal is
  // tested.
  logic.clickTime(true);
  logic.removeTime(logic.timeList[0]!);
  logic.save();
  expect([logic.page.isOpen, VelmoraToast.text]).toEqual([true, "请添加时间段"]);
});
