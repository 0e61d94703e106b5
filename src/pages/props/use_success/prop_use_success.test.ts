/*
 * Checks which layers remain, and which home tab is shown, after each way off the success page
 * with different pages beneath it.
 */
import { beforeEach, expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { HomeLogic } from "@/pages/home/home_logic";
import { reach, settled, signIn, startApp } from "@/testing/app";
import { PropUseSuccessLogic } from "./prop_use_success_logic";

const HOME = "/jobhunter/home";
const MALL = "/job_management/me/propMall";
const LIST = "/job_management/prop/list";

// Home's logic has to be there before a test starts, since findTalents reaches it through an event
// and its tab is read at the end.
beforeEach(async () => {
  await signIn(startApp(), "13803160001", RoleType.Recruitment);
  void navigator.reset(HOME);
  await reach(HomeLogic);
});

// With the mall below, showDetails returns to it. With only the list below, the success page is
// still open after backTo and is replaced by the mall, so the list stays underneath.
test.each<[tap: "findTalents" | "showDetails" | "leave", below: (typeof MALL | typeof LIST)[], left: string[]]>([
  ["findTalents", [MALL, LIST], [HOME]],
  ["showDetails", [MALL, LIST], [HOME, MALL]],
  ["showDetails", [LIST], [HOME, LIST, MALL]],
  ["leave", [MALL, LIST], [HOME, MALL]],
  ["leave", [LIST], [HOME, LIST]],
])("%s over %j leaves %j", async (tap, below, left) => {
  for (const name of below) void navigator.open(name);
  void navigator.open("/job_management/prop_use_success");
  const logic = await reach(PropUseSuccessLogic);
  // onBack refuses this, so the page has to be open still.
  navigator.back();
  expect(logic.page.isOpen).toBe(true);
  logic[tap]();
  await settled();
  expect(navigator.layers.map(({ name }) => name)).toEqual(left);
  expect(navigator.peek(HomeLogic)!.navIndex).toBe(tap === "findTalents" ? 1 : 0);
});
