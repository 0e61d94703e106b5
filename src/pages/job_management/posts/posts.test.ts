/*
 * Tests the logic behind the recruiter's post list, post page and sorting page against a test
 * backend that starts anew for each test. The tests act through the tasks of the logic, or change
 * the backend's world directly, and then wait until the lists or the open page show the result.
 * Where an answer has to fail or come late, a single call is replaced or held back.
 */
import { beforeEach, expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { PublishPostManagerListModelRows } from "@/model/recruit_talent/publish_post_manager_list_model";
import { PropApi } from "@/net/apis/prop_api";
import { PostStatus } from "@/shared/codes";
import {
  answerOnce,
  choose,
  goOnline,
  holdAnswer,
  openLogic,
  settled,
  signIn,
  startApp,
  type TestBackend,
} from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { deskEntries } from "../../../../backend/testing";
import { PositionSortLogic } from "./position_sort/position_sort_logic";
import { PublishPostInfoLogic } from "./publish_post_info/publish_post_info_logic";
import { PublishPostListLogic } from "./publish_post_list/publish_post_list_logic";

let backend: TestBackend;
beforeEach(async () => {
  backend = startApp();
  await signIn(backend, "13803160001", RoleType.Recruitment);
});

/**
 * Rejects with a TypeError, as fetch does when the network fails.
 */
const offline = () => Promise.reject(new TypeError("offline"));
/** The list with all its tabs seen, and a page of one of its posts above it. */
async function openPost() {
  const list = openLogic(PublishPostListLogic);
  // Each tab keeps its own list, so the four are loaded before anyone asks which of them holds the
  // post.
  await Promise.all(list.tabs.map(({ posts }) => posts.refresh()));
  const data = list.tabs[1].posts.rows[0]!;
  // One answer for each tab, in the order 全部, 开放中, 审核失败, 已关闭; an open post gives [true, true,
  // false, false].
  const ids = () => list.tabs.map(({ posts }) => posts.rows.some(({ id }) => id === data.id));
  return { list, data, ids, info: openLogic(PublishPostInfoLogic, { data }) };
}

test("a post that is closed, opened or refused by the reviewers moves to its tab at once", async () => {
  const { data, ids, info } = await openPost();
  expect(ids()).toEqual([true, true, false, false]);
  // The second argument answers the confirmation: a no leaves the page open and the post as it
  // was.
  await choose(info.closePost.run, false);
  expect(info.page.isOpen).toBe(true);
  await choose(info.closePost.run, true);
  expect(await info.page.result).toBe(true);
  await eventually(() => expect(ids()).toEqual([true, false, false, true]));

  // With a closed row the same task takes its opening branch, which asks nothing, so a plain run
  // is enough.
  const again = openLogic(PublishPostInfoLogic, { data: data.with({ status: PostStatus.CLOSED }) });
  await again.closePost.run();
  await eventually(() => expect(ids()).toEqual([true, true, false, false]));

  await goOnline();
  // The refusal happens in the backend, so the list hears of it from a notice and not from this
  // page's event.
  backend.world.market.posts.get(data.id!)!.awaitsReview = true;
  deskEntries(backend, "posts")[0]!.press("驳回");
  backend.store.commit();
  await eventually(() => expect(ids()).toEqual([true, false, true, false]));
});

test("whoever was away for long finds their post paused, and one tap opens it again", async () => {
  const { list, data, ids } = await openPost();
  const post = backend.world.market.posts.get(data.id!)!;
  // A paused post is a closed one with a mark, so it shows under 全部 and 已关闭.
  Object.assign(post, { status: PostStatus.CLOSED, isPaused: true });
  backend.store.commit();
  await Promise.all(list.tabs.map(({ posts }) => posts.refresh()));
  const row = () => list.tabs[0].posts.rows.find(({ id }) => id === data.id)!;
  expect([row().isPaused, ids()]).toEqual([true, [true, false, false, true]]);
  await list.reopen.run(row());
  await eventually(() => expect([row().isPaused, ids()]).toEqual([false, [true, true, false, false]]));
});

test("a post's page tells what has come of it, also where its list knows no more than its number", async () => {
  const { data, info } = await openPost();
  info.page.close();
  // The count rises after the list was loaded, so the higher number can come only from the page's
  // own request.
  backend.world.market.posts.get(data.id!)!.interested += 1;
  // This row carries nothing but its id, which leaves the page no counts to fall back on.
  const { detail } = openLogic(PublishPostInfoLogic, { data: new PublishPostManagerListModelRows({ id: data.id }) });
  await detail.load();
  const { lookCount, interactCount, interestedCount } = data;
  expect(detail.value).toMatchObject({ lookCount, interactCount, interestedCount: interestedCount! + 1 });
});

test("a post is edited once it is there, by the editor of its kind", async () => {
  const { info } = await openPost();
  // The first failure leaves the detail failed; the second meets the retry that toEditPost makes
  // itself. The editor stays shut until a later run gets a real answer.
  answerOnce("getPublishPost", offline);
  await info.detail.load();
  answerOnce("getPublishPost", offline);
  await info.toEditPost.run();
  expect(navigator.page).toBe(info.page);

  await info.toEditPost.run();
  const { type } = info.detail.value!.publishPostParam!;
  expect(navigator.page).toMatchObject({
    name: `/job_management/talent/post_edit_${type === 0 ? "full" : "part"}`,
    args: { data: info.detail.value },
  });
  expect(info.page.isOpen).toBe(false);
});

test("a post that an exposure card shows can't be edited, as whoever tries reads at once", async () => {
  const { data } = await openPost();
  const info = openLogic(PublishPostInfoLogic, { data });
  // Picks an exposure card of which at least one is left, so that it can be put on the post.
  const bundle = backend.world.props.bundles.look().find(({ kind, num }) => kind === "EXPOSURE" && num > 0)!;
  expect((await PropApi.saveProp(bundle.id, "EXPOSURE", data.id)).isSuccess).toBe(true);
  // The card is known to the page only through its detail, so this load has to come after the card
  // was saved.
  await info.detail.load();
  await info.toEditPost.run();
  expect([navigator.page, VelmoraToast.text]).toEqual([info.page, "该职位正在使用曝光卡，使用结束前无法编辑"]);
});

test("an order is saved as it was laid, and never before it has loaded", async () => {
  const logic = openLogic(PositionSortLogic);
  // With the order not loaded, saving has to leave the page open and say nothing.
  answerOnce("getListByUserIdSort", offline);
  await logic.posts.load();
  await logic.savePostSort.run();
  expect([logic.page.isOpen, VelmoraToast.text]).toEqual([true, ""]);

  await logic.posts.load();
  logic.move(0, 2);
  const order = logic.posts.value!.map(({ id }) => id);
  // Holding the answer keeps the first save waiting while the second run arrives, as with a double
  // tap.
  const release = holdAnswer("savePostSort");
  const saved = Promise.all([logic.savePostSort.run(), logic.savePostSort.run()]);
  await settled();
  release();
  await saved;
  expect(await logic.page.result).toEqual({ isRefreshTabData: true });

  // A newly opened page reads the order from the backend, which shows that it was stored and not
  // just kept in the first logic.
  const next = openLogic(PositionSortLogic);
  await next.posts.load();
  expect(next.posts.value!.map(({ id }) => id)).toEqual(order);
});
