import { beforeEach, expect, test } from "vitest";
import { transport } from "@/net/http_utils";
import { openLogic, settled, signIn, startApp } from "@/testing/app";
import { BusinessInfoLogic } from "./business_info_logic";

const ID = 1001;
const SHARES = `/post/chart/percentage?corporationId=${ID}&handleType=`;
const SALARIES = `/post/chart/salary/percentage?corporationId=${ID}&handleType=`;
const AT_OPEN = [`businessInfo?corporationId=${ID}`, `/post/chart/count/${ID}`, `/post/chart/salary/${ID}`];

let asked: string[];
let isOffline: boolean;

beforeEach(async () => {
  await signIn(startApp());
  const { fetch } = transport;
  isOffline = false;
  asked = [];
  transport.fetch = async (request) => {
    asked.push(request.url.replace(/.*\/company\/(census)?/, ""));
    if (isOffline) throw new TypeError("offline");
    return fetch(request);
  };
});

test.each([
  { select: "selectRecruit", index: 0, asks: [], shows: "recruitTrends" },
  { select: "selectRecruit", index: 1, asks: [`${SHARES}1`], shows: "recruitExps" },
  { select: "selectRecruit", index: 2, asks: [`${SHARES}2`], shows: "recruitEdus" },
  { select: "selectSalary", index: 0, asks: [], shows: "salaryList" },
  { select: "selectSalary", index: 1, asks: [`${SALARIES}2`], shows: "salaryEdus" },
  { select: "selectSalary", index: 2, asks: [`${SALARIES}1`], shows: "salaryWork" },
] as const)("$select($index) shows $shows", async ({ select, index, asks, shows }) => {
  const logic = openLogic(BusinessInfoLogic, { corporationId: ID });
  await settled();
  expect(asked.sort()).toEqual(AT_OPEN.toSorted());
  expect(logic.infoModel?.corporationId).toBe(ID);

  asked = [];
  logic[select](index);
  logic[select](index); // one call at a time
  await settled();
  expect(asked).toEqual(asks);
  expect([logic.recruitChart, logic.salaryChart]).toContain(logic[shows]);
  expect(logic[shows].records?.length).toBeGreaterThan(0);
});

test("another try asks for what is missing, and a later failure leaves what was there", async () => {
  isOffline = true;
  const logic = openLogic(BusinessInfoLogic, { corporationId: ID });
  await settled();
  logic.selectRecruit(2);
  await settled();
  expect([logic.infoModel, logic.recruitEdus.records]).toEqual([null, null]);

  isOffline = false;
  asked = [];
  logic.load();
  await settled();
  expect(asked).toHaveLength(3);
  const { records } = logic.recruitEdus;
  expect(records?.length).toBeGreaterThan(0);

  isOffline = true;
  logic.selectRecruit(2);
  await settled();
  expect(logic.recruitEdus.records).toBe(records);
});
