/*
 * Takes the checkout page through payments by WeChat and Alipay: `buyCoins` opens it,
 * `openCheckout` hands back its `PropPayLogic`, and `bought` tells how the page was closed.
 * `standIns.pay` notes each payment in `asked` and, unless it is cancelled or fails, tells the
 * backend before the phone gets its ending, so that the two can know different things. Tests play
 * on that with `endings`, lost answers, `restart` and the backend's clock, then compare orders,
 * balance and what the user reads.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { navigator } from "@/core/navigator";
import { pause } from "@/core/pause";
import { ProductModel } from "@/model/props/order_models";
import { PropApi } from "@/net/apis/prop_api";
import { type PaymentAsked, type PaymentEnding, standIns } from "@/platform/stand_in/stand_ins";
import { SIGN_IN, wechat } from "@/platform/wechat/wechat";
import { choose, loseAnswer, reach, restart, settled, signIn, startApp, type TestBackend } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { Orders } from "../../../../backend/coins/orders.ts";
import { tryOut } from "../../../../backend/testing.ts";
import { buyCoins } from "../buy_coins";
import type { Channel } from "./channels";
import { PropPayLogic } from "./prop_pay_logic";

// A mock function, so that `questions` can count the waits and a test can close the page during
// one.
vi.mock(import("@/core/pause"), () => ({ pause: vi.fn(() => new Promise<void>((resolve) => setTimeout(resolve))) }));

const PRODUCT = new ProductModel({ id: 2, title: "18岚豆", price: 18, dou: 18 });
/** What every job seeker begins with. */
const BEFORE = 20;

let backend: TestBackend;
let endings: PaymentEnding[];
/** What the payment apps were asked for. */
let asked: PaymentAsked[];
/**
 * Settles when the page closes: true if a payment was credited, false if the user gives up or
 * wants no more.
 */
let bought: Promise<boolean>;

const standing = { ...standIns };
beforeEach(async () => {
  backend = startApp();
  const { orders } = backend.world.coins;
  for (const [key] of orders.entriesWhere("userId", 0, 99_999)) orders.delete(key); // what the sample people have paid
  endings = [];
  asked = [];
  standIns.allow = async () => ({ code: "wx-pay" });
  standIns.pay = async (payment) => {
    asked.push(payment);
    const ending = endings.shift() ?? "paid";
    // Goes out before the phone hears anything: with "lost" the order is credited all the same,
    // with "later" only once the backend's clock has moved on.
    if (!["cancelled", "failed"].includes(ending)) await notify(payment, ending);
    return ending;
  };
  await signIn(backend, "13903160001");
  // Comes after signing in, so that only the test's own waits count; it also drops what an earlier
  // test put in.
  vi.mocked(pause).mockReset();
});
afterEach(() => void Object.assign(standIns, standing));

const notify = ({ ticket }: PaymentAsked, ending: PaymentEnding) =>
  tryOut(backend).call("POST", "/pay/notify", { ticket, later: ending === "later" });

async function openCheckout(channel?: Channel, product = PRODUCT) {
  void navigator.reset("/choose_role");
  bought = buyCoins(product);
  const logic = await reach(PropPayLogic);
  if (channel) logic.choose(channel);
  return logic;
}

const orders = () => backend.world.coins.orders.look().length;
const balance = async () => (await PropApi.getBalance()).responseData;
/**
 * 2000 is the wait that `confirm` makes before it asks the backend; others don't count.
 */
const questions = () => vi.mocked(pause).mock.calls.filter(([time]) => time === 2000).length;

test("a payment that has arrived closes the page, also when its answer got lost", async () => {
  for (const [nth, [channel, ending]] of (
    [
      ["wx", "paid"],
      ["ali", "paid"],
      ["wx", "lost"],
      ["ali", "lost"],
    ] as const
  ).entries()) {
    const logic = await openCheckout(channel);
    endings = [ending];
    // The second run must neither order nor pay: after the fourth round there are 4 orders and 20
    // + 4 × 18 = 92.
    await Promise.all([logic.pay.run(), logic.pay.run()]);
    expect(await bought).toBe(true);
    expect([orders(), await balance()], `${channel} ${ending}`).toEqual([nth + 1, BEFORE + 18 * (nth + 1)]);
  }
  expect(new Set(asked.map(({ amount }) => amount))).toEqual(new Set(["18.00"]));
});

test("after a cancelled or failed payment the next try goes on with the same order, the other way with another", async () => {
  endings = ["cancelled", "failed", "cancelled", "failed"];
  const wechatPage = await openCheckout("wx");
  // Cancelling in WeChat shows no toast, so an older text would still stand here.
  VelmoraToast.text = "";
  await wechatPage.pay.run();
  expect([VelmoraToast.text, navigator.top]).toEqual(["", wechatPage.page]);
  await wechatPage.pay.run();
  expect(VelmoraToast.text).toBe("支付失败：银行卡余额不足");
  expect([orders(), wechatPage.warns, navigator.top]).toEqual([1, false, wechatPage.page]);

  // Alipay closes the checkout on either ending, so each try opens it anew; both go by one stored
  // order, the second after WeChat's.
  for (const text of ["支付已取消", "支付失败：银行卡余额不足"]) {
    await (await openCheckout("ali")).pay.run();
    expect([VelmoraToast.text, await bought]).toEqual([text, false]);
  }
  expect([orders(), await balance()]).toEqual([2, BEFORE]);
  await (await openCheckout("ali")).pay.run();
  expect([await bought, orders(), await balance()]).toEqual([true, 2, BEFORE + 18]);
});

test("a payment that arrives while the user waits on the page is noticed there", async () => {
  endings = ["later"];
  await (await openCheckout("ali")).pay.run();
  restart();
  const again = await openCheckout();
  await settled();
  // This page has sent nobody off to pay: the stored order, still at `sentOff`, makes it warn.
  expect(again.warns).toBe(true);
  backend.clock.advance(61_000);
  expect(await bought).toBe(true);
});

test("a payment that takes a while is asked about for some time, then whenever the page is looked at", async () => {
  endings = ["later"];
  const logic = await openCheckout("wx");
  await logic.pay.run();
  // Seven waits in `pay`, and the first one of `watch`, which `pay` starts when they have brought
  // nothing.
  expect([questions(), logic.warns, VelmoraToast.text]).toEqual([7 + 1, true, ""]); // and on without a sign of it

  logic.choose("ali");
  await choose(logic.pay.run, false); // they would rather wait
  expect([asked.length, orders()]).toEqual([1, 1]);
  // `watch` has to run out first, so that it takes `onUncovered` to find the payment.
  await eventually(() => expect(logic.watch.pending).toBe(false));
  backend.clock.advance(61_000);
  logic.onUncovered();
  expect(await bought).toBe(true);
  expect(await balance()).toBe(BEFORE + 18);
});

test("what was paid for while the app was closed is found, and not paid for again unawares", async () => {
  // Credited, but the phone never gets an ending. The order was stored as `sentOff` before the
  // payment was opened, which lets the next start find it.
  standIns.pay = (payment) => notify(payment, "paid").then(() => new Promise(() => {})); // the app ends here
  void (await openCheckout("ali")).pay.run();
  await eventually(() => expect(backend.world.coins.orders.look()[0]?.paidAt).toBeTruthy());
  restart();
  await openCheckout();
  await eventually(() => expect(navigator.top?.kind).toBe("dialog"));
  navigator.top?.close(false);
  expect(await bought).toBe(false); // nothing more is
  expect((await openCheckout()).warns).toBe(false);
  expect([orders(), await balance()]).toEqual([1, BEFORE + 18]);
});

test("a payment on its way is remembered at the checkout of every amount, whatever was tried after it", async () => {
  endings = ["later", "cancelled"];
  const logic = await openCheckout("wx");
  await logic.pay.run();
  logic.choose("ali");
  await choose(logic.pay.run, true); // they pay all the same, and think better of it
  expect([await bought, orders()]).toEqual([false, 2]);
  // Paying all the same has put the first order at `letBe`: it warns no more but is still asked
  // about, and so turns up at another amount below.
  expect((await openCheckout("wx")).warns).toBe(false); // they know
  backend.clock.advance(61_000);

  await openCheckout(undefined, new ProductModel({ id: 3, title: "30岚豆", price: 30, dou: 30 }));
  await eventually(() => expect(navigator.top?.kind).toBe("dialog"));
  navigator.top?.close(false);
  expect([await bought, orders(), await balance()]).toEqual([false, 2, BEFORE + 18]);
});

test("who waits for a payment that is refused reads so, and the next try has an order of its own", async () => {
  standIns.pay = async () => "later"; // nothing has arrived so far
  const logic = await openCheckout("wx");
  await logic.pay.run();
  expect(logic.warns).toBe(true);
  new Orders(backend).reject(backend.world.coins.orders.get(backend.world.coins.orders.look()[0]!.id)!);
  // No "上一笔" in front, as it is the order this page last paid for. The refusal also makes the page
  // forget it, hence the second order.
  await eventually(() => expect([VelmoraToast.text, logic.warns]).toEqual(["支付失败", false]));
  standIns.pay = (payment) => notify(payment, "paid").then(() => "paid");
  await logic.pay.run();
  expect([await bought, orders(), await balance()]).toEqual([true, 2, BEFORE + 18]);
});

test("what was given back is not told as arrived, and the next try has an order of its own", async () => {
  endings = ["later"];
  await (await openCheckout("ali")).pay.run();
  backend.clock.advance(61_000);
  // Nothing is awaited between arrival and refund, so the `watch` still running can't see the
  // order as paid.
  new Orders(backend).refund(backend.world.coins.orders.get(backend.world.coins.orders.look()[0]!.id)!);
  const again = await openCheckout("ali");
  await eventually(() => expect(VelmoraToast.text).toBe("上一笔支付已退款"));
  await again.pay.run();
  expect([await bought, orders(), await balance()]).toEqual([true, 2, BEFORE + 18]);
});

test("what has arrived although it was called off is not paid for again", async () => {
  endings = ["cancelled"];
  const logic = await openCheckout("wx");
  await logic.pay.run();
  await notify(asked[0]!, "paid");
  // The cancelled order is back at `ordered`, yet `query` includes the one that the next try would
  // use, so its payment is found in time.
  await choose(logic.pay.run, false);
  expect([asked.length, await bought, await balance()]).toEqual([1, false, BEFORE + 18]);
});

test("nobody is asked about a payment any more once the page has closed", async () => {
  endings = ["later"];
  const logic = await openCheckout("ali");
  vi.mocked(pause).mockImplementation(async () => {
    // A call is recorded before this runs, so the page closes during the second wait and no third
    // may follow.
    if (questions() === 2) logic.page.close();
  });
  await logic.pay.run();
  await settled();
  expect([questions(), await bought]).toEqual([2, false]);
});

test("lost answers make no second order and open no payment", async () => {
  const logic = await openCheckout("wx");
  const allow = vi.fn(standIns.allow);
  standIns.allow = allow;
  loseAnswer("/pay/createOrder");
  await logic.pay.run();
  expect([orders(), asked.length, VelmoraToast.text]).toEqual([1, 0, "网络连接失败，请检查网络"]);
  endings = ["cancelled"];
  await logic.pay.run();
  loseAnswer("/api/order-info/info"); // who can't ask doesn't go on
  await logic.pay.run();
  // WeChat was asked once in all: its code is kept while the answer to the order is lost, and
  // serves the retry.
  expect([orders(), asked.length, allow.mock.calls.length]).toEqual([1, 1, 1]);
  await logic.pay.run();
  expect([await bought, orders(), await balance()]).toEqual([true, 1, BEFORE + 18]);
});

test("WeChat's refusal, and its answer to somebody else, order nothing", async () => {
  const logic = await openCheckout();
  await logic.pay.run(); // no way is chosen
  logic.choose("wx");
  standIns.allow = async () => ({ code: null, error: "授权服务暂时不可用" });
  await logic.pay.run();
  expect(VelmoraToast.text).toBe("授权服务暂时不可用");
  standIns.allow = async () => {
    // A sign-in asks WeChat while the payment waits for its code; the login's code must not be
    // taken for the payment's.
    await wechat.authorize("snsapi_userinfo", SIGN_IN);
    return { code: null };
  };
  standIns.signIn = async () => ({ code: "a login's" });
  await logic.pay.run();
  expect([orders(), asked.length, navigator.top]).toEqual([0, 0, logic.page]);
});

test("who wants more after one payment has arrived is still told of another on its way", async () => {
  endings = ["later", "later", "paid"];
  const logic = await openCheckout("wx");
  await logic.pay.run();
  logic.choose("ali");
  await choose(logic.pay.run, true); // they pay all the same
  await eventually(() => expect(logic.watch.pending).toBe(false));
  const [first] = backend.world.coins.orders.look();
  new Orders(backend).pay(backend.world.coins.orders.get(first!.id)!); // WeChat's arrives first
  logic.choose("wx");
  // Finds WeChat's payment arrived and asks about that first; Alipay's order, still at `sentOff`,
  // then brings the second dialog.
  const paying = logic.pay.run();
  await eventually(() => expect(navigator.top?.kind).toBe("dialog"));
  navigator.top?.close(true); // once more
  // Both dialogs are of the same kind, so the first has to be gone before the second is looked
  // for.
  await settled();
  await eventually(() => expect(navigator.top?.kind).toBe("dialog"));
  expect(asked.length).toBe(2);
  navigator.top?.close(false);
  await paying;
  expect(asked.length).toBe(2);
});

test("what arrives while the user thinks about it is not paid for again unawares", async () => {
  endings = ["later"];
  const logic = await openCheckout("wx");
  await logic.pay.run();
  logic.choose("ali");
  const paying = logic.pay.run();
  await eventually(() => expect(navigator.top?.kind).toBe("dialog"));
  new Orders(backend).pay(backend.world.coins.orders.get(backend.world.coins.orders.look()[0]!.id)!);
  // `isStillToPay` asks the backend again after this answer, and finds what came while the dialog
  // was open.
  navigator.top?.close(true); // they would pay all the same
  await settled();
  await eventually(() => expect(navigator.top?.kind).toBe("dialog"));
  navigator.top?.close(false); // "上一笔充值已到账"
  await paying;
  expect([asked.length, await balance()]).toEqual([1, BEFORE + 18]);
});
