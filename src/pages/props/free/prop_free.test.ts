/*
 * Follows one activity through the test backend: a claim that comes too early, a friend's help, a
 * claim whose answer is lost, and a second visit that settles it.
 */
import { expect, test } from "vitest";
import { PropApi } from "@/net/apis/prop_api";
import { goOnline, loseAnswer, openLogic, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { deskEntries } from "../../../../backend/testing";
import { PropFreeLogic } from "./prop_free_logic";

test("a friend's help wins one refresh, however often it is claimed", async () => {
  const backend = startApp();
  const { userInfo } = await signIn(backend, "13903160001");
  await goOnline();
  const { assistances, bundles } = backend.world.props;
  // Adds up num over the user's bundles, so a refresh is counted whether it fills a bundle or
  // makes a new one.
  const refreshes = () => bundles.where("owner", `user/${userInfo!.userId!}`).reduce((sum, { num }) => sum + num, 0);
  const before = refreshes();
  const logic = openLogic(PropFreeLogic);
  await logic.activity.load();
  const { activityId } = logic.activity.value!;
  // Nobody has helped yet, so the claim is refused and the page stays open.
  await logic.claim.run();
  expect([VelmoraToast.text, logic.page.isOpen]).toEqual(["还没有好友助力", true]);

  const help = deskEntries(backend, "assistances")[0]!;
  expect(help.id).toBe(String(activityId));
  help.press("助力");
  backend.store.commit(); // and the page, which is still open, shows it
  await eventually(() => expect(logic.activity.value).toMatchObject({ activityId, helpers: [{}] }));
  // A lost answer leaves the activity's id in the preferences. The page opened next finds it there
  // and claims the same activity again before asking for any other, so it can tell of the prize
  // and close.
  loseAnswer("/getAssistancePrize/");
  await Promise.all([logic.claim.run(), logic.claim.run()]);
  logic.page.close();
  const again = openLogic(PropFreeLogic); // which finds out
  void again.activity.load();
  await eventually(() => expect(again.page.isOpen).toBe(false));
  expect([VelmoraToast.text, refreshes()]).toEqual(["领取成功", before + 1]);
  expect((await PropApi.getAssistance(activityId!)).isSuccess).toBe(false); // another claim
  expect([refreshes(), assistances.look().at(-1)?.id]).toEqual([before + 1, activityId]); // nor a new one begun
});
