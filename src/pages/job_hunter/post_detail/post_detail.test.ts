/*
 * Tests the detail page of a post together with the feed card it is opened from, against a test
 * backend. Before each test a user signs in and a feed is filled, which followPosts keeps in step
 * with what happens to its posts. The tests open the page through the navigator and compare its
 * logic with the card. Late, refused and lost answers are staged with hold, which puts itself in
 * front of the transport for one request.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { EventBusController, UpdateMyAddressEvent } from "@/common/event_model";
import { navigator } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import { PostInfoModel } from "@/model/post_info_model";
import { HomeListRequest } from "@/model/request_model/home_list_request";
import { ChatApi } from "@/net/apis/chat_api";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { PostApi } from "@/net/apis/post_api";
import { UserApi } from "@/net/apis/user_api";
import { transport } from "@/platform/network/transport";
import { wechat } from "@/platform/wechat/wechat";
import { AppNavigator } from "@/routes/app_navigator";
import { InappropriateType, PostStatus } from "@/shared/codes";
import { settled, signIn, startApp, type TestBackend } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { followAvoided, followPosts } from "@/widgets/posts/follow_posts";
import { salaryOf, workDaysOf, workTimesOf } from "@/widgets/posts/post_texts";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { PostDetailLogic } from "./post_detail_logic";

// A small blob takes the place of the drawn picture, as the share test looks only at the path and
// the toast.
vi.mock("@/actions/share_picture", () => ({ drawSharePicture: async () => new Blob(["picture"]) }));

const COLLECT = "/collect/doCollect";
const OPEN = "/publishPost/getPublishPost";

let backend: TestBackend;
/** A feed that the post stands in. */
let feed: PagedList<PostInfoModel>;
/**
 * Ends the link made by followPosts; without it the feed of a finished test would go on following
 * posts.
 */
let endFeed: () => void;
/**
 * Read anew on each call, because an update puts another model into the row and a kept one would
 * go stale.
 */
const card = () => feed.rows[0]!;

beforeEach(async () => {
  backend = startApp();
  await signIn(backend);
  void navigator.reset("/jobhunter/home");
  feed = new PagedList(
    async () => {
      const request = new HomeListRequest({ pageNum: 1, pageSize: 5, startWorkDate: 0 });
      // last is true, so this one page is the whole feed.
      return { rows: (await PostApi.getListByHome(request)).responseData?.list ?? [], last: true };
    },
    ({ id }) => id,
  );
  endFeed = followPosts(feed);
  await feed.refresh();
});
afterEach(() => {
  endFeed();
  vi.restoreAllMocks();
  expect(VelmoraLoading.shown).toEqual([]);
});

/**
 * Returns as soon as the page has its logic, which can be before the record arrives. The page is
 * taken right after the navigation, so the wait is tied to this one even if another opens later;
 * expect.fail throws, which makes eventually try again.
 */
async function open(post = card(), isChatPage = false): Promise<PostDetailLogic> {
  void AppNavigator.toPostDetail(post, { isChatPage });
  const page = navigator.page!;
  return eventually(() => page.peek(PostDetailLogic) ?? expect.fail("the page is not there yet"));
}

/**
 * Like open, but waits for the whole record as well.
 */
async function loaded(post?: PostInfoModel, isChatPage?: boolean): Promise<PostDetailLogic> {
  const logic = await open(post, isChatPage);
  await eventually(() => expect(logic.detail.value).not.toBeNull());
  return logic;
}

/** The next answer to a path waits until it is let go; "refused" and "offline" come in its place. */
function hold(path: string, { arrives = true } = {}) {
  const { fetch } = transport;
  const asked: unknown[] = [];
  // Set by the promise's executor, which runs at once, so it is ready before hold returns.
  let release!: (how?: "refused" | "offline") => void;
  const answer = new Promise<string | undefined>((resolve) => {
    release = resolve;
  });
  transport.fetch = async (request) => {
    // Requests to other paths pass through and leave the hold in place.
    if (!request.url.endsWith(path)) return fetch(request);
    asked.push(await request.clone().json());
    // Lifted at the first match, so a second request to the same path goes straight to the
    // backend.
    transport.fetch = fetch;
    // Sent on right away: the backend acts now and only its answer is kept back. With arrives
    // false the request never gets there.
    const reply = arrives ? fetch(request) : null;
    const how = await answer;
    // "offline" loses the answer even when the backend has acted; "refused" puts a body with code
    // 500 in its place, under HTTP status 200.
    if (!reply || how === "offline") throw new TypeError("offline");
    return how ? Response.json({ code: 500, msg: "该职位已下线" }) : reply;
  };
  return { asked, release };
}

test("a post shows at once what its card knew; the whole record follows, and the card turns grey", async () => {
  const answer = hold(OPEN);
  const logic = await open();
  expect([logic.post.title, logic.detail.value, logic.communicated]).toEqual([card().title, null, 0]);
  answer.release();
  await eventually(() => expect(logic.detail.value?.activation).toBeTruthy());
  await eventually(() => expect([card().latest, logic.addressDistance]).toEqual([false, null]));

  const { latitude, longitude } = logic.post;
  const home = { city: "廊坊市", district: "广阳区", province: "河北省", details: "新华路18号" };
  // One degree of latitude is about 111 km, so 0.009 degrees is about 1 km, the distance expected
  // below.
  await UserApi.saveUserAddress({ ...home, lat: latitude! + 0.009, lon: longitude! });
  // Fired after the save, so that whoever asks for the address on this event gets the new one.
  EventBusController.eventBus.fire(new UpdateMyAddressEvent());
  await eventually(() => expect(logic.addressDistance).toBe(1));
});

test.each([
  { status: 0, state: PostStatus.CLOSED, pay: "停止招聘" },
  { status: 1, state: PostStatus.OPEN, pay: "15-25K" },
  { status: 2, state: PostStatus.CLOSED, pay: "停止招聘" }, // taken down by a review
] as const)("the card takes over what has become of the post: state $status", async ({ status, state, pay }) => {
  const terms = { title: "新名称", lowestMoney: 15, maximumMoney: 25, monthMoney: 12, type: 0 } as const;
  // Changes the backend's record only; the card in the feed keeps its old title and status until
  // the page has loaded the post.
  Object.assign(backend.world.market.posts.get(card().id!)!, terms, { status });
  const distance = "1.2km";
  // Set on the card alone. That it is still there after the load shows that the new values are
  // merged into the card and do not replace it whole.
  feed.update((post) => post.with({ distance }));
  const logic = await loaded();
  expect([logic.detail.state, logic.post.status]).toEqual(["ready", state]);
  await eventually(() => expect(card()).toMatchObject({ title: "新名称", status: state, distance, latest: false }));
  expect(salaryOf(card())).toBe(pay);
});

test("a post whose page was left before the answer is marked viewed all the same", async () => {
  const answer = hold(OPEN);
  const logic = await open();
  logic.page.close();
  // The record never came, so the card stays latest, and no toast appears for a page that is gone.
  answer.release("offline");
  await settled();
  expect([card().latest, VelmoraToast.text]).toEqual([true, ""]);

  // This time the answer does arrive after the page has closed, and the card has to be marked.
  const second = hold(OPEN);
  (await open()).page.close();
  second.release();
  await eventually(() => expect(card().latest).toBe(false));
});

test.each(["refused", "offline"] as const)(
  "after a %s load the card's post stays, and another try helps",
  async (how) => {
    const answer = hold(OPEN);
    const logic = await open();
    answer.release(how);
    await eventually(() => expect(logic.detail.state).toBe("failed"));
    expect([logic.post.title, logic.detail.message]).toEqual([
      card().title,
      expect.stringMatching(/该职位已下线|网络/),
    ]);
    // The hold was lifted by the first request, so this load reaches the backend.
    await logic.detail.load();
    expect(logic.detail.value?.publishPostParam?.id).toBe(card().id);
  },
);

test("a tap on collect shows at once and is sent once, however late or lost the answer", async () => {
  const logic = await loaded();
  transport.pauses = [0];
  // The held request never gets to the backend, but the hold is lifted after it, so a repeat of
  // the request would go through.
  const lost = hold(COLLECT, { arrives: false });
  const done = logic.onTapCollect.run();
  // A second tap while the first is under way must not count; otherwise collected would be back at
  // 0.
  void logic.onTapCollect.run();
  expect(logic.collected).toBe(1);
  await settled();
  expect(lost.asked).toMatchObject([{ status: 1, type: 2, positionId: card().postId }]);
  lost.release("offline");
  await done;
  expect([logic.collected, card().collected, VelmoraToast.text]).toEqual([1, 1, ""]);

  const late = hold(COLLECT);
  void logic.onTapCollect.run();
  // Closed before the answer, yet the card still has to take the change over.
  logic.page.close();
  late.release();
  await eventually(() => expect(card().collected).toBe(0));
});

test("a reply that was asked for before a tap does not take the tap back", async () => {
  const answer = hold(OPEN);
  const logic = await open();
  // The request has to be out before the tap. Its reply then still says collected 0, the older
  // state, which must not overwrite the 1 shown since the tap.
  await eventually(() => expect(answer.asked).toHaveLength(1));
  await logic.onTapCollect.run();
  answer.release();
  await eventually(() => expect(logic.detail.value?.publishPostParam?.collected).toBe(0));
  expect(logic.collected).toBe(1);
});

test("the same post open twice: each page has its own logic, and both show what was done to the post", async () => {
  const below = await loaded();
  // Moves on from the first page, so that the card can open the same post again above it.
  below.jumpRecruiterPostList();
  const above = await loaded();
  expect(above).not.toBe(below);
  await above.onTapCollect.run();
  above.page.close();
  await settled();
  expect([below.collected, below.page.isOpen]).toEqual([1, true]);
});

test("a post is marked as not interesting with a reason, and the mark is taken back at once", async () => {
  const logic = await loaded();
  // null is a dialog closed without a choice, which leaves neither mark nor toast.
  for (const reason of [null, "薪资不匹配"]) {
    const done = logic.showInappropriateDialog();
    await settled();
    navigator.top?.close(reason);
    await done;
    expect([logic.inappropriate, VelmoraToast.text]).toEqual(reason ? [1, "提交成功"] : [0, ""]);
  }
  await eventually(() => expect(card().inappropriate).toBe(1));
  // With the mark set no dialog is waited for: the mark goes back to 0 and the page itself is on
  // top.
  await logic.showInappropriateDialog();
  await settled();
  expect([logic.inappropriate, card().inappropriate, navigator.top]).toEqual([0, 0, logic.page]);
});

test("a post that was waved away in the feed comes back there, once that is taken back on its page from a chat", async () => {
  // Kept in a variable, because the post leaves the feed below and card() would then give another
  // one.
  const [post] = feed.rows;
  const end = followAvoided(() => void feed.refreshSilently());
  await CorrelationApi.savaInappropriate(1, InappropriateType.post, { positionId: post!.id });
  await feed.refresh();
  const ids = () => feed.rows.map(({ id }) => id);
  expect(ids()).not.toContain(post!.id);
  const logic = await loaded(post, true);
  // On a page opened from a chat the first goOn takes the mark back and stays; the second closes
  // the page.
  logic.goOn();
  await eventually(() => expect(ids()).toContain(post!.id));
  expect([logic.inappropriate, logic.page.isOpen]).toEqual([0, true]);
  logic.goOn();
  expect(logic.page.isOpen).toBe(false);
  end();
});

test("the chat is opened with the recruiter and the post; whoever has talked goes on with the talk", async () => {
  const logic = await loaded();
  logic.jumpToChat();
  const { id, belonger, outName, userName } = card();
  expect(navigator.page).toMatchObject({
    name: "/jobhunter/chat/chat_view",
    arguments: {
      arg: {
        targetUserId: belonger,
        targetHxId: userName,
        targetName: outName,
        publishPostId: id,
        chatSessionId: null,
      },
    },
  });
  expect(logic.communicated).toBe(0);
  // The message is sent past the chat page. Once the chat is closed, the post's page below has to
  // learn that a talk has begun.
  const address = { from: null, resumeId: null, publishPostId: id, targetUserIds: [], to: [userName ?? ""] };
  expect(await ChatApi.sendTextMessage("您好", address)).toMatchObject({ isSuccess: true });
  navigator.page?.close();
  await eventually(() => expect(logic.communicated).toBe(1));
});

test("the shared card leads to the post in the mini-program", async () => {
  // The outcome "saved" given here is what leads to the toast 图片已保存.
  const shared = vi.spyOn(wechat, "shareMiniProgram").mockResolvedValue("saved");
  const logic = await loaded();
  await logic.share.run();
  // An unknown distance goes into the path as the word null.
  const path = `/subpackPage/index/job_detail/index?bossuserid=${card().belonger}&postId=${card().id}&distance=null`;
  expect([shared.mock.calls[0]?.[0].path, VelmoraToast.text]).toEqual([path, "图片已保存"]);
});

test("a post without its number or recruiter is never asked for", async () => {
  const answer = hold(OPEN);
  // With nothing but an id no request goes out, so the detail stays "idle" and does not count as
  // failed.
  const logic = await open(new PostInfoModel({ id: 5 }));
  await settled();
  expect([answer.asked, logic.detail.state, logic.post.id, logic.post.status]).toEqual([[], "idle", 5, null]);
});

// 1 to 7 stand for Monday to Sunday. In "6,7,9" the 9 is dropped and 周六日 remains; "0" leaves no
// day at all, and the x in "1,x" makes the whole text 不限.
test.each([
  [null, "不限"],
  ["0", "不限"],
  ["1,2,3,4,5", "周一二三四五"],
  ["6,7,9", "周六日"],
  ["1,x", "不限"],
])("working days %s are %s", (workDays, text) => {
  expect(workDaysOf(new PostInfoModel({ workDays }))).toBe(text);
});

test("stored periods count only for a post with fixed hours", () => {
  // Mode 1 with a period shows it. Mode 2 passes over the stored period, and an empty list has
  // none to show, so both give 不限.
  const post = PostInfoModel.fromJson({ workTimeMode: 1, workTimes: [{ startTime: "08:00", endTime: "12:00" }] });
  expect([post, post.with({ workTimeMode: 2 }), post.with({ workTimes: [] })].map(workTimesOf)).toEqual([
    ["08:00-12:00"],
    ["不限"],
    ["不限"],
  ]);
});
