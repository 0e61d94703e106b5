/*
 * Tests the talent search tab, the results page and the start of a chat with a found talent
 * against a test backend. A recruiter signs in to a fresh app before each test. Answers are
 * replaced with answerOnce or delayed with holdAnswer where the order or content of replies
 * matters, and the tests then wait for the feed's state before they read its rows.
 */
import { beforeEach, expect, test } from "vitest";
import { EventBusController, UpdateOwnPostsEvent } from "@/common/event_model";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import type { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { PostApi } from "@/net/apis/post_api";
import {
  answerOnce,
  choose,
  holdAnswer,
  openLogic,
  reach,
  settled,
  signIn,
  startApp,
  type TestBackend,
} from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { accountOf } from "../../../../backend/testing";
import { chatWithTalent, talentChat } from "../talents/talent_actions";
import { TalentFeed } from "../talents/talent_feed";
import { NavSearchLogic } from "./nav_search_logic";
import { SearchViewLogic } from "./search_view/search_view_logic";

const POSTS = "getListByUserIdSort";

let backend: TestBackend;
beforeEach(async () => {
  backend = startApp();
  await signIn(backend, "13803160001", RoleType.Recruitment);
});

test("the search begins with the first post, goes on with a chosen one, and with another once that is closed", async () => {
  const logic = openLogic(NavSearchLogic);
  const { feed } = logic;
  await eventually(() => expect(feed.talents.state).toBe("ready"));
  // The tab has moved on from the placeholder with id 0 to the recruiter's first own post.
  const first = feed.post;
  expect(first.id).toBeGreaterThan(0);
  // A post of the next id, made from the first one; the rows must come back with that id, which
  // proves that the feed asked again for it.
  const post = first.with({ id: first.id! + 1 });
  await choose(feed.choosePost.run, post);
  expect([feed.post, feed.talents.rows[0]?.positionId]).toEqual([post, post.id]);

  // The answer must be in place before the event is fired, because the event is what makes the app
  // ask for the posts again.
  const publish = async (posts: ListByUserIdSort[]) => {
    answerOnce(POSTS, () => Response.json({ code: 200, data: posts.map((post) => post.toJson()) }));
    EventBusController.eventBus.fire(new UpdateOwnPostsEvent());
    await settled();
  };
  // The chosen id is still listed, so the choice stays, but the feed takes over the new object and
  // with it the new name.
  await publish([first, post.with({ postName: "新名称" })]);
  await eventually(() => expect(feed.post.postName).toBe("新名称"));
  // The chosen post is gone, so the first one left takes its place.
  await publish([first]);
  await eventually(() => expect(feed.post.id).toBe(first.id));
  // With no posts at all the feed falls back to the entry for any post, which has id 0.
  await publish([]);
  await eventually(() => expect(feed.post).toMatchObject({ id: 0, postName: "不限职位" }));
});

test("hot keywords come page by page until the last one, and lead to what they find", async () => {
  const logic = openLogic(NavSearchLogic);
  const { hotPosts } = logic;
  await hotPosts.load();
  // One keyword and seven others: a page holds eight.
  const [keyword, ...others] = hotPosts.value?.list ?? [];
  expect(others).toHaveLength(7);
  while (hotPosts.value?.hasNextPage) await hotPosts.load();
  // A load replaces the page instead of adding to it, so the first keyword is no longer in the
  // list at the end.
  expect(hotPosts.value?.list?.map(({ id }) => id)).not.toContain(keyword?.id);

  logic.search(keyword?.name ?? "");
  const results = await reach(SearchViewLogic);
  await eventually(() => expect(results.feed.talents.state).toBe("ready"));
  // The results page takes over both the keyword and the post of the tab that opened it.
  expect([results.keyword, results.feed.post.id]).toEqual([keyword?.name, logic.feed.post.id]);
});

test("results keep their keyword with another order or post, and drop what an older one finds", async () => {
  const logic = openLogic(SearchViewLogic, { postId: 0, postName: "不限职位", key: "java" });
  const { feed } = logic;
  await eventually(() => expect(feed.talents.state).toBe("ready"));
  await choose(logic.showSortPicker, { isActiveFirst: true });
  await choose(feed.choosePost.run, feed.post);
  // "search" comes from the feed's creation, "key" from the page arguments and "activity" from the
  // sheet; asking with one of them, or with a post, must keep the others.
  expect(feed.wishes).toEqual({ search: true, key: "java", activity: true });
  expect(feed.talents.rows.length).toBeGreaterThan(0);

  // The first search is held back while the second is answered with nothing. When the older answer
  // is released at last, its rows must not replace the newer, empty result.
  const release = holdAnswer("getListByScore");
  logic.onSearch("三河");
  await settled();
  logic.onSearch("查无此人");
  await eventually(() => expect(feed.talents.state).toBe("empty"));
  release();
  await settled();
  expect([feed.talents.rows, feed.talents.state]).toEqual([[], "empty"]);
});

test("who has no post yet reads so before a chat card is bought or begun", async () => {
  for (const post of backend.world.market.posts.where("belonger", accountOf(backend, "13803160001").id))
    post.status = 0;
  backend.store.commit();
  const { page } = openLogic(NavSearchLogic);
  // Neither a purchase nor a chat page may open: the toast tells the reason and the recruiter
  // stays on the same page.
  await chatWithTalent().run(talentChat({ targetUserId: 1 }), { isMasked: true, hasTalked: false });
  expect([VelmoraToast.text, navigator.page]).toEqual(["请先发布职位", page]);
});

// Each row gives the words for the title, the wishes for the feed and the number of cards that the
// first chat must cost.
test.each([
  ["found by a search costs one", { search: true }, 1],
  ["shown for a post costs none", {}, 0],
])("a first chat with a talent who is %s of a chat card", async (_, wishes, cost) => {
  const [post] = (await PostApi.getListByUserIdSort()).responseData!;
  // The feed is built directly, as no page is needed to find a talent and start the chat.
  const feed = new TalentFeed(post!, wishes);
  await feed.talents.refresh();
  // The talent must be one who was not written to before, as the cost of a first chat is what is
  // measured.
  const talent = feed.talents.rows.find(({ isFirstChat }) => isFirstChat)!;
  // A function and not a value, so that the balance is read anew after the chat has begun.
  const left = () => backend.world.props.uses.where("userId", accountOf(backend, "13803160001").id)[0]!.left;
  const before = left();
  const { userId: targetUserId, userName: targetHxId, positionId: publishPostId } = talent;
  const chat = talentChat({ targetUserId, targetHxId, publishPostId });
  await chatWithTalent().run(chat, { isMasked: feed.isMasked(talent), hasTalked: false });
  expect([navigator.page?.name, before - left()]).toEqual(["/jobhunter/chat/chat_view", cost]);
});
