/*
 * Checks that the companies shown belong to the chosen area when answers come late or fail.
 */
import { beforeEach, expect, test } from "vitest";
import { holdAnswer, loseAnswer, signIn, startApp } from "@/testing/app";
import { HotAreas } from "./hot_areas";

const CATERING = 301;
let areas: HotAreas;

// The areas load first, because the request for companies reads the id of the chosen area and
// would send 0 without it.
beforeEach(async () => {
  await signIn(startApp());
  areas = new HotAreas(CATERING);
  await areas.areas.load();
  await areas.companies.load();
});

const names = () => areas.companies.value?.map(({ name }) => name).join();

// The answer for area 0 is held until that for area 2 is in; the late one fills only its own
// loader, which is no longer shown.
test("the companies are those of the chosen area, whichever answer comes last", async () => {
  const ofThird = names();
  areas.select(0);
  const letGo = holdAnswer("/atlas/street/companys");
  const late = areas.companies.load();
  areas.select(2);
  expect(areas.before?.length).toBeGreaterThan(0); // they stay meanwhile
  await areas.companies.load();
  letGo();
  await late;
  expect(names()).toBe(ofThird);
});

test("where the companies can't be loaded, those of another area do not stand for them", async () => {
  areas.select(0);
  loseAnswer("/atlas/street/companys");
  await areas.companies.load();
  expect([areas.companies.state, areas.companies.value]).toEqual(["failed", null]);
  areas.select(1);
  expect(areas.before).toBeNull();
});
