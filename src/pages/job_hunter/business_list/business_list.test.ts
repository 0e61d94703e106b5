/*
 * Checks what the industry page hands back to its opener: the chosen industries on 确定, null on
 * going back, and null too when the industries never came. Each test starts a new app with a
 * signed-in user.
 */
import { beforeEach, expect, test } from "vitest";
import { BusinessListType } from "@/routes/page_modes";
import { answerOnce, openLogic, signIn, startApp } from "@/testing/app";
import { BusinessListLogic } from "./business_list_logic";

beforeEach(async () => {
  await signIn(startApp());
});

/**
 * Waits for the groups, since the tests use them at once. A refused load doesn't throw here; the
 * last test relies on that.
 */
async function open(args?: object) {
  const logic = openLogic(BusinessListLogic, args);
  await logic.choice.groups.load();
  return logic;
}

type Act = (logic: BusinessListLogic) => void;

test.each<{ title: string; act: Act; result: string[] }>([
  { title: "what was chosen before", act: () => {}, result: ["电子商务"] },
  { title: "an empty choice after 清除", act: ({ choice }) => choice.clear(), result: [] },
  {
    title: "an empty choice when all were taken out",
    // Toggling what is chosen takes it out.
    act: ({ choice }) => choice.chosen.map(choice.toggle),
    result: [],
  },
])("确定 hands back $title; going back hands back nothing", async ({ act, result }) => {
  const fresh = await open();
  // This first opening supplies a real code to pass in: the second entry of the first group, 电子商务.
  const lastSelectBusiness = fresh.choice.groups.value![0]!.subList![1]!.code;
  const args = { lastSelectBusiness, type: BusinessListType.Normal };
  const confirmed = await open(args);
  // Without a type the title is 期望行业.
  expect([fresh.title, confirmed.title]).toEqual(["期望行业", "行业"]);
  act(confirmed);
  confirmed.submit();
  expect(await confirmed.page.result).toMatchObject(result.map((name) => ({ name })));
  const left = await open(args);
  act(left);
  left.page.close();
  expect(await left.page.result).toBeNull();
});

test("without the industries 确定 leaves the opener's choice alone", async () => {
  answerOnce("/system/dictionary/industry", () => Response.json({ code: 500, msg: "系统繁忙" }));
  const logic = await open({ lastSelectBusiness: "1" });
  logic.submit();
  expect([logic.choice.groups.message, await logic.page.result]).toEqual(["系统繁忙", null]);
});
