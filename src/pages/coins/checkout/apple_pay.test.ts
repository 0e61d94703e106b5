/*
 * Runs `buyCoins` as on iOS, against a backend that is set up anew for each test and a store that
 * ends payments as `endings` says. `device.isIOS` sends the purchase to the `ApplePayController`
 * that was put beforehand; the checks look at orders, balance, the last toast and the purchase
 * that the phone still keeps. `startAgain` plays a later start on the same phone, so it silences
 * the old controller before it puts a new one.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { ApplePayController } from "@/controller/apple_pay_controller";
import { navigator, put } from "@/core/navigator";
import { ProductModel } from "@/model/props/order_models";
import { PropApi } from "@/net/apis/prop_api";
import { device } from "@/platform/device/device";
import { imClient } from "@/platform/im/im_client";
import { Reconnected } from "@/platform/im/im_events";
import { appStore } from "@/platform/payment/app_store";
import { type PaymentEnding, standIns } from "@/platform/stand_in/stand_ins";
import { preferences } from "@/platform/storage/preferences";
import {
  answerOnce,
  holdAnswer,
  loseAnswer,
  openLogic,
  restart,
  settled,
  signIn,
  startApp,
  type TestBackend,
} from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { Orders } from "../../../../backend/coins/orders";
import { buyCoins } from "../buy_coins";

// Waits shrink to a timer without delay, which still lets other work run in between.
vi.mock(import("@/core/pause"), () => ({ pause: () => new Promise<void>((resolve) => setTimeout(resolve)) }));

const PRODUCT = new ProductModel({ id: 1, title: "6岚豆", appleProductId: "com.velmora.landou.6", price: 6 });
const BEFORE = 20;

let backend: TestBackend;
/**
 * Taken from the front, one for each payment; once the list is empty, payments end as "paid".
 */
let endings: PaymentEnding[];

const listening: (() => void)[] = [];
const endRun = () => {
  for (const end of listening.splice(0)) end();
};
/**
 * Taken out before it is replaced: the replacement calls it, and would otherwise call itself.
 */
const { onPurchase } = appStore;
appStore.onPurchase = (listener) => {
  const end = onPurchase(listener);
  listening.push(end);
  return end;
};

/**
 * A copy from before the tests put in their own `pay`; afterEach writes it back.
 */
const standing = { ...standIns };
beforeEach(async () => {
  backend = startApp();
  const { orders } = backend.world.coins;
  for (const [key] of orders.entriesWhere("userId", 0, 99_999)) orders.delete(key); // what the sample people have paid
  device.isIOS = true;
  endings = [];
  standIns.pay = async () => endings.shift() ?? "paid";
  await signIn(backend, "13903160001");
  void navigator.reset("/choose_role");
  put(new ApplePayController());
});
afterEach(() => {
  endRun();
  Object.assign(standIns, standing);
  device.isIOS = false;
});

/** The same phone, some time later: nobody from before listens any more. */
async function startAgain() {
  // The old listener has to go first, or two controllers could hear of the same purchase.
  endRun();
  restart();
  VelmoraToast.text = "";
  put(new ApplePayController());
}

/** Buys once more, and answers what is asked about the earlier purchase. */
async function chosen(answer: boolean): Promise<boolean> {
  let isBought = false;
  const buy = async () => {
    isBought = await buyCoins(PRODUCT);
  };
  // Not awaited yet, as the purchase can't end before the dialog is answered.
  const buying = buy();
  await eventually(() => expect(navigator.top?.kind).toBe("dialog"));
  navigator.top?.close(answer);
  await buying;
  return isBought;
}

/** It never reaches the server. */
const loseRequest = (part: string) =>
  answerOnce(part, () => {
    throw new TypeError("offline");
  });

const orders = () => backend.world.coins.orders.look().length;
const balance = async () => (await PropApi.getBalance()).responseData;
const pending = () => preferences.get("com.velmora.iospay", { read: String });

test("what the store has taken is credited once; who cancels or can't pay goes on with the same order", async () => {
  endings = ["cancelled", "failed", "paid"];
  expect([await buyCoins(PRODUCT), VelmoraToast.text]).toEqual([false, "取消支付"]);
  expect([await buyCoins(PRODUCT), VelmoraToast.text]).toEqual([false, "无法完成购买"]);
  // Of two purchases at once only one goes through: one order in all, and 20 + 6 = 26.
  expect(await Promise.all([buyCoins(PRODUCT), buyCoins(PRODUCT)])).toEqual([true, false]);
  expect([orders(), await balance(), pending()]).toEqual([1, BEFORE + 6, null]);

  expect(await buyCoins(PRODUCT)).toBe(true); // another wish, another order
  await startAgain(); // nothing is left over
  expect([orders(), await balance()]).toEqual([2, BEFORE + 12]);
});

test("a receipt whose answer gets lost is handed over again: at the next start, as soon as the server is back, or before the next purchase", async () => {
  // Each round loses one receipt and gains 6 once it is handed over again: 26, 32, 38.
  for (const next of [
    () => startAgain(),
    async () => expect(await chosen(false)).toBe(false), // "再充一笔" is declined
    () => imClient.events.fire(new Reconnected()), // the server is back
  ]) {
    const before = (await balance())!;
    loseRequest("/pay/apple/native/notify");
    expect(await buyCoins(PRODUCT)).toBe(false);
    expect(VelmoraToast.text).toContain("还在确认中");
    expect([await balance(), pending()]).toEqual([before, expect.any(String)]);
    await next();
    await eventually(async () => expect([await balance(), pending()]).toEqual([before + 6, null]));
  }
  // Credited already, so handing the receipt over again must add nothing more: 38 + 6 = 44, not
  // 50.
  loseAnswer("/pay/apple/native/notify"); // the server has heard it
  await buyCoins(PRODUCT);
  await startAgain();
  await eventually(() => expect(VelmoraToast.text).toBe("充值成功"));
  expect(await balance()).toBe(BEFORE + 24);
});

test("a purchase that arrives only with the next start is known by its own order", async () => {
  endings = ["lost", "paid"];
  expect(await buyCoins(PRODUCT)).toBe(false);
  expect(await chosen(false)).toBe(false); // they would rather wait
  // This one makes 26. The lost purchase still belongs to its own order and brings 32 at the next
  // start.
  expect(await chosen(true)).toBe(true);
  expect(await balance()).toBe(BEFORE + 6);
  await startAgain();
  await eventually(async () => expect(await balance()).toBe(BEFORE + 12));
});

test("who has left is not asked whether they want more", async () => {
  const { page } = openLogic(class {});
  loseRequest("/pay/apple/native/notify");
  await buyCoins(PRODUCT);
  // Holds back the answer about the earlier receipt, so that the page can close while the new
  // purchase still waits for it.
  const release = holdAnswer("/pay/apple/native/notify");
  const buying = buyCoins(PRODUCT);
  await settled();
  page.close();
  release();
  await eventually(() => expect(VelmoraToast.text).toBe("充值成功"));
  expect([await buying, navigator.top?.kind, await balance()]).toEqual([false, "page", BEFORE + 6]);
});

test("a payment that failed and has arrived all the same is not asked for again unawares", async () => {
  endings = ["failed", "paid"];
  await buyCoins(PRODUCT);
  // The server takes the order as paid while the phone only knows that the store said "failed".
  new Orders(backend).pay(backend.world.coins.orders.get(backend.world.coins.orders.look()[0]!.id)!);
  expect([await chosen(false), await balance()]).toEqual([false, BEFORE + 6]);
  // No dialog this time: the answer above has settled the earlier order, so this purchase pays and
  // makes 32.
  expect([await buyCoins(PRODUCT), await balance()]).toEqual([true, BEFORE + 12]);
});

test("what was given back is not told as arrived, nor paid for again by its order", async () => {
  const refund = () => {
    const { id } = backend.world.coins.orders.look().at(-1)!;
    // The server has not heard of a payment yet, so the order is paid here before it is given
    // back.
    new Orders(backend).pay(backend.world.coins.orders.get(id)!);
    new Orders(backend).refund(backend.world.coins.orders.get(id)!);
  };
  loseRequest("/pay/apple/native/notify");
  await buyCoins(PRODUCT);
  refund();
  await startAgain();
  await eventually(() => expect(pending()).toBeNull());
  expect(VelmoraToast.text).toBe("");

  endings = ["cancelled"];
  await buyCoins(PRODUCT);
  refund();
  // Two orders were given back and cancel out; only the third counts, 20 + 6.
  expect([await buyCoins(PRODUCT), orders(), await balance()]).toEqual([true, 3, BEFORE + 6]);
});
