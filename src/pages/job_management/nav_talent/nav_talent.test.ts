/*
 * Runs the talents tab's logic against a sample backend and checks what holds while posts,
 * filters, orders and talents change. Each test signs in afresh and gets its logic from open(),
 * which waits until the feeds have been made from the posts. Changes then arrive as they do in the
 * app: through the event bus, a chosen filter, the sorting page or a new index.
 */
import { beforeEach, expect, test } from "vitest";
import { EventBusController, UpdateOwnPostsEvent, UpdateTalentEvent } from "@/common/event_model";
import { RoleType } from "@/common/role_type";
import { StorageManager } from "@/common/storage";
import { DefaultModel } from "@/model/default_model";
import { PostFilterSelectModel } from "@/model/post_filter_select_model";
import { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { answerOnce, choose, holdAnswer, openLogic, reach, settled, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { PositionSortLogic } from "../posts/position_sort/position_sort_logic";
import { NavTalentLogic } from "./nav_talent_logic";

const POSTS = "getListByUserIdSort";
const TALENTS = "getListByScore";

beforeEach(async () => {
  await signIn(startApp(), "13803160001", RoleType.Recruitment);
});

/** The recruiter's open posts are these from now on. */
async function publish(logic: NavTalentLogic, ...ids: number[]) {
  // The answer has to be in place before the event is fired, since the event is what makes the
  // list load again.
  answerOnce(POSTS, () => Response.json({ code: 200, data: ids.map((id) => new ListByUserIdSort({ id }).toJson()) }));
  EventBusController.eventBus.fire(new UpdateOwnPostsEvent());
  await eventually(() => expect(logic.feeds.map(({ post }) => post.id)).toEqual(ids));
}

async function open() {
  const logic = openLogic(NavTalentLogic);
  await logic.posts.load();
  // More than three feeds are awaited because the tests take three ids apart and use them as
  // distinct posts.
  await eventually(() => expect(logic.feeds.length).toBeGreaterThan(3));
  return { logic, ids: logic.feeds.map(({ post }) => post.id!) as [number, number, number, ...number[]] };
}

test("a post keeps its talents and order wherever it stands, and stays the one that is looked at", async () => {
  const { logic, ids } = await open();
  const [first, second, third] = ids;
  logic.index = 1;
  const feed = logic.current!;
  await feed.ask({ latest: true });
  const { rows } = feed.talents;
  expect(rows.length).toBeGreaterThan(0);

  // The second post moves from place 1 to 2, then to 1 beside an unknown post 999, then to 0 on
  // its own. Feeds are matched by post id, so the same feed object must survive with its rows and
  // its order.
  for (const posts of [[third, first, second], [999, third, second, first], [second]]) {
    await publish(logic, ...posts);
    expect([logic.current, logic.index]).toEqual([feed, posts.indexOf(second)]);
    expect([feed.talents.rows, feed.wishes.latest]).toEqual([rows, true]);
  }
  // When the chosen post goes, its old index is kept but capped at the last feed: index 1 of
  // [first, second, third] becomes index 1 of [first, third], which is third. An empty list caps
  // it at -1, where there is no feed, so current is null. From null the index counts as 0, and the
  // next list begins with its first post.
  await publish(logic, first, second, third);
  await publish(logic, first, third);
  expect(logic.current?.post.id).toBe(third); // the one that has taken its place
  await publish(logic);
  expect(logic.current).toBeNull();
  await publish(logic, first);
  expect(logic.current?.post.id).toBe(first);
});

test("one filter holds for every post, and another post begins in the usual order", async () => {
  const { logic } = await open();
  const [feed, other] = logic.feeds as [NavTalentLogic["feeds"][0], NavTalentLogic["feeds"][0]];
  await other.talents.refresh();
  const education = new DefaultModel({ code: 5, name: "本科" });
  await choose(logic.showFilter, new PostFilterSelectModel({ education }));
  // A filter asks only the current feed again. This one keeps its old rows until it is looked at,
  // when the index setter notices that its filter is not the shared one.
  expect(other.talents.state).toBe("ready"); // nobody looks at it
  await feed.ask({ latest: true });
  logic.index = 1;
  await eventually(() => expect(other.talents.state).toBe("ready"));
  for (const { talents } of [feed, other]) {
    expect(talents.rows.length).toBeGreaterThan(0);
    // A talent without a maxBackground counts as 0 here, so it would fail the check as well.
    expect(talents.rows.filter(({ maxBackground }) => (maxBackground ?? 0) < 5)).toEqual([]);
  }
  expect(logic.current!.wishes.latest).toBeFalsy();
  logic.index = 0;
  // Going back to a feed that was in the latest order resets it and asks again. The setter does
  // not wait for the reply, hence "loading" straight after the assignment.
  expect([logic.current, feed.wishes.latest, feed.talents.state]).toEqual([feed, false, "loading"]);
});

test("a new order of the posts begins with its first one", async () => {
  const { logic, ids } = await open();
  logic.index = 2;
  // Not awaited yet, since it only finishes once the sorting page, reached in the next line, has
  // saved and closed.
  const sorting = logic.sortPosts();
  const { posts, move, savePostSort } = await reach(PositionSortLogic);
  await posts.load();
  move(1, 0);
  await savePostSort.run();
  await sorting;
  expect([logic.current!.post.id, logic.index]).toEqual([ids[1], 0]);
});

test("a filter that is not confirmed changes nothing, nor does a reply that a newer choice has overtaken", async () => {
  const { logic } = await open();
  const feed = logic.current!;
  await feed.talents.refresh();
  const { rows } = feed.talents;
  await choose(logic.showFilter, null);
  // toBe compares the array itself, so even a reload with equal rows would fail.
  expect(feed.talents.rows).toBe(rows);

  // The first request is held back while a second one is asked and answered. Releasing the older
  // reply afterwards must leave the newer rows in place.
  const release = holdAnswer(TALENTS);
  const late = feed.ask({ latest: true });
  await settled();
  await feed.ask({ latest: false });
  const order = feed.talents.rows.map(({ id }) => id);
  release();
  await late;
  expect([feed.talents.rows.map(({ id }) => id), order]).toEqual([order, rows.map(({ id }) => id)]);
});

test("what is done about a talent shows in every post's list that it is meant for", async () => {
  const { logic, ids } = await open();
  const [a, b] = logic.feeds as [NavTalentLogic["feeds"][0], NavTalentLogic["feeds"][0]];
  await a.talents.refresh();
  const talent = a.talents.rows.find(({ isFirstChat }) => isFirstChat)!;
  // Puts the same person into the second list under that list's own post, so that one event can be
  // watched in both.
  b.talents.add(talent.with({ positionId: ids[1] }));
  const listed = () =>
    [a, b].map(({ talents }) => talents.rows.find(({ userId }) => userId === talent.userId)?.isFirstChat);
  const tell = (change: UpdateTalentEvent["change"]) => {
    EventBusController.eventBus.fire(new UpdateTalentEvent(talent.userId!, change));
    return settled();
  };
  await tell({ isFirstChat: false });
  expect(listed()).toEqual([false, false]);
  // With a post id the talent leaves only that post's list, and the other still shows false.
  // Position 0 stands for all posts, so the next call empties both.
  await tell({ inappropriate: 1, positionId: ids[0] });
  expect(listed()).toEqual([undefined, false]);
  await tell({ inappropriate: 1, positionId: 0 });
  expect(listed()).toEqual([undefined, undefined]);
});

test("the notices run until they are closed, which holds until the app starts anew", async () => {
  // The notices are asked for in onInit only while this flag is set, so it must be set before the
  // logic opens.
  StorageManager.setShowNoticeViolation(true);
  // Those of the sample are of the day on which the tests began.
  const notices = ["0003", "0007"].map((phone) => ({ phone, reason: "收取费用", result: "永久封禁" }));
  answerOnce("/system/violation/notice", () => Response.json({ code: 200, data: notices }));
  const { logic } = await open();
  await eventually(() => expect(logic.noticeText).toMatch(/^尾号 0003 因 收取费用 被 永久封禁 {5}尾号 0007 /));
  logic.closeMarqueeView();
  // A second logic reads the flag that closing has cleared, so it never asks and its text stays
  // empty.
  const again = openLogic(NavTalentLogic);
  await settled();
  expect([logic.noticeText, again.noticeText]).toEqual(["", ""]);
});
