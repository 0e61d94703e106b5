/*
 * Tests the search results through PostSearchResultLogic, with no page drawn. Before each test the
 * app is started and signed in, and transport.fetch is wrapped so that searches are noted in sent
 * and can be made to fail with isOffline. A test opens the logic with a keyword, acts on it, waits
 * with idle and then compares the rows with what was asked for. As sent is shared by the helpers
 * and the tests, its order and length are part of what is checked.
 */
import { beforeEach, expect, test } from "vitest";
import { EventBusController, UpdatePostDetailActionEvent } from "@/common/event_model";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { AreaInfoModel } from "@/model/area_model";
import { DefaultModel } from "@/model/default_model";
import { PostFilterSelectModel } from "@/model/post_filter_select_model";
import { transport } from "@/platform/network/transport";
import { choose, openLogic, settled, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { PostSearchResultLogic } from "./post_search_result_logic";

/** The searches that went out: what each asked for. */
let sent: Record<string, unknown>[];
/**
 * A search made while this is true is still noted in sent, and then fails.
 */
let isOffline: boolean;

beforeEach(async () => {
  await signIn(startApp());
  // The function is taken out before it is replaced; the wrapper would otherwise call itself
  // without end.
  const { fetch } = transport;
  sent = [];
  isOffline = false;
  transport.fetch = async (request) => {
    // The second argument lets a relative request address be parsed too; an absolute one ignores
    // it.
    const { pathname, searchParams } = new URL(request.url, "http://localhost");
    // A body can be read once, so a clone is read here and the request itself goes on untouched.
    if (pathname.endsWith("/getListByHome")) sent.push(await request.clone().json());
    else if (pathname.endsWith("/searchByPost")) sent.push({ companies: searchParams.get("key") });
    // A TypeError is what fetch itself rejects with when the network fails.
    if (isOffline) throw new TypeError("offline");
    return fetch(request);
  };
});

/**
 * Waits for both lists, as a test may have started either. It must follow the step that starts the
 * loading, or it passes at once on lists that are still at rest.
 */
const idle = ({ postList, companyList }: PostSearchResultLogic) =>
  eventually(() => expect([postList.isRefreshing, companyList.isRefreshing]).toEqual([false, false]));

async function open(key: string) {
  const logic = openLogic(PostSearchResultLogic, { key });
  await settled();
  await idle(logic);
  return logic;
}

// The first request is left out of the last comparison. The other four are the companies for 生活 on
// the change of tab, the companies for both new keywords, and the posts for 科技 on the way back.
test("each tab shows what the newest keyword finds, and is asked for when it is looked at", async () => {
  const logic = await open("生活");
  expect(logic.suggestions).toMatchObject({ text: "生活", searchList: [] });
  expect(sent).toMatchObject([{ key: "生活", startWorkDate: 0, industryList: [], background: null, search: true }]);
  expect(logic.postList.rows).not.toEqual([]);

  logic.tabIndex = 1;
  await idle(logic);
  expect(logic.companyList.rows[0]?.name).toContain("生活");
  // The second search starts before the first is answered, so the rows must come from the later
  // keyword whichever reply comes first.
  logic.search("没有这样的公司");
  logic.search("科技");
  // The posts are out of sight here, yet the new keyword has already emptied them.
  expect(logic.postList.rows).toEqual([]);
  await idle(logic);
  expect(logic.companyList.rows[0]?.name).toContain("科技");
  logic.tabIndex = 0;
  await idle(logic);
  expect(sent.slice(1).map(({ companies, key }) => companies ?? key)).toEqual([
    "生活",
    "没有这样的公司",
    "科技",
    "科技",
  ]);
});

test("another area is searched as soon as it is chosen", async () => {
  const logic = await open("会计");
  const all = logic.postList.rows.length;
  const profile = find(ProfileController);
  // A new array with one more area at its end changes the last id from 30890 to 30893, which alone
  // must set off a second search.
  profile.homeSelectArea = [...profile.homeSelectArea, new AreaInfoModel({ id: 30893, name: "燕顺路街道" })];
  await idle(logic);
  expect(sent.map(({ areaId }) => areaId)).toEqual([30890, 30893]);
  expect(logic.postList.rows.length).toBeGreaterThan(0);
  expect(logic.postList.rows.length).toBeLessThan(all);
  for (const { postAddress } of logic.postList.rows) expect(postAddress).toContain("三河市燕顺路");
});

// The bounds are in thousands. A null on both sides asks for no salary at all, while 20K以上 is sent
// as 20 and 0, so a 0 as the upper bound stands for an open end.
test.each([
  { code: 0, name: "不限", bounds: [null, null] },
  { code: 1, name: "3K以下", bounds: [0, 3] },
  { code: 3, name: "5-10K", bounds: [5, 10] },
  { code: 7, name: "20K以上", bounds: [20, 0] },
])("the salary $name is asked for as $bounds", async ({ code, name, bounds }) => {
  const logic = await open("");
  await choose(logic.showFilter, new PostFilterSelectModel({ salary: new DefaultModel({ code, name }) }));
  const { lowestMoney, maximumMoney } = sent.at(-1)!;
  expect([lowestMoney, maximumMoney]).toEqual(bounds);
});

// One request, the one from opening, shows that the dismissed sheet did not search again.
test("a filter sheet that is left without a choice changes nothing", async () => {
  const logic = await open("生活");
  await choose(logic.showFilter, null);
  expect([sent.length, logic.filter]).toEqual([1, new PostFilterSelectModel()]);
});

test("a filter that was chosen for other words tells that it leaves nothing, and goes at one tap", async () => {
  const logic = await open("会计");
  await choose(logic.showFilter, new PostFilterSelectModel({ salary: new DefaultModel({ code: 5, name: "12-20K" }) }));
  logic.search("保洁");
  await idle(logic);
  // An empty leftOut says that the filter is to blame although it has no words to add; null, as
  // below, says that nothing was left out.
  expect([logic.postList.state, logic.postList.leftOut, logic.filterTitle]).toEqual(["empty", "", "筛选(1)"]);
  // Without an argument sift puts an empty filter in place of the chosen one and searches again.
  await logic.sift();
  expect([logic.postList.state, logic.postList.leftOut, logic.filterTitle]).toEqual(["ready", null, "筛选"]);
});

test("a failed search can be tried again; a failed refresh says so and keeps the rows", async () => {
  isOffline = true;
  const logic = await open("生活");
  expect(logic.postList.state).toBe("failed");
  isOffline = false;
  await logic.postList.refresh();
  const { rows } = logic.postList;
  // Choosing the tab that is already open does nothing, so the test goes to the companies and back
  // to make the posts load again.
  logic.tabIndex = 1;
  await idle(logic);
  isOffline = true;
  logic.tabIndex = 0;
  await idle(logic);
  await settled();
  expect(VelmoraToast.text).not.toBe("");
  // toBe compares the array itself, so rows that were fetched anew would not pass, even if equal.
  expect(logic.postList.rows).toBe(rows);
});

test("a post that was collected on its own page is collected here", async () => {
  const logic = await open("生活");
  const id = logic.postList.rows[1]!.id!;
  EventBusController.eventBus.fire(new UpdatePostDetailActionEvent(id, { collected: 1 }));
  await settled();
  expect(logic.postList.rows.filter(({ collected }) => collected === 1).map((post) => post.id)).toEqual([id]);
});
