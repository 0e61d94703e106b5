/*
 * Follows a recharge from the choice of an amount to the page the user ends on. The first test
 * covers products that fail to load and coins credited while the payment page is open; the second
 * covers where a successful recharge leads.
 */
import { expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { answerOnce, choose, reach, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { moveCoins } from "../../../../backend/coins/coins";
import { PropRechargeLogic } from "./prop_recharge_logic";

const HOME = "/jobhunter/home";
const MALL = "/job_management/me/propMall";
const INVITATION = "/job_management/me/favorite_talent"; // any page will do

test("the chosen amount is paid for, and what has been credited meanwhile is seen", async () => {
  const backend = startApp();
  const { userInfo } = await signIn(backend, "13903160001");
  void navigator.reset(HOME);
  void navigator.open("/jobhunter/prop/prop_recharge");
  const { amounts, balance, recharge } = await reach(PropRechargeLogic);
  answerOnce("/api/product/list", () => Response.json({ code: 500, msg: "系统繁忙" }));
  await amounts.products.load();
  expect(amounts.products.state).toBe("failed");
  // Running it with failed products loads them once more. The purchase itself is left with null,
  // so the page stays open.
  await choose(recharge.run, null); // which asks for them again

  expect([amounts.chosen!.price, amounts.isExpanded]).toEqual([6, false]);
  amounts.expand();
  amounts.choose(4);
  const paying = recharge.run();
  // The payment page gets the product with its price in yuan.
  await eventually(() => expect(navigator.top!.args).toEqual({ propId: 4, title: "68岚豆", price: 68, needed: null }));
  moveCoins(backend, userInfo!.userId!, 68, "deposit");
  // It is closed without a result, so to this page nothing was bought, although the coins have
  // arrived on the backend.
  navigator.top!.close();
  await paying;
  // The 68 credited meanwhile come on top of the 20 that were there.
  await eventually(() => expect(balance.value).toBe(88));
  // The chosen amount survives the reload that follows when the page is uncovered.
  expect([navigator.top!.name, amounts.chosen!.price]).toEqual(["/jobhunter/prop/prop_recharge", 68]);
});

test.each([[MALL], [INVITATION], [MALL, INVITATION]] as const)(
  "after a recharge the user is back on %s",
  async (...below) => {
    await signIn(startApp(), "13803160001", RoleType.Recruitment);
    void navigator.reset(HOME);
    for (const name of below) void navigator.open(name);
    void navigator.open("/job_management/landou_recharge");
    const { amounts, recharge } = await reach(PropRechargeLogic);
    await amounts.products.load();
    // Answering with true stands for a finished payment. The recharge page then closes itself,
    // leaving the layers as they were before it opened.
    await choose(recharge.run, true);
    expect([navigator.layers.map(({ name }) => name), VelmoraToast.text]).toEqual([[HOME, ...below], "充值成功"]);
  },
);
