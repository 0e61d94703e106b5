import { beforeEach, expect, test } from "vitest";
import { UpdateOwnPostsEvent } from "@/common/event_model";
import { RoleType } from "@/common/role_type";
import { EventBusController } from "@/controller/event_bus_controller";
import type { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { answerOnce, choose, holdAnswer, openLogic, reach, settled, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { NavSearchLogic } from "./nav_search_logic";
import { SearchViewLogic } from "./search_view/search_view_logic";

const POSTS = "getListByUserIdSort";

beforeEach(async () => {
  await signIn(startApp(), "13803160001", RoleType.Recruitment);
});

test("the search begins with the first post, goes on with a chosen one, and with another once that is closed", async () => {
  const logic = openLogic(NavSearchLogic);
  const { feed } = logic;
  await eventually(() => expect(feed.talents.state).toBe("ready"));
  const first = feed.post;
  expect(first.id).toBeGreaterThan(0);
  const post = first.with({ id: first.id! + 1 });
  await choose(feed.choosePost.run, post);
  expect([feed.post, feed.talents.rows[0]?.positionId]).toEqual([post, post.id]);

  const publish = async (posts: ListByUserIdSort[]) => {
    answerOnce(POSTS, () => Response.json({ code: 200, data: posts.map((post) => post.toJson()) }));
    EventBusController.eventBus.fire(new UpdateOwnPostsEvent());
    await settled();
  };
  await publish([first, post.with({ postName: "新名称" })]);
  await eventually(() => expect(feed.post.postName).toBe("新名称"));
  await publish([first]);
  await eventually(() => expect(feed.post.id).toBe(first.id));
  await publish([]);
  await eventually(() => expect(feed.post).toMatchObject({ id: 0, postName: "不限职位" }));
});

test("hot keywords come page by page until the last one, and lead to what they find", async () => {
  const logic = openLogic(NavSearchLogic);
  const { hotPosts } = logic;
  await hotPosts.load();
  const [keyword, ...others] = hotPosts.value?.list ?? [];
  expect(others).toHaveLength(7);
  while (hotPosts.value?.hasNextPage) await hotPosts.load();
  expect(hotPosts.value?.list?.map(({ id }) => id)).not.toContain(keyword?.id);

  logic.search(keyword?.name ?? "");
  const results = await reach(SearchViewLogic);
  await eventually(() => expect(results.feed.talents.state).toBe("ready"));
  expect([results.keyword, results.feed.post.id]).toEqual([keyword?.name, logic.feed.post.id]);
});

test("results keep their keyword with another order or post, and drop what an older one finds", async () => {
  const logic = openLogic(SearchViewLogic, { postId: 0, postName: "不限职位", key: "java" });
  const { feed } = logic;
  await eventually(() => expect(feed.talents.state).toBe("ready"));
  await choose(logic.showSortPicker, { isActiveFirst: true });
  await choose(feed.choosePost.run, feed.post);
  expect(feed.wishes).toEqual({ search: true, key: "java", activity: true });
  expect(feed.talents.rows.length).toBeGreaterThan(0);

  const release = holdAnswer("getListByScore");
  logic.onSearch("三河");
  await settled();
  logic.onSearch("没有这样的人才");
  await eventually(() => expect(feed.talents.state).toBe("empty"));
  release();
  await settled();
  expect([feed.talents.rows, feed.talents.state]).toEqual([[], "empty"]);
});
