/*
 * Tests the home feeds through RecruitmentListLogic: how feeds stay with their expectations, what
 * is asked of the server, and how posts leave the lists. Requests pass through a wrapped
 * transport.fetch, which notes those for the feed in asked and lets a test put its own reply in
 * through answer; what it leaves alone goes on to the back end that startApp set up. A test mostly
 * opens the logic with some expectations, empties asked, acts, and then compares the feeds with
 * the requests. Waiting is done with settled or eventually, since much of the loading starts from
 * a changed field and not from a call that could be awaited.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { EventBusController, UpdatePostDetailActionEvent } from "@/common/event_model";
import { AMapService, PLACE_UNKNOWN } from "@/controller/amap_service";
import { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import { find } from "@/core/navigator";
import { AMapLocationModel } from "@/model/amap_location_model";
import { ChatArgModel } from "@/model/chat_arg_model";
import { DefaultModel } from "@/model/default_model";
import { JobExpectationModel } from "@/model/job_expectation_model";
import { PostFilterSelectModel } from "@/model/post_filter_select_model";
import { HomeListRequest } from "@/model/request_model/home_list_request";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { PostApi } from "@/net/apis/post_api";
import { ChatSetLogic } from "@/pages/conversation/settings/chat_set_logic";
import { transport } from "@/platform/network/transport";
import { permissions } from "@/platform/permissions/permissions";
import { standIns } from "@/platform/stand_in/stand_ins";
import { InappropriateType } from "@/shared/codes";
import { openLogic, settled, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraBottomSheet } from "@/widgets/sheets/velmora_bottom_sheet";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { RecruitmentListLogic } from "./recruitment_list_logic";
import { HomeFilterTabType } from "./recruitment_list_widget_logic";

const { ALL, NEAR, NEWEST, RED } = HomeFilterTabType;
const HERE = { latitude: 39.9829, longitude: 117.0783 };
const FEED = "/post/publishPost/getListByHome";
const EXPECTATIONS = "/resume/jobExpectation/getJobExpectationList";

const expectation = (id: number, postId: number, jobType = 0) => new JobExpectationModel({ id, postId, jobType });
const choice = (code: number, name = "") => new DefaultModel({ code, name });
/**
 * The third has category 0, and the first two have different ones, so a feed can be told from
 * another by the postId it asks with.
 */
const [A, B, C] = [expectation(11, 60402), expectation(12, 10101), expectation(13, 0)];

/** What was asked of the feeds, in order. */
let asked: { postId: number; pageNum: number; [key: string]: unknown }[];
/** Changes how a path answers; undefined leaves it to the back end. */
let answer: (path: string, body: Record<string, unknown>) => Response | Promise<Response> | undefined;
/**
 * The posts have nothing but an id, so fields that a test does not set are empty in the rows.
 */
const page = (...ids: number[]) => Response.json({ code: 200, data: { list: ids.map((id) => ({ id })) } });
/**
 * The refusal is in the body alone; the HTTP status stays 200, as Response.json sets it by
 * default.
 */
const refusal = (msg: string) => Response.json({ code: 500, msg });
const ids = (logic: RecruitmentListLogic) => logic.current?.posts.rows.map(({ id }) => id);

beforeEach(async () => {
  const backend = startApp();
  const profile = await signIn(backend, "13903160001");
  profile.location = new AMapLocationModel(HERE);
  const { fetch } = transport;
  asked = [];
  answer = () => undefined;
  transport.fetch = async (request) => {
    const path = new URL(request.url).pathname.replace("/vl-api", "");
    // The body is read from a clone, since the request may still have to be sent. Other paths get
    // an empty object, so an answer can look into the body without a check.
    const body = path === FEED ? await request.clone().json() : {};
    if (path === FEED) asked.push(body);
    // Awaiting covers a plain reply, a promised one and undefined alike; undefined is what lets
    // the request go on.
    return (await answer(path, body)) ?? fetch(request);
  };
});

/**
 * The expectations must be in place before the logic is opened, and the wait lets the first feed
 * finish, so a test begins with at least one request in asked.
 */
async function open(...expectations: JobExpectationModel[]) {
  find(ResumeController).jobExpectationList = expectations;
  const logic = openLogic(RecruitmentListLogic);
  await eventually(() => expect(logic.current?.posts.state).toBe("ready"));
  return logic;
}

// Before the reload A is on RED and B is chosen, on NEAR with a filter. The feeds have to follow
// the id of their expectation and not the position: with C in front, B moves from 1 to 2, and C
// starts on ALL. Without B the choice falls back to A at 0. In the last row B keeps its id and its
// settings but has the category 60402.
test.each([
  { reload: "in another order", now: [B, A], index: 0, types: [NEAR, RED] },
  { reload: "with one more in front", now: [C, A, B], index: 2, types: [ALL, RED, NEAR] },
  { reload: "without the chosen one", now: [A], index: 0, types: [RED] },
  { reload: "with another category", now: [A, expectation(12, 60402)], index: 1, types: [RED, NEAR] },
])("expectation, sub-tab, filter and feed stay together when the list reloads $reload", async (row) => {
  const logic = await open(A, B);
  await logic.switchSubFilterTab(RED);
  logic.currentJobExpIndex = 1;
  await logic.switchSubFilterTab(NEAR);
  await logic.current?.switchFilter(new PostFilterSelectModel({ education: choice(5) }));
  // Emptying the array in place keeps the one that the wrapper pushes into.
  asked.length = 0;

  find(ResumeController).jobExpectationList = row.now;
  await settled();
  expect(logic.currentJobExpIndex).toBe(row.index);
  expect(logic.feeds.map((feed) => feed.filterType)).toEqual(row.types);
  const feed = logic.current;
  const isKept = row.now.some(({ id }) => id === B.id);
  expect(feed?.jobFilterSelectModel?.education?.code).toBe(isKept ? 5 : undefined);
  expect(feed?.postId).toBe(row.now[row.index]?.postId);
  // With its category unchanged the feed has nothing new to ask, so the check ends here. The two
  // other rows refresh: A alone asks with red, and B with its new category asks with nearBy.
  if (feed?.postId === B.postId) return;
  await feed?.posts.refresh();
  expect(asked.at(-1)).toMatchObject({ postId: feed?.postId, red: !isKept, nearBy: isKept, pageNum: 1 });
});

// The first expectation has job type 0 and the second type 1. The same filter with a salary and a
// settlement method gives 50 and 0 for the first, without the method; for the second, with the
// salary set to 不限, the method alone is sent. Each time one part counts, so the title says 1.
test("every part of the filter is asked for, and nothing that was not chosen", async () => {
  const logic = await open(expectation(11, 0), expectation(12, 0, 1));
  const filter = new PostFilterSelectModel({ salary: choice(5, "50K以上"), settlementMethod: choice(2) });
  const none = { lowestMoney: null, maximumMoney: null, industryList: null, settlementMethod: null, startWorkDate: 0 };
  expect(asked[0]).toMatchObject({ ...none, pageNum: 1, pageSize: 10, latest: false, search: false, distance: null });
  await logic.current?.switchFilter(filter);
  expect(asked.at(-1)).toMatchObject({ ...none, lowestMoney: 50, maximumMoney: 0 }); // full-time posts are not settled
  expect(logic.current?.filterTitle).toBe("筛选(1)");
  logic.currentJobExpIndex = 1;
  await logic.current?.switchFilter(filter.with({ salary: choice(0, "不限") }));
  expect(asked.at(-1)).toMatchObject({ ...none, settlementMethod: 2 });
  expect(logic.current?.filterTitle).toBe("筛选(1)");
});

// Goes through four states in turn: location refused, location being looked up, lookup without a
// result, and a place that turns up later. No request may go out for near posts before there is a
// place to send with it.
test("near posts are asked for once the phone knows where it is, and again when it finds out later", async () => {
  const profile = find(ProfileController);
  // The place from the set-up is kept, so that it can be taken away now and given back later.
  const fix = profile.location;
  profile.location = null;
  const logic = await open(A);
  // The spies are taken off when the test ends, also when an expectation fails halfway.
  onTestFinished(() => void vi.restoreAllMocks());
  const permission = vi.spyOn(permissions, "status").mockResolvedValue("refused for good");
  const explain = vi.spyOn(VelmoraDialog, "showPermissionLocation").mockReturnValue();
  asked.length = 0;
  await logic.switchSubFilterTab(NEAR);
  await logic.current?.posts.refresh(); // as the list does whenever it comes to sight
  expect([logic.current?.posts.state, logic.current?.posts.message, asked]).toEqual(["failed", PLACE_UNKNOWN, []]);
  // Two loads have failed by now, the tap and the refresh, but the user has been given the
  // explanation once.
  expect(explain).toHaveBeenCalledOnce();

  // The lookup is held open until arrive is called, so the state in between can be seen. The
  // function is replaced when the lookup begins, which is why arrive may be called only after
  // that.
  let arrive = () => {};
  permission.mockResolvedValue("granted");
  const location = vi.spyOn(find(AMapService), "requestLocation").mockImplementation(async () => {
    await new Promise<void>((resolve) => (arrive = resolve));
    profile.location = fix;
    return fix;
  });
  // Not awaited yet, because it cannot end before arrive is called below.
  const done = logic.current?.posts.refresh();
  await settled();
  expect([logic.current?.posts.state, asked]).toEqual(["loading", []]);
  arrive();
  await done;
  expect(asked).toMatchObject([{ ...HERE, nearBy: true }]);

  profile.location = null;
  location.mockResolvedValue(null);
  await logic.current?.posts.restart();
  expect(logic.current?.posts.state).toBe("failed");
  // Nothing is called on the feed here; the new place alone has to bring it from failed to ready.
  profile.location = fix;
  await eventually(() => expect(logic.current?.posts.state).toBe("ready"));
  asked.length = 0;
  await logic.current?.posts.loadMore();
  // The load that followed the new place counts as page 1, so the next one asks for page 2.
  expect(asked.map(({ pageNum }) => pageNum)).toEqual([2]);
});

// A feed sorted by distance has to keep one starting point for all of its pages. When the phone
// has moved, loadMore still asks page 2 from the old place and the feed is marked as outdated; a
// refresh begins at page 1 from the new place and clears the mark.
test("near posts are asked for from where the phone was, until it knows where it is now", async () => {
  const profile = find(ProfileController);
  const logic = await open(A);
  const there = new AMapLocationModel({ latitude: 39.92, longitude: 117.0783 });
  const locating = vi.spyOn(find(AMapService), "requestLocation").mockResolvedValue(null);
  asked.length = 0;
  await logic.switchSubFilterTab(NEAR);
  // Tapping the open tab is not ignored: it looks for the place and loads once more, hence two of
  // each.
  await logic.switchSubFilterTab(NEAR); // a second tap
  const feed = logic.current!;
  expect([locating.mock.calls.length, asked.length, feed.isOutdated]).toEqual([2, 2, false]);
  profile.location = there;
  await feed.posts.loadMore();
  expect([feed.isOutdated, asked.at(-1)]).toMatchObject([true, { ...HERE, pageNum: 2 }]);
  await feed.posts.refresh();
  expect([feed.isOutdated, asked.at(-1)]).toMatchObject([false, { latitude: 39.92, pageNum: 1 }]);
});

test.each([
  { who: "has allowed it", answer: "granted", minutes: 10, times: 1 },
  { who: "has allowed it for this visit", answer: "undecided", minutes: 10, times: 1 },
  { who: "was away for a moment", answer: "granted", minutes: 1, times: 0 },
  { who: "has refused since", answer: "refused for good", minutes: 10, times: 0 },
] as const)("whoever comes back and $who is located $times times", async ({ answer, minutes, times }) => {
  // The first lookup is allowed and counted, and sets the time from which the absence is measured.
  vi.spyOn(permissions, "status").mockResolvedValue("granted");
  const locating = vi.spyOn(standIns, "place").mockResolvedValue(HERE);
  await find(AMapService).requestLocation();
  // The spy still passes calls through while its argument is worked out, so this is the real time
  // plus the minutes. At 10 minutes the place is looked up again, at 1 it is not.
  vi.spyOn(Date, "now").mockReturnValue(Date.now() + minutes * 60_000);
  vi.mocked(permissions.status).mockResolvedValue(answer);
  await find(AMapService).renew();
  // The lookup from the set-up is the 1; times is what renew adds.
  expect(locating).toHaveBeenCalledTimes(1 + times);
});

test("a reply that a newer choice has overtaken is dropped, and no page number survives a refresh", async () => {
  const logic = await open(C);
  const feed = logic.current!;
  let release = () => {};
  // Feed requests hang until they are released, except those for RED, which get an empty page at
  // once. As each hanging request replaces release, it answers the latest of them.
  answer = (path, body) => {
    if (path !== FEED || body.red) return path === FEED ? page() : undefined;
    return new Promise((resolve) => {
      release = () => resolve(page(1, 2));
    });
  };
  // Neither call is awaited, as both would hang; the point is that RED is chosen while they are
  // still open.
  void feed.posts.loadMore();
  void logic.switchSubFilterTab(NEWEST);
  await settled();
  await logic.switchSubFilterTab(RED);
  // The late reply carries posts 1 and 2. The feed must stay empty, or posts of another sub-tab
  // would stand under RED.
  release();
  await settled();
  expect([feed.filterType, feed.posts.state, ids(logic)]).toEqual([RED, "empty", []]);
  answer = () => undefined;
  await logic.switchSubFilterTab(ALL);
  await feed.posts.loadMore();
  // The page count starts again with the new choice, whatever loadMore had reached before it was
  // overtaken.
  expect(asked.slice(-2).map(({ pageNum }) => pageNum)).toEqual([1, 2]);
});

// Both feeds list the same three posts, so a change has to reach the hidden feed as well as the
// one in sight.
test("what the user does to a post shows in every feed that lists it", async () => {
  answer = (path) => (path === FEED ? page(1, 2, 3) : undefined);
  const logic = await open(A, B);
  logic.currentJobExpIndex = 1;
  await eventually(() => expect(ids(logic)).toEqual([1, 2, 3]));
  // Only post 2 is changed; the others keep null, so the event is matched by id.
  EventBusController.eventBus.fire(new UpdatePostDetailActionEvent(2, { latest: false }));
  await settled();
  expect(logic.feeds.map((feed) => feed.posts.rows.map((post) => post.latest))).toEqual([
    [null, false, null],
    [null, false, null],
  ]);

  const post = logic.current!.posts.rows[0]!;
  vi.spyOn(VelmoraBottomSheet, "showInAppropriate").mockResolvedValue("薪资不匹配");
  answer = (path) => (path.endsWith("doInappropriate") ? refusal("稍后再试") : undefined);
  await logic.showInappropriateDialog.run(post);
  // The server refused, so the post stays in both feeds and its message is shown to the user.
  expect([ids(logic), VelmoraToast.text]).toEqual([[1, 2, 3], "稍后再试"]);
  answer = (path) => (path.endsWith("doInappropriate") ? Response.json({ code: 200 }) : undefined);
  await logic.showInappropriateDialog.run(post);
  expect(logic.feeds.map((feed) => feed.posts.rows.map(({ id }) => id))).toEqual([
    [2, 3],
    [2, 3],
  ]);
});

// Removing a row moves the later posts up by one on the server, so simply asking for the next page
// could pass over a post. The test loads until 30 rows are there and compares them with one long
// list.
test.each(["its card", "its own page"])("no post is skipped after one was waved away on %s", async (where) => {
  const logic = await open(expectation(11, 0));
  const { posts } = logic.current!;
  // One page of 40 gives the true order to compare with. It is fetched before the post is waved
  // away, so that post is still in it.
  const request = new HomeListRequest({ pageNum: 1, pageSize: 40, postId: 0, startWorkDate: 0 });
  const all = (await PostApi.getListByHome(request)).responseData?.list?.map(({ id }) => id);
  const post = posts.rows[0]!;
  if (where === "its card") {
    vi.spyOn(VelmoraBottomSheet, "showInAppropriate").mockResolvedValue("薪资不匹配");
    await logic.showInappropriateDialog.run(post);
  } else {
    // The mark is saved first and the event follows, in the order in which another page would do
    // it.
    await CorrelationApi.savaInappropriate(1, InappropriateType.post, { positionId: post.id });
    EventBusController.eventBus.fire(new UpdatePostDetailActionEvent(post.id!, { inappropriate: 1 }));
    await settled();
  }
  while (posts.rows.length < 30) await posts.loadMore();
  const left = where === "its card" ? all?.slice(1) : all; // its own page may take the mark back
  expect(ids(logic)).toEqual(left?.slice(0, posts.rows.length));
});

// This time the mark is on a person, set in the chat settings, and the feed has to notice it
// without a call from the test.
test("who is waved away in their chat has no posts in the feed, until that is taken back", async () => {
  const logic = await open(expectation(11, 0));
  const { posts } = logic.current!;
  const before = ids(logic);
  const { belonger } = posts.rows[0]!;
  const settings = openLogic(ChatSetLogic, { data: new ChatArgModel({ targetUserId: belonger ?? 0 }) });
  // The options are given a known start with the mark off, so the first run sets it and the second
  // takes it back.
  settings.options.set({ topStatus: false, blockStatus: false, inappropriateStatus: false });
  await settings.setInappropriateStatus.run();
  await eventually(() => expect(posts.rows.map((post) => post.belonger)).not.toContain(belonger));
  await settings.setInappropriateStatus.run();
  // The rows must come back in their old order, not just in number.
  await eventually(() => expect(ids(logic)).toEqual(before));
});

// The first load is refused and leaves no feed to show. Once the answer is set back, a single load
// of the expectations has to be enough for the first feed to load as well.
test("expectations that cannot be loaded are asked for again", async () => {
  answer = (path) => (path === EXPECTATIONS ? refusal("") : undefined);
  const logic = openLogic(RecruitmentListLogic);
  await eventually(() => expect(logic.expectations.state).toBe("failed"));
  answer = () => undefined;
  await logic.expectations.load();
  expect(logic.expectations.state).toBe("ready");
  await eventually(() => expect(logic.current?.posts.state).toBe("ready"));
});
