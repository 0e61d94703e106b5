/*
 * Runs the company page's logic against the test backend: sifting and searching posts, paging,
 * collecting, following events from other pages, and loading again after a failure. Several tests
 * hold an answer back or replace transport.fetch, to fix the order in which replies arrive or what
 * they say. After each action settled() is awaited before the state is read.
 */
import { beforeEach, expect, test } from "vitest";
import { EventBusController, UpdatePostDetailActionEvent } from "@/common/event_model";
import type { ProfileController } from "@/controller/profile_controller";
import { transport } from "@/platform/network/transport";
import { holdAnswer, openLogic, settled, signIn, startApp } from "@/testing/app";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { CompanyDetailLogic } from "./company_detail_logic";

/** A company whose posts fill no more than one page. */
let ID: number;
const COLLECT = "/alternately/collect/doCollect";
let profile: ProfileController;

beforeEach(async () => {
  const backend = startApp();
  profile = await signIn(backend);
  const { companies, posts } = backend.world.market;
  // Fewer than 20 posts fit on one page, so the rows of a first load are all the company's posts
  // and can be compared with postNum.
  ID = companies.look().find(({ id }) => posts.where("companyId", id).length < 20)!.id;
});

async function open() {
  const logic = openLogic(CompanyDetailLogic, { corporationId: ID });
  await settled();
  return logic;
}

const titles = ({ posts }: CompanyDetailLogic) => posts.rows.map(({ title }) => title);

test("posts belong to the type and title that were asked for last", async () => {
  const logic = await open();
  const all = titles(logic);
  expect([logic.postNum, logic.posts.more]).toEqual([all.length, "end"]);
  // The first type is 全部, which is skipped here: the test needs two that narrow the list.
  const [, first, second] = logic.postTypes.value ?? [];

  // The first type's answer is held until the second type's rows stand. When it comes late, it
  // must change neither the rows nor the count.
  const release = holdAnswer(`category=${first?.id}`);
  logic.selectType(first?.id ?? 0);
  logic.selectType(second?.id ?? 0);
  await settled();
  const chosen = titles(logic);
  expect(chosen.length).toBeLessThan(all.length);
  release();
  await settled();
  expect([titles(logic), logic.postNum]).toEqual([chosen, chosen.length]);

  logic.selectType(0);
  await settled();
  expect(titles(logic)).toEqual(all);
});

test("a title search ends with its row", async () => {
  const logic = await open();
  const all = titles(logic);
  logic.toggleShowSearch();
  logic.searchText = "工程师";
  logic.onSubmitted("工程师");
  await settled();
  expect(titles(logic)).toEqual(all.filter((title) => title?.includes("工程师")));
  // The second toggle closes the row, which also drops the title and asks for the posts again.
  logic.toggleShowSearch();
  await settled();
  expect([titles(logic), logic.searchText, logic.postNum]).toEqual([all, "", all.length]);
});

test.each([
  { total: 12, asked: 1 },
  { total: 20, asked: 1 },
  { total: 45, asked: 3 },
])("$total posts are loaded in $asked pages", async ({ total, asked }) => {
  const { fetch } = transport;
  let count = 0;
  transport.fetch = async (request) => {
    // Only the list of posts is made up here; other requests go on to the backend.
    if (!request.url.includes("getPostCorporationList")) return fetch(request);
    count++;
    const { searchParams: asked } = new URL(request.url, "http://localhost");
    // With 45 posts, page 3 ends at min(60, 45) = 45 and starts at 40, so it brings 5. An overlap
    // moves the start back: page 2 with an overlap of 1 runs from 19 to 40 and brings 21 records.
    const end = Math.min(20 * Number(asked.get("pageNum")), total);
    const from = 20 * (Number(asked.get("pageNum")) - 1) - Number(asked.get("overlap") ?? 0);
    const records = Array.from({ length: end - from }, (_, nth) => ({ id: from + nth }));
    return Response.json({ code: 200, data: { records, total, size: 20 } });
  };
  const logic = await open();
  // More calls than there are pages, to show that nothing is asked for after the last one. A total
  // of exactly 20 must not lead to a second, empty page.
  for (let nth = 0; nth < 5; nth++) await logic.posts.loadMore();
  expect([logic.posts.rows.length, count]).toEqual([total, asked]);
});

test("collecting shows on every page of the company, once for each tap that counts", async () => {
  const below = await open();
  // Puts a page of another kind between the two that show the same company.
  openLogic(class Other {});
  const above = await open();
  const states = () => [below, above].map(({ detailModel }) => detailModel?.collectStatus);
  expect(states()).toEqual([0, 0]);

  // Both start at 0, so the first round collects and the second takes it back.
  for (const status of [1, 0]) {
    const release = holdAnswer(COLLECT);
    const done = above.onTapColl.run();
    // A second tap while the first is unanswered must not count, and neither page changes before
    // the server has answered.
    await above.onTapColl.run();
    expect(states()).toEqual([1 - status, 1 - status]);
    release();
    await done;
    await settled();
    expect([...states(), profile.myPageInfo?.collectionCount]).toEqual([status, status, status]);
  }

  // A refusal leaves both pages as they were and shows the server's message.
  transport.fetch = async () => Response.json({ code: 500, msg: "暂时无法收藏" });
  await above.onTapColl.run();
  expect([states(), VelmoraToast.text]).toEqual([[0, 0], "暂时无法收藏"]);
});

test("what happens on a post's page shows in the list", async () => {
  const logic = await open();
  const { id } = logic.posts.rows[1]!;
  // Names the second row's post, so its neighbours must stay at 0.
  EventBusController.eventBus.fire(new UpdatePostDetailActionEvent(id!, { collected: 1 }));
  await settled();
  expect(logic.posts.rows.map(({ collected }) => collected).slice(0, 3)).toEqual([0, 1, 0]);
});

test("a company that could not be loaded is asked for again", async () => {
  const { fetch } = transport;
  transport.fetch = async () => {
    throw new TypeError("offline");
  };
  const logic = await open();
  const { company, postTypes, posts } = logic;
  expect([company, postTypes, posts].map(({ state }) => state)).toEqual(["failed", "failed", "failed"]);
  expect(company.message).toBe("网络连接失败，请检查网络");
  transport.fetch = fetch;
  // The same Loaded objects recover once the network is back.
  await Promise.all([company.load(), postTypes.load()]);
  expect([logic.detailModel?.corporationId, postTypes.value?.[0]?.name]).toEqual([ID, "全部"]);
});
