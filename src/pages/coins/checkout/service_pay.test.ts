/*
 * Plays purchases that are settled by the operator against a test backend, with payment in the app
 * switched off. Each test starts at the home page with a signed-in user, then drives buyCoins or
 * the recharge page and waits with reach for the logic of the page that opens. What the operator
 * does is played by press, which acts on the backend's desk and commits. The tests check the
 * purchase's result, the toast and the order's number.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { navigator } from "@/core/navigator";
import { ProductModel } from "@/model/props/order_models";
import { PropApi } from "@/net/apis/prop_api";
import { goOnline, reach, signIn, startApp, type TestBackend } from "@/testing/app";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { deskEntries } from "../../../../backend/testing.ts";
import { buyCoins } from "../buy_coins";
import { PropRechargeLogic } from "../recharge/prop_recharge_logic";
import { boughtIn, waysToPay } from "../records/coin_records_logic";
import { ServicePayLogic } from "./service_pay_logic";

// Only canPay is replaced; the rest of the module stays real. Vitest hoists this call above the
// imports, so buyCoins already sees the replaced value.
vi.mock(import("@/platform/payment/payment"), async (original) => ({ ...(await original()), canPay: false }));

/**
 * The title comes back in the second test, as the start of 18岚豆（待付款）.
 */
const PRODUCT = new ProductModel({ id: 2, title: "18岚豆", price: 18, dou: 18 });

let backend: TestBackend;
// A new backend for each test keeps orders from leaking into the next one. It has to be started
// before signIn can use it.
beforeEach(async () => {
  backend = startApp();
  await signIn(backend, "13903160001");
  await goOnline();
  void navigator.reset("/jobhunter/home");
});

/**
 * Works on the first entry of the orders desk, so an order must be waiting there. The commit
 * follows the press, as the store was changed directly.
 */
const press = (label: string) => {
  deskEntries(backend, "orders")[0]!.press(label);
  backend.store.commit();
};

test("who is to pay the operator finds their order again, and goes on once it is credited", async () => {
  const numbers: string[] = [];
  for (const ending of ["left", "拒绝", "已支付"]) {
    // The text is static and outlives a round: without this, the refusal's message would still
    // stand in the paid round.
    VelmoraToast.text = "";
    const buying = buyCoins(PRODUCT);
    const { page } = await reach(ServicePayLogic);
    numbers.push(page.args.number);
    // Going back leaves the order unpaid; the other two endings are the operator's buttons.
    if (ending === "left") navigator.back();
    else press(ending);
    // Round by round this gives false with no toast, false with 充值已取消, and true with no toast.
    expect([await buying, VelmoraToast.text]).toEqual([ending === "已支付", ending === "拒绝" ? "充值已取消" : ""]);
  }
  // The order that was left still waits, so the second round gets its number again.
  expect(numbers[1]).toBe(numbers[0]);
  // The second round ended in a refusal, which closes that order, so the third needs a new one.
  expect(numbers[2]).not.toBe(numbers[0]);
});

test("an order that waits for its payment stands among the purchases, and leads back to its number", async () => {
  // Not awaited, because the purchase ends only when the page closes.
  void buyCoins(PRODUCT);
  const { page } = await reach(ServicePayLogic);
  navigator.back();
  const [order] = (await PropApi.getOrderLogList(1)).responseData!.records!;
  expect(boughtIn(order!)).toBe("18岚豆（待付款）");
  waysToPay(order!)!();
  expect(page.args.ends).toBe(backend.clock.stamp(backend.world.coins.orders.look().at(-1)!.ends!));
  // Equal args show that the same order is opened again, with its number, price and end.
  expect((await reach(ServicePayLogic)).page.args).toEqual(page.args);
});

test("where nobody can be paid, who recharges reads so, and stays where they are", async () => {
  backend.world.market.companies.delete(1001); // by which the sample is known
  backend.store.commit();
  void navigator.open("/jobhunter/prop/prop_recharge");
  const { recharge, page } = await reach(PropRechargeLogic);
  await recharge.run();
  // The top page is still the recharge page, so no checkout was opened.
  expect([VelmoraToast.text, navigator.top]).toEqual(["支付暂未开通", page]);
});
