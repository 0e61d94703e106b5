/*
 * Runs the skill picker's logic without its view, in an app that is started and signed in afresh
 * for each test, and checks what the page closes with.
 */
import { beforeEach, expect, test } from "vitest";
import { openLogic, signIn, startApp } from "@/testing/app";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { SkillListLogic } from "./skill_list_logic";

const JAVA = 10101;

beforeEach(async () => {
  await signIn(startApp());
});

/**
 * Waits for the groups, since the tests read choice.shown at once. save closes the page, so it
 * serves once for each open.
 */
async function open(lastSelectSkill: string | null) {
  const logic = openLogic(SkillListLogic, { vocation: JAVA, lastSelectSkill });
  await logic.choice.groups.load();
  const save = async () => {
    logic.submit();
    return (await logic.page.result)?.map(({ name }) => name) ?? null;
  };
  return { choice: logic.choice, save };
}

// Redis and Linux are offered for this category and the other two are not, so those two form the
// last group. Saving still keeps the order of the string.
test("an experience's skills come back as they were, also those that its category does not have", async () => {
  const { choice, save } = await open("Redis,手冲咖啡,Java虚拟机,Linux");
  expect(choice.shown.at(-1)!.subList!.map(({ name }) => name)).toEqual(["手冲咖啡", "Java虚拟机"]);
  expect(await save()).toEqual(["Redis", "手冲咖啡", "Java虚拟机", "Linux"]);
});

test("skills of the category come first, each once, and six can be chosen", async () => {
  const { choice, save } = await open(null);
  const names = choice.shown.map(({ subList }) => subList!.map(({ name }) => name));
  expect(names[0]).toContain("Spring Boot");
  expect(names.flat()).toHaveLength(new Set(names.flat()).size);
  // The group holds more than six skills; the seventh toggle brings the toast, and the first six
  // stay chosen.
  for (const skill of choice.shown[0]!.subList!) choice.toggle(skill);
  expect(VelmoraToast.text).toBe("最多6个技能");
  expect(await save()).toEqual(names[0]!.slice(0, 6));
});
