/*
 * Tests the job search page's logic against a test backend, with a user signed in anew before each
 * test. Logics are opened as layers through openLogic, and settled() lets pending work finish
 * before anything is checked. Suggestion requests can be held back and answered in a chosen order,
 * which is how late and overtaken answers are produced. The other tests follow the search history
 * through storage, pages and logins, and the hot posts through a failed load.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { StorageManager } from "@/common/storage";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { AreaInfoModel } from "@/model/area_model";
import { PostSearchResultLogic } from "@/pages/job_hunter/home/post_search_result/post_search_result_logic";
import { transport } from "@/platform/network/transport";
import { answerOnce, choose, openLogic, settled, signIn, startApp, type TestBackend } from "@/testing/app";
import { JobCompanySearchLogic } from "./job_company_search_logic";

/** Answers that are held back until the test lets them go, by what was asked. */
const held = new Map<string, (reply: Response) => void>();

let backend: TestBackend;
beforeEach(async () => {
  backend = startApp();
  await signIn(backend);
  held.clear();
});
afterEach(() => {
  for (const layer of navigator.layers) layer.close();
});

/**
 * Replaces the transport's fetch, keeping the former one for all other requests. A suggestion
 * request stays pending until its resolver in held is called; asking for the same text twice would
 * overwrite the first resolver.
 */
function holdSuggestions() {
  const { fetch } = transport;
  transport.fetch = (request) => {
    const { pathname, searchParams } = new URL(request.url, "http://localhost");
    if (!pathname.endsWith("/company/search")) return fetch(request);
    return new Promise((resolve) => held.set(searchParams.get("key")!, resolve));
  };
}

/**
 * The request must already have been sent, so settle first: without an entry in held this throws.
 */
async function answer(key: string, ...names: string[]) {
  held.get(key)!(Response.json({ code: 200, rows: names.map((name) => ({ name, type: 1 })) }));
  await settled();
}

test("suggestions belong to what the field holds now", async () => {
  holdSuggestions();
  const { suggestions } = openLogic(JobCompanySearchLogic);
  const shown = () => suggestions.searchList.map(({ before, matched, after }) => [before, matched, after].join("|"));
  void suggestions.getSearchList("会");
  void suggestions.getSearchList("会计");
  await settled();
  await answer("会计", "会计", "助理会计师", "出纳");
  // The answer to the older text arrives last and must not replace the list found for 会计.
  await answer("会", "会务");
  // Each name is split around the first text that matched; 出纳 does not contain 会计, so the whole
  // name stands in the part before.
  expect(shown()).toEqual(["|会计|", "助理|会计|师", "出纳||"]);

  void suggestions.getSearchList("会计师");
  await settled();
  expect([shown().length, suggestions.isWaiting]).toEqual([3, true]); // to be seen, not to be taken
  // A failed answer ends the waiting but leaves the three earlier rows in place.
  held.get("会计师")!(Response.json({ code: 500, msg: "系统繁忙" }));
  await settled();
  expect([shown().length, suggestions.isWaiting]).toEqual([3, false]);

  void suggestions.getSearchList("会计师事");
  await settled();
  // Emptying the field clears the list at once, without a request, and drops the one under way.
  void suggestions.getSearchList("");
  expect(shown()).toEqual([]);
  await answer("会计师事", "会计师事务所");
  expect(shown()).toEqual([]);
});

test("what was searched for is remembered once, on both pages, until it is cleared", async () => {
  const logic = openLogic(JobCompanySearchLogic);
  const search = async (keyword: string) => {
    logic.jumpSearchResult(keyword);
    await settled();
    navigator.page?.close();
  };
  // Six searches leave three entries: the two blank ones are skipped, the second 厨师 is already
  // known, and cad differs from CAD because case counts.
  for (const keyword of ["厨师", "CAD", "", " ", "cad", "厨师"]) await search(keyword);
  expect(logic.searchHistoryList).toEqual(["厨师", "CAD", "cad"]);

  const results = openLogic(PostSearchResultLogic, { key: "厨师" });
  // Only 会计 is new here, so three entries become four.
  for (const keyword of ["会计", "", "CAD"]) results.search(keyword);
  await settled();
  results.page.close();
  logic.page.close();

  // A new logic reads the history from storage, so this checks what was saved and not what the
  // closed one held in memory.
  const again = openLogic(JobCompanySearchLogic);
  expect(again.searchHistoryList).toEqual(["厨师", "CAD", "cad", "会计"]);
  // The first round declines the question, so the second must still find all four entries.
  for (const isConfirmed of [false, true]) {
    expect(again.searchHistoryList).toHaveLength(4);
    await choose(again.clearHistoryList, isConfirmed);
  }
  expect([again.searchHistoryList, StorageManager.getUserSearchHistory()]).toEqual([[], ""]);
});

test("what was searched for is there for the same user's next login, and for nobody else; where, also after somebody else's", async () => {
  StorageManager.saveUserSearchHistory("厨师");
  const [town, street] = [find(ProfileController).homeSelectArea, new AreaInfoModel({ id: 31, name: "泃阳镇" })];
  find(ProfileController).homeSelectArea = [...town, street];
  const found = async (phone: string) => {
    const profile = find(ProfileController);
    profile.loginOut();
    backend.clock.advance(60_000); // a number gets one code a minute
    await signIn(backend, phone);
    return [openLogic(JobCompanySearchLogic).searchHistoryList, profile.homeSelectArea];
  };
  // The order of these logins matters. The second one, by another number, ends the kept history,
  // so the third finds it empty although the number is the first again; the area has come back.
  expect(await found("13800138000")).toEqual([["厨师"], [...town, street]]);
  expect(await found("13800138001")).toEqual([[], town]);
  expect(await found("13800138000")).toEqual([[], [...town, street]]);
});

test("hot posts lead to their results, also after a first try that failed", async () => {
  const logic = openLogic(JobCompanySearchLogic);
  // Only one request is made to fail, so the second load() gets a real list.
  answerOnce("getHotPost", () => Response.json({ code: 500, msg: "系统繁忙" }));
  await logic.hotPosts.load();
  expect([logic.hotPosts.state, logic.hotPosts.message]).toEqual(["failed", "系统繁忙"]);
  await logic.hotPosts.load();
  const { name } = logic.hotPosts.value![0]!;
  void logic.suggestions.getSearchList("会计"); // comes too late
  logic.jumpSearchResult(name!);
  await settled();
  expect(navigator.page?.args.key).toBe(name);
  // clear() empties the list and drops the request but does not touch the text.
  expect(logic.suggestions).toMatchObject({ text: "会计", searchList: [] });
});
