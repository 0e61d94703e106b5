/*
 * Drives CardGoodsLogic against a backend whose world the tests can edit. A scenario starts the
 * app, signs in by phone, enters one of the two shops and waits for its goods. Purchases through
 * the API and changes to the backend's posts then set the scene, and the checks read the
 * navigator, the toast and the logic's getters. The last test needs no app, as it calls the
 * wording of the exposure card directly.
 */
import { expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { PropAssignModel } from "@/model/props/allocation_models";
import { MyPropModel } from "@/model/props/my_prop_model";
import { PropPayInfoModelRelation, PropPayInfoModelRelationCard } from "@/model/props/prop_pay_info_model";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";
import { PropApi } from "@/net/apis/prop_api";
import { choose, reach, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { DAY, day } from "../../../../backend/clock";
import { moveCoins } from "../../../../backend/coins/coins";
import { accountOf, goToMorning } from "../../../../backend/testing";
import { cards } from "../cards";
import { daysToShow } from "../days_shown";
import { CardGoodsLogic } from "./card_goods_logic";

const ADMINISTRATOR = "13803160001";
const RECRUITER = "13803160002";

/**
 * Starts the app anew on each call, and signs in before it enters the shop. Only the goods are
 * awaited here: the logic loads posts and owned cards without waiting, so tests that need them
 * poll with eventually.
 */
async function shopFor(phone: string, name: "/job_management/prop/chat" | "/job_management/prop/exposure") {
  const backend = startApp();
  await signIn(backend, phone, RoleType.Recruitment);
  void navigator.reset(name);
  const logic = await reach(CardGoodsLogic);
  await logic.goods.load();
  return { backend, logic };
}

test("an administrator buys any number of what is chosen, for no post", async () => {
  for (const [name, propType] of [
    ["/job_management/prop/chat", "CHAT"],
    ["/job_management/prop/exposure", "EXPOSURE"],
  ] as const) {
    const { logic } = await shopFor(ADMINISTRATOR, name);
    const [first, second] = logic.goods.value!;
    // Nothing is picked yet, so chosen falls back to the first of the goods.
    expect(logic.chosen).toBe(first);
    logic.count = 5;
    // Picking other goods after the count is set must leave the count at 5.
    logic.choose(second!.id);
    await logic.toBalancePay.run();
    // An administrator buys for the company, so no post is looked up and postId is null.
    expect(navigator.top!.args).toMatchObject({
      model: second!.with({ buyNum: 5 }),
      buyNum: 5,
      propType,
      postId: null,
    });
  }
});

test("anybody else buys an exposure card for one of their posts, the first unless they change it", async () => {
  const { backend, logic } = await shopFor(RECRUITER, "/job_management/prop/exposure");
  await eventually(() => expect(logic.post).not.toBeNull());
  const { post } = logic;
  // An answer of null keeps the post, as changePost then falls back to the id it had.
  await choose(logic.changePost.run, null);
  expect(logic.post).toBe(post);
  // Taken from the end of the list, as the shop offers the first free post by itself. With two or
  // more free posts the two differ.
  const other = (await granted(PostApi.getListByUserIdSort())).findLast(({ prop }) => !prop)!;
  await choose(logic.changePost.run, other);
  await logic.toBalancePay.run();
  expect(navigator.top!.args).toMatchObject({ buyNum: 1, postId: other.id });

  // With no posts left, post is null and toBalancePay stops at its first check. The posts needn't
  // be awaited below, since post is null before they load too.
  for (const { id } of backend.world.market.posts.look()) backend.world.market.posts.delete(id);
  void navigator.reset("/job_management/prop/exposure");
  const again = await reach(CardGoodsLogic);
  await again.goods.load();
  await again.toBalancePay.run();
  expect([navigator.page!.name, VelmoraToast.text]).toEqual(["/job_management/prop/exposure", "请选择曝光职位"]);
});

test("the shop leads to the cards that one has already", async () => {
  const { backend, logic } = await shopFor(ADMINISTRATOR, "/job_management/prop/exposure");
  await eventually(() => expect(logic.left).toBe(3));
  // Goes back after reading the page's name, so that the next call starts from the shop again.
  const leadsTo = () => {
    logic.useOwned();
    const { name } = navigator.page!;
    navigator.back();
    return name;
  };
  // The 3 cards are one entry of equal cards, so useOwned passes that entry straight to the page
  // that uses it.
  expect(leadsTo()).toBe("/job_management/prop_exposure_use");
  moveCoins(backend, accountOf(backend, ADMINISTRATOR).id, 1000, "deposit");
  await PropApi.payDirect({ productId: logic.chosen!.id, num: 1 }); // another kind than those
  // Reloads the owned cards, as the purchase went past the logic and left its count at 3.
  logic.onUncovered();
  // Now 3 + 1 = 4 cards in two entries. No single one can be passed on, so useOwned opens the list
  // instead.
  await eventually(() => expect(logic.left).toBe(4));
  expect(leadsTo()).toBe("/job_management/prop/list");
});

test("nobody pays for a second card while one works for the post, and another post is offered first", async () => {
  const { backend, logic } = await shopFor(RECRUITER, "/job_management/prop/exposure");
  await eventually(() => expect(logic.post).not.toBeNull());
  const { post } = logic;
  moveCoins(backend, accountOf(backend, RECRUITER).id, 1000, "deposit");
  // Naming the post puts the card to work for it at once, which the next visit must notice.
  await PropApi.payDirect({ productId: logic.chosen!.id, num: 1, postId: post!.id });

  void navigator.reset("/job_management/prop/exposure");
  const again = await reach(CardGoodsLogic);
  await again.goods.load();
  // Waits for the posts of the new logic; until they load, post is null.
  await eventually(() => expect(again.post).toMatchObject({ id: expect.any(Number), prop: false }));
  expect(again.post!.id).not.toBe(post!.id);
  // Only the id of the answer is kept. The post that toBalancePay checks comes from the logic's
  // own list, where the backend has marked it as in use.
  await choose(again.changePost.run, post!.with({ prop: true }));
  await again.toBalancePay.run();
  expect([navigator.top!.name, VelmoraToast.text]).toEqual(["/job_management/prop/exposure", "该职位正在使用曝光卡"]);
});

test("who picks a post that closes before the card's days are over hears of it before they pay", async () => {
  const { backend, logic } = await shopFor(RECRUITER, "/job_management/prop/exposure");
  // The clock is set first, because closeIn reckons the closing day from it.
  goToMorning(backend);
  await eventually(() => expect(logic.post).not.toBeNull());
  const { id } = logic.post!;
  const closeIn = async (days: number) => {
    // With 0 days the post closes today, with 2 the day after tomorrow.
    backend.world.market.posts.get(id!)!.endTime = day(backend.clock.now() + days * DAY);
    await choose(
      logic.changePost.run,
      (await granted(PostApi.getListByUserIdSort())).find((post) => post.id === id),
    );
    // The logic still holds the old closing day, so its posts are reloaded and awaited before
    // anything is paid for.
    logic.onUncovered();
    await eventually(() => expect(daysToShow(logic.post!)).toBe(days));
  };
  const { days } = logic.chosen!.relation![0]!.card!;
  // No day is left, so toBalancePay refuses with a toast and asks nothing.
  await closeIn(0);
  await logic.toBalancePay.run();
  expect([navigator.top!.name, VelmoraToast.text]).toEqual([
    "/job_management/prop/exposure",
    "该职位今天截止招聘，请先延后截止招聘时间",
  ]);
  // One day short of the card: for a card of 3 days the post has 2 left. That is allowed, but only
  // after a question; false stays in the shop and true goes on to pay.
  await closeIn(days! - 1);
  await choose(logic.toBalancePay.run, false);
  expect(navigator.top!.name).toBe("/job_management/prop/exposure");
  await choose(logic.toBalancePay.run, true);
  expect(navigator.top!.name).toBe("/jobhunter/prop/balance_pay");
});

// An exposure of 0 counts as no promise, so the wording falls back to the card's name and days.
test("a card that promises no number of people names none", () => {
  const { amount, goods, holds, stocks } = cards.EXPOSURE;
  const card = new PropPayInfoModelRelationCard({ days: 3, exposure: 0 });
  expect(goods.tile(card)).toEqual({ title: "曝光卡", count: 3 });
  expect(amount(new PropPayInfoModelRelation({ card })).props.children).toBe("共3天");
  expect(holds(new MyPropModel({ name: "曝光卡", days: 3, exposure: 0 }))).toBe("曝光卡*3天");
  // Here exposure is a string, and "0" is truthy, so a plain truth test would let it through.
  expect(stocks(new PropAssignModel({ exposure: "0" }))).toBe("曝光");
});
