/*
 * Checks which requests the charts of the business page send, and what a retry asks for again.
 * Each test opens a fresh logic, and a wrapper around the transport notes the addresses.
 */
import { beforeEach, expect, test } from "vitest";
import { transport } from "@/platform/network/transport";
import { loseAnswer, openLogic, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { BusinessInfoLogic } from "./business_info_logic";

const ID = 1001;
const SHARES = `/post/chart/percentage?corporationId=${ID}&handleType=`;
const SALARIES = `/post/chart/salary/percentage?corporationId=${ID}&handleType=`;

let asked: string[];

// Signing in comes before the wrapper, so its requests are not counted. The original fetch is
// taken out first, or the wrapper would call itself. The replacement cuts each address down to
// what follows "/company/" or "/company/census".
beforeEach(async () => {
  await signIn(startApp());
  const { fetch } = transport;
  asked = [];
  transport.fetch = async (request) => {
    asked.push(request.url.replace(/.*\/company\/(census)?/, ""));
    return fetch(request);
  };
});

// The salary charts use the handleType values the other way round: index 1 asks for 2, and index 2
// for 1.
test.each([
  ["selectRecruit", "recruitChart", 0, `/post/chart/count/${ID}`],
  ["selectRecruit", "recruitChart", 1, `${SHARES}1`],
  ["selectRecruit", "recruitChart", 2, `${SHARES}2`],
  ["selectSalary", "salaryChart", 0, `/post/chart/salary/${ID}`],
  ["selectSalary", "salaryChart", 1, `${SALARIES}2`],
  ["selectSalary", "salaryChart", 2, `${SALARIES}1`],
] as const)("%s %s %i asks for its figures", async (select, chart, index, asks) => {
  const logic = openLogic(BusinessInfoLogic, { corporationId: ID });
  logic[select](index);
  await logic[chart].load();
  // The whole list is compared, so a second request for the same figures would fail the test too.
  expect(asked).toEqual([asks]);
  expect(logic[chart].value?.length).toBeGreaterThan(0);
});

test("one retry asks again for all that has failed, and for nothing else", async () => {
  const { infoModel, recruitTrends, salaryList, retry } = openLogic(BusinessInfoLogic, { corporationId: ID });
  const parts = [infoModel, recruitTrends, salaryList];
  for (const part of parts) {
    loseAnswer("/post/chart/");
    await part.load();
  }
  expect(parts.map(({ state }) => state)).toEqual(["ready", "failed", "failed"]);
  retry();
  await eventually(() => expect(parts.map(({ state }) => state)).toEqual(["ready", "ready", "ready"]));
  // Three first loads and two retries make 5; asking again for infoModel, which was ready, would
  // make 6.
  expect(asked).toHaveLength(5);
});
