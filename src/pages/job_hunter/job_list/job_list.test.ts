/*
 * Tests the page for choosing a job category and the search page on top of it. The request for the
 * category tree is answered from a local variable, which a test can change between loads, and each
 * choice is collected from the event bus. The tree has branches without children and one category
 * in two places, since both are easy to get wrong.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { EventBusController, JobListSelectEvent } from "@/common/event_model";
import { navigator } from "@/core/navigator";
import { transport } from "@/platform/network/transport";
import { openLogic, settled, signIn, startApp } from "@/testing/app";
import { JobListLogic } from "./job_list_logic";
import { JobSearchLogic } from "./job_search/job_search_logic";

const leaf = (code: number, name: string) => ({ id: String(code), code, name, remark: null, subList: null });
/**
 * 美工 with code 3 stands under both 平面 and 网店, as two separate objects. The entries named 空 have no
 * subList at all.
 */
const TREE = [
  { name: "技术", subList: [{ name: "后端", subList: [leaf(1, "Java"), leaf(2, "PHP")] }, { name: "空" }] },
  { name: "空" },
  { name: "其他", subList: [{ name: "其他", subList: [leaf(6, "其他职位")] }] },
  {
    name: "设计",
    subList: [
      { name: "平面", subList: [leaf(3, "美工"), leaf(4, "插画师")] },
      { name: "网店", subList: [leaf(3, "美工"), leaf(5, "JavaScript特效")] },
    ],
  },
];

let chosen: JobListSelectEvent["job"][];
let answer: unknown;
let endListening: () => void;

beforeEach(async () => {
  await signIn(startApp());
  const { fetch } = transport;
  answer = { code: 200, data: TREE };
  // Reads answer when the request comes in, so a later assignment counts for the next load; other
  // requests go on to the test backend.
  transport.fetch = async (request) =>
    request.url.endsWith("/system/dictionary/posts") ? Response.json(answer) : fetch(request);
  chosen = [];
  endListening = EventBusController.eventBus.on(JobListSelectEvent, ({ job }) => void chosen.push(job));
});
// Otherwise the listener would outlive its test and record the choices of the next one.
afterEach(() => endListening());

async function open(args?: unknown) {
  const logic = openLogic(JobListLogic, args);
  await settled();
  await settled();
  return logic;
}

// Sort is an index into TREE with the empty branch counted: 设计 is 3. Without a match the first
// branch is shown and nothing is selected.
test.each([
  { title: "the last choice", args: { lastSelPostId: 5 }, sort: 3, job: "JavaScript特效" },
  { title: "the first of several places", args: { lastSelPostId: 3 }, sort: 3, job: "美工" },
  { title: "an unknown choice", args: { lastSelPostId: 99 }, sort: 0, job: undefined },
  { title: "no choice", args: { lastSelPostId: null }, sort: 0, job: undefined },
  { title: "no arguments", args: undefined, sort: 0, job: undefined },
])("opened with $title", async ({ args, sort, job }) => {
  const logic = await open(args);
  expect([logic.selSortIndex, logic.selJobModel?.name]).toEqual([sort, job]);
  // toContain compares by identity, so the selected category must be the very object in the branch
  // on show.
  if (job) expect(logic.shownJob.subList?.flatMap(({ subList }) => subList)).toContain(logic.selJobModel);
});

test("a tap chooses and closes; one on what is chosen takes it back and stays", async () => {
  const logic = await open({ lastSelPostId: 3 });
  // Takes the first category of each group, which is 美工 both times.
  const [first, second] = logic.shownJob.subList!.map(({ subList }) => subList![0]!);
  logic.switchJob(first!);
  logic.switchJobSort(2);
  await settled();
  // Taking a choice back is announced with nulls, and moving to another branch announces nothing.
  expect([logic.selJobModel, logic.page.isOpen, chosen]).toEqual([null, true, [{ code: null, name: null }]]);
  logic.switchJob(second!); // the same category in another place
  await settled();
  expect([logic.page.isOpen, chosen[1]]).toEqual([false, second]);
});

test("a category found by name is chosen once, and both pages close", async () => {
  // Lies beneath the picker and the search, so that landing on it proves both have closed.
  const opener = openLogic(class Opener {});
  const picker = await open();
  const search = openLogic(JobSearchLogic, { sourceJobList: picker.jobList.rows });
  const found = (keyword: string) => {
    search.search(keyword);
    return search.resultList.map(({ before, matched, after }) => [before, matched, after].join("|"));
  };
  // One result for each place where 美工 stands. The bars part the text before, in and after the
  // match.
  expect(found("美")).toEqual(["|美|工", "|美|工"]);
  expect([found(" "), found("当兵")]).toEqual([[], ["其他职位||"]]); // what has no category is another one
  // Case is ignored in matching, but the result keeps the spelling of the name.
  expect(found("jAVA")).toEqual(["|Java|", "|Java|Script特效"]);
  search.selectJob(search.resultList[1]!);
  await settled();
  expect(chosen).toMatchObject([{ code: 5 }]);
  expect(navigator.page).toBe(opener.page);
});

test("a failed load says why and can be tried again, also from the search bar", async () => {
  answer = { code: 500, msg: "系统繁忙" };
  const logic = await open({ lastSelPostId: 4 });
  expect([logic.jobList.state, logic.jobList.message]).toEqual(["failed", "系统繁忙"]);
  answer = { code: 200, data: TREE };
  // With the load failed, the search bar loads again and does not open the search; the last
  // choice, 4, is then selected.
  logic.onTapSearch();
  await settled();
  expect([navigator.page, logic.selJobModel?.name]).toEqual([logic.page, "插画师"]);
});
