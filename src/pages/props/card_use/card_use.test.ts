/*
 * Drives the logic of both card-use pages through a started app and a test backend, without
 * rendering a view. Each test opens a page by its path, waits until its logic is reachable and
 * runs its tasks, with the answer to each question given in advance. What counts afterwards is
 * which pages are left, what the last toast said and, for chat cards, how many the backend still
 * has.
 */
import { beforeEach, expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator, scripts } from "@/core/navigator";
import { PostApi } from "@/net/apis/post_api";
import { PropApi } from "@/net/apis/prop_api";
import { PropState } from "@/shared/prop_kind";
import { answerOnce, choose, loseAnswer, reach, signIn, startApp, type TestBackend } from "@/testing/app";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { cardKind } from "../cards";
import { ChatCardUseLogic } from "./chat_card_use_logic";
import { ExposureCardUseLogic } from "./exposure_card_use_logic";

const HOME = "/jobhunter/home";
const MALL = "/job_management/me/propMall";
const LIST = "/job_management/prop/list";

let backend: TestBackend;
beforeEach(async () => {
  backend = startApp();
  await signIn(backend, "13803160001", RoleType.Recruitment);
  void navigator.reset(HOME);
});

/**
 * Asks the backend anew on each call, so the count is what the server holds and not what a page
 * remembers.
 */
const unused = async (kind: "CHAT" | "EXPOSURE") =>
  (await PropApi.getMyProps(PropState.unused)).responseData!.find((card) => cardKind(card) === kind)!;
const pages = () => navigator.layers.map(({ name }) => name);

// Four tries take one card. A no ends the first and a missing next page the second, both before
// anything is sent; the third loses its answer, and the fourth finishes without taking another.
// With 3 cards at the start, 2 are left.
test("a chat card is put to use once, also when the answer gets lost, and only after a yes, with the next page at hand", async () => {
  const card = await unused("CHAT");
  void navigator.open("/job_management/prop_chat_use", { card });
  const logic = await reach(ChatCardUseLogic);
  await choose(logic.use.run, false);
  const { patience } = scripts;
  scripts.patience = 0; // the next page doesn't come
  await choose(logic.use.run, true);
  // The tests share this setting, so it goes back before the next try, which needs the page to
  // load.
  scripts.patience = patience;
  expect(VelmoraToast.text).toContain("页面加载失败");
  expect(await unused("CHAT")).toMatchObject({ num: card.num });
  loseAnswer("/prop/activate");
  await choose(logic.use.run, true);
  expect(logic.page.isOpen).toBe(true);
  await choose(logic.use.run, true);
  // The success page has replaced the one for using the card, so going back from it leads home.
  expect(pages()).toEqual([HOME, "/job_management/prop_use_success"]);
  expect(await unused("CHAT")).toMatchObject({ num: card.num! - 1 });
});

test("who goes back while a card is put to use reads that it was", async () => {
  const card = await unused("CHAT");
  void navigator.open("/job_management/prop_chat_use", { card });
  const logic = await reach(ChatCardUseLogic);
  // Closes the page after the request has gone out but before its answer arrives. The logic then
  // finds its page closed and shows a toast instead of opening the success page over whatever the
  // user has gone to.
  answerOnce("/prop/activate", (pass) => {
    logic.page.close();
    return pass();
  });
  await choose(logic.use.run, true);
  expect([pages(), VelmoraToast.text]).toEqual([[HOME], "使用成功"]);
});

test("where a chat needs a card, the page closes once one is at work", async () => {
  void navigator.open("/job_management/prop_chat_use_select");
  const logic = await reach(ChatCardUseLogic);
  await logic.use.run();
  expect(VelmoraToast.text).toBe("请选择道具"); // they have not come yet
  await logic.cards.load();
  expect(logic.cards.value!.map(({ propType }) => propType)).toEqual([2]);
  await choose(logic.use.run, true);
  expect([pages(), VelmoraToast.text]).toEqual([[HOME], "使用成功"]);
});

// With the mall below, the way back goes right down to it and drops the list on top; without a
// mall only the page itself closes, and the list stays.
test.each([
  [
    [MALL, LIST],
    [HOME, MALL],
  ],
  [[LIST], [HOME, LIST]],
] as const)("an exposure card from %j is put to use for a post and leaves %j", async (below, left) => {
  for (const name of below) void navigator.open(name);
  const card = await unused("EXPOSURE");
  const [post, other] = (await PostApi.getListByUserIdSort()).responseData!;
  // Puts a card to work for the first post beforehand, so that the server refuses a second one for
  // it below.
  await PropApi.saveProp(card.id!, "EXPOSURE", post!.id);
  void navigator.open("/job_management/prop_exposure_use", { card });
  const logic = await reach(ExposureCardUseLogic);
  await logic.use.run();
  expect(VelmoraToast.text).toBe("请选择曝光职位");

  await choose(logic.changePost.run, post);
  await choose(logic.use.run, true);
  expect([logic.page.isOpen, VelmoraToast.text]).toEqual([true, "该职位正在使用曝光卡"]);
  await choose(logic.changePost.run, other);
  await choose(logic.use.run, true);
  expect([pages(), VelmoraToast.text]).toEqual([left, "曝光卡使用成功"]);
});
