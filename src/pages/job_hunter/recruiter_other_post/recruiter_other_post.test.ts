/*
 * Runs the recruiter's list against a test backend: a first load without network must leave a list
 * that a refresh can still fill, and a tapped row must reach the next page.
 */
import { expect, test } from "vitest";
import { find, navigator } from "@/core/navigator";
import { PostInfoModel } from "@/model/post_info_model";
import { transport } from "@/platform/network/transport";
import { AppNavigator } from "@/routes/app_navigator";
import { settled, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { RecruiterOtherPostLogic } from "./recruiter_other_post_logic";

test("a recruiter's open posts are listed, also after a first try that failed; a tap opens one", async () => {
  const backend = startApp();
  await signIn(backend);
  const posts = backend.world.market.posts.look();
  const { belonger, id } = posts.find(({ status }) => status === 1)!;
  // Has to be in place before the page opens, because onInit loads at once.
  transport.fetch = () => Promise.reject(new TypeError("offline"));

  void AppNavigator.toRecruiterOtherPost(new PostInfoModel({ id, belonger }));
  await eventually(() => expect(navigator.peek(RecruiterOtherPostLogic)?.postList.state).toBe("failed"));
  const { postList, jumpPostDetail } = find(RecruiterOtherPostLogic);
  transport.fetch = backend.fetch;
  await postList.refresh();
  const open = posts.filter((post) => post.belonger === belonger && post.status === 1).map((post) => post.id);
  // Sorted on both sides, as the order isn't what is checked.
  expect(postList.rows.map((post) => post.id).sort()).toEqual(open.sort());

  jumpPostDetail(postList.rows[0]!);
  await settled();
  // toBe asks for the very object of the row, not an equal one.
  expect(navigator.page?.args.postInfo).toBe(postList.rows[0]);
});
