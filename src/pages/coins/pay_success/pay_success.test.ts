/*
 * Checks which pages remain after a purchase. Each row lists the pages opened on top of home
 * before the success page, and the names expected once that is left: a shop directly beneath is
 * closed as well, while one further down stays.
 */
import { beforeEach, expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { reach, signIn, startApp } from "@/testing/app";
import { PaySuccessLogic } from "./pay_success_logic";

const HOME = "/jobhunter/home";
const MALL = "/job_management/me/propMall";
const SHOP = "/job_management/prop/chat";
const TALENTS = "/job_management/me/favorite_talent";

beforeEach(async () => {
  await signIn(startApp(), "13803160001", RoleType.Recruitment);
  void navigator.reset(HOME);
});

test.each<[below: (typeof MALL | typeof SHOP | typeof TALENTS)[], left: string[]]>([
  [
    [MALL, SHOP],
    [HOME, MALL],
  ],
  [
    [TALENTS, SHOP],
    [HOME, TALENTS],
  ],
  [
    [MALL, TALENTS, SHOP],
    [HOME, MALL, TALENTS],
  ],
  [[TALENTS], [HOME, TALENTS]],
  [[], [HOME]],
])("who has paid over %j goes back to %j", async (below, left) => {
  for (const name of below) void navigator.open(name);
  void navigator.open("/jobhunter/prop/prop_use_success");
  const logic = await reach(PaySuccessLogic);
  // Going back is refused by the logic's onBack, so the page must still be open before leave is
  // called.
  navigator.back();
  expect(logic.page.isOpen).toBe(true);
  logic.leave();
  expect(navigator.layers.map(({ name }) => name)).toEqual(left);
});
