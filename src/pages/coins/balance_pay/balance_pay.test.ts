import { expect, test } from "vitest";
import { navigator } from "@/core/navigator";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { answerOnce, holdAnswer, loseAnswer, reach, settled, signIn, startApp } from "@/testing/app";
import { consoleErrors } from "@/testing/console_errors";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { balanceOf, moveCoins } from "../../../../backend/coins/coins";
import { PaySuccessLogic } from "../pay_success/pay_success_logic";
import { BalancePayLogic } from "./balance_pay_logic";

const SUCCESS = "/jobhunter/prop/prop_use_success";

/** A job seeker, who has 20 岚豆, is about to buy refreshes for 5 each. */
async function open({ buyNum = 1 } = {}) {
  const backend = startApp();
  const { userInfo } = await signIn(backend, "13903160001");
  const userId = userInfo!.userId!;
  const model = (await granted(PropApi.getPropGoods("REFRESH"))).find(({ id }) => id === 2)!;
  void navigator.reset("/jobhunter/home");
  void navigator.open("/jobhunter/prop/resume_refresh");
  void navigator.open("/jobhunter/prop/balance_pay", {
    model,
    buyNum,
    propType: "REFRESH",
    postId: null,
    postName: null,
  });
  const logic = await reach(BalancePayLogic);
  await logic.count.load();
  await logic.amounts.products.load();
  return {
    logic,
    earn: (amount: number) => moveCoins(backend, userId, amount, "deposit"),
    balance: () => balanceOf(backend, userId),
    bought: () => backend.world.props.bundles.where("owner", `user/${userId}`).length,
  };
}

/** Pays, and leaves the checkout that opens with this answer; `meanwhile` it stands open. */
async function recharge({ pay }: BalancePayLogic, answer: true | null, meanwhile: () => void) {
  const paying = pay.run();
  await eventually(() => expect(navigator.top?.name).toBe("/jobhunter/prop/prop_pay"));
  meanwhile();
  navigator.top?.close(answer);
  await paying;
}

test("what the balance covers is bought once, also when the answer gets lost", async () => {
  const { logic, balance, bought } = await open();
  const before = bought();
  expect(logic).toMatchObject({ total: 15, discount: 3, deduction: 15, needPay: 0 });
  loseAnswer("/directBuy");
  await Promise.all([logic.pay.run(), logic.pay.run()]);
  expect(navigator.top).toBe(logic.page);
  await logic.pay.run();
  await reach(PaySuccessLogic);
  expect([navigator.top!.name, balance(), bought() - before]).toEqual([SUCCESS, 5, 1]);
});

test("who goes back while the purchase is on its way reads that it has gone through", async () => {
  const { logic, balance } = await open();
  const release = holdAnswer("/directBuy");
  const paying = logic.pay.run();
  await settled();
  logic.page.close();
  release();
  await paying;
  expect([VelmoraToast.text, balance()]).toEqual(["支付成功", 5]);
  expect(navigator.top!.name).not.toBe(SUCCESS);
});

test.each<[ending: string, paid: number, answer: true | null, needPay: number, isBought: boolean]>([
  ["enough", 25, true, 0, true],
  ["too little", 6, true, 19, false],
  ["left, and credited after all", 30, null, 0, false],
  ["left", 0, null, 25, false],
])("a recharge that ends with %s", async (_, paid, answer, needPay, isBought) => {
  const { logic, earn, balance, bought } = await open({ buyNum: 3 });
  const before = bought();
  expect(logic).toMatchObject({ total: 45, deduction: 20, needPay: 25 });
  await recharge(logic, answer, () => earn(paid));
  if (isBought) await reach(PaySuccessLogic);
  expect([navigator.top === logic.page, logic.needPay, bought() - before]).toEqual([!isBought, needPay, +isBought]);
  expect(balance()).toBe(isBought ? 0 : 20 + paid);
});

test("who has enough by now, from a payment of earlier, is not asked for money again", async () => {
  const { logic, earn, bought } = await open({ buyNum: 3 });
  const before = bought();
  earn(30);
  expect(logic.needPay).toBe(25); // as far as the page knows
  await logic.pay.run();
  await reach(PaySuccessLogic);
  expect(bought()).toBe(before + 1);
});

test("nothing is bought for somebody who has left", async () => {
  const { logic, earn, bought } = await open({ buyNum: 3 });
  const before = bought();
  await recharge(logic, true, () => {
    earn(30);
    answerOnce("/prop/wechat/count", (pass) => {
      logic.page.close();
      return pass();
    });
  });
  expect(bought()).toBe(before);
});

test("who has recharged is not asked to do so again while the new balance isn't known", async () => {
  const { logic, earn, bought } = await open({ buyNum: 3 });
  const before = bought();
  await recharge(logic, true, () => {
    earn(30);
    for (const reply of [
      { code: 500, msg: "系统繁忙" },
      { code: 200, data: null },
    ])
      answerOnce("/prop/wechat/count", () => Response.json(reply));
  });
  expect([VelmoraToast.text, logic.needPay, bought()]).toEqual(["充值成功", 0, before]);
  expect(consoleErrors()).toEqual(["PropCountModel: an object was expected, not null"]);
  await logic.pay.run();
  expect(bought()).toBe(before + 1);
});

test("a purchase that the server refuses shows what is missing by now", async () => {
  const { logic, earn } = await open();
  earn(-10);
  await logic.pay.run();
  expect(VelmoraToast.text).toBe("岚豆余额不足");
  await logic.count.load();
  expect([logic.needPay, logic.amounts.chosen?.dou]).toEqual([5, 6]);
});

test.each([
  [50, false, 35, 1],
  [50, true, 20, 2],
  [20, false, 5, 1], // and before they recharge
])("who had %i and comes back after a lost answer reads that it was bought", async (had, wantsMore, left, more) => {
  const { logic, earn, balance, bought } = await open();
  const before = bought();
  earn(had - 20);
  await logic.count.load();
  loseAnswer("/directBuy");
  await logic.pay.run();
  logic.page.close();
  void navigator.open("/jobhunter/prop/balance_pay", logic.page.args);
  const again = await reach(BalancePayLogic);
  await again.count.load();
  const paying = again.pay.run();
  await eventually(() => expect(navigator.top?.kind).toBe("dialog"));
  navigator.top?.close(wantsMore);
  await paying;
  if (wantsMore) await reach(PaySuccessLogic);
  expect([balance(), bought() - before, again.page.isOpen]).toEqual([left, more, false]);
});

test("who has bought it on a later visit is not asked about an earlier one that arrives only then", async () => {
  const { logic, balance } = await open();
  let arrive = () => {};
  const way = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  answerOnce("/directBuy", (pass) => way.then(pass));
  void logic.pay.run();
  await settled();
  logic.page.close();
  void navigator.open("/jobhunter/prop/balance_pay", logic.page.args);
  const again = await reach(BalancePayLogic);
  await again.count.load();
  await again.pay.run();
  await reach(PaySuccessLogic);
  arrive();
  await settled();
  expect([navigator.top?.kind, balance()]).toEqual(["page", 5]);
});
