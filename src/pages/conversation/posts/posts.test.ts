/*
 * Tests the post lists of the conversation pages: waving a post away has to take it out of the
 * lists that hold it, and the chosen tab has to follow its expectation. Each test begins with a
 * fresh app and a signed-in user. The ResumeController found there is shared with NewPostLogic, so
 * a test changes the tabs by writing the controller's expectations.
 */
import { beforeEach, expect, test } from "vitest";
import { ResumeController } from "@/controller/resume_controller";
import { find } from "@/core/navigator";
import { JobExpectationModel } from "@/model/job_expectation_model";
import { MessageApi } from "@/net/apis/message_api";
import { answerOnce, choose, openLogic, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { CheckLogic, ConcernLogic } from "./interest_logic";
import { NewPostLogic } from "./new_post_logic";

let own: ResumeController;

beforeEach(async () => {
  await signIn(startApp(), "13903160001");
  own = find(ResumeController);
});

test("a post that is waved away leaves both lists; a talk in which both have written stays where it is", async () => {
  const { list } = openLogic(ConcernLogic);
  const { posts } = openLogic(CheckLogic).list;
  await Promise.all([list.posts.refresh(), posts.refresh()]);
  // Asks the server for the talks filed as not interesting and gives the user ids of their
  // partners, to be compared with a post's belonger.
  const aside = async () => {
    const { responseData } = await MessageApi.getMessageList(1, { msgType: "notInterested" });
    return responseData?.sessionList?.records?.map(({ targetUserId }) => targetUserId);
  };
  // Matched by belonger and not by post id, because the two lists may hold different posts of the
  // same person.
  const post = list.posts.rows.find(({ belonger }) => posts.rows.some((other) => other.belonger === belonger))!;

  // The first attempt is refused with code 500, so the post has to stay in the list; the second
  // one gets through and removes it.
  answerOnce("/doInappropriate", () => Response.json({ code: 500, msg: "稍后再试" }));
  await choose(() => list.showInappropriateDialog.run(post), "薪资不匹配");
  expect(list.posts.rows).toContain(post);
  await choose(() => list.showInappropriateDialog.run(post), "薪资不匹配");
  await eventually(() => expect(list.posts.rows).not.toContain(post));
  await posts.refreshSilently();
  expect(posts.rows.map(({ id }) => id)).not.toContain(post.id);
  expect(await aside()).not.toContain(post.belonger);
});

test("the tab stays with its expectation; two for the same work show the same posts", async () => {
  // The first load fails offline; the second, on the same logic, has to recover and bring the
  // expectations.
  answerOnce("/getJobExpectationList", () => Promise.reject(new TypeError("offline")));
  own.jobExpectationList = [];
  const logic = openLogic(NewPostLogic);
  await logic.getJobExpectationList.load();
  expect(logic.getJobExpectationList.state).toBe("failed");
  await logic.getJobExpectationList.load();
  const [first] = logic.expectations;
  // The second differs in id alone and must share the first one's list; the third has another
  // jobType and needs a list of its own.
  const second = first!.with({ id: 1 });
  const third = first!.with({ id: 2, jobType: 1 });

  own.jobExpectationList = [first!, second, third];
  expect(logic.listOf(second)).toBe(logic.listOf(first!));
  expect(logic.listOf(third)).not.toBe(logic.listOf(first!));
  // Index 2 is the third expectation. When the first is dropped, the third moves to place 1 and
  // the index follows it; when the third goes as well, the index falls back to 0.
  logic.index = 2;
  own.jobExpectationList = [second, third];
  expect(logic.index).toBe(1);
  own.jobExpectationList = [second];
  expect(logic.index).toBe(0);
});

test("a post that is waved away leaves the lists of all categories", async () => {
  const logic = openLogic(NewPostLogic);
  const { postId } = own.jobExpectationList[0] ?? { postId: 60402 };
  const lists = [postId, 0].map((postId) => logic.listOf(new JobExpectationModel({ postId })));
  await Promise.all(lists.map(({ posts }) => posts.refresh()));
  const [post] = lists[0]!.posts.rows;
  // The post may stand on a later page of the second list, so pages are added until it turns up.
  // It has to be somewhere in that list, or the loop would not end.
  while (!lists[1]!.posts.rows.some(({ id }) => id === post!.id)) await lists[1]!.posts.loadMore();
  await choose(() => lists[0]!.showInappropriateDialog.run(post!), "薪资不匹配");
  // Neither list is refreshed before this check, so the removal itself must have reached both.
  for (const { posts } of lists) expect(posts.rows.map(({ id }) => id)).not.toContain(post!.id);
});
