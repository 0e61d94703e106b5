/*
 * Plays through the life of coin orders, payments, refunds, payouts and invoices, with phones
 * calling the routes on one side and the operator pressing buttons at the desk on the other. Most
 * tests place an order, report its payment or press a button, and compare the balance with the one
 * noted before. The clock is moved to let orders expire or payments arrive. Back ends made with
 * `standIns: false` show what holds where simulated payments are not accepted.
 */
import { expect, test } from "vitest";
import { DAY, MINUTE } from "../clock.ts";
import { GOODS } from "../props/goods.ts";
import { propRoutes } from "../props/routes.ts";
import { noticesOf } from "../support/notices.ts";
import { EVERYBODY } from "../support/world.ts";
import { accountOf, askOddly, deskEntries, newBackend, oddBodies, PICTURE, tryOut } from "../testing.ts";
import { balanceOf } from "./coins.ts";
import { Orders } from "./orders.ts";
import { coinRoutes } from "./routes.ts";
import type { Order } from "./world.ts";

test("orders, receipts and cards of others are refused", async () => {
  const { phoneOf, world } = tryOut();
  const [owner, other] = [await phoneOf("13803160002", 2), await phoneOf("13803160003", 2)];
  const administrator = await phoneOf("13803160001", 2);
  const order = { productId: 3, payType: 4 };
  const number = (await owner.call("POST", "/pay/createOrder", order)).data.data.orderId;
  // A receipt names a product and the order's number. Product 3 is worth 30 岚豆, so this one fits
  // the order, while the forged one below names 648.
  const notify = { orderNo: number, receipt: `com.velmora.landou.30/${number}` };
  // Both are told that the order doesn't exist, which gives away nothing about a number that
  // somebody else's order has.
  for (const { call } of [other, administrator]) {
    expect((await call("GET", `/api/order-info/info/${number}`)).msg).toBe("订单不存在");
    expect((await call("POST", "/pay/apple/native/notify", notify)).msg).toBe("订单不存在");
  }
  // A receipt for another product must leave the order unpaid, and must not keep the right receipt
  // from being accepted afterwards.
  const forged = { ...notify, receipt: `com.velmora.landou.648/${number}` };
  expect((await owner.call("POST", "/pay/apple/native/notify", forged)).msg).toBe("支付凭证无效");
  expect((await owner.call("GET", `/api/order-info/info/${number}`)).msg).toBe("订单未支付");
  expect((await owner.call("POST", "/pay/apple/native/notify", notify)).code).toBe(200);
  expect((await owner.call("GET", `/api/order-info/info/${number}`)).code).toBe(200);

  const { belongId } = (await owner.call("POST", "/prop/order/directBuy", { productId: 11, num: 1 })).data;
  const activate = async ({ call }: typeof owner) =>
    (await call("POST", "/prop/activate", { belongId, type: "CHAT" })).data.code;
  // The calls run from left to right. The owner comes last, so the other two fail while the card
  // is still unused, and not because it is spent.
  expect([await activate(other), await activate(administrator), await activate(owner)]).toEqual([1, 1, 0]);
  const { id } = world.props.uses.where("bundleId", belongId)[0]!;
  expect((await other.call("GET", `/prop/chat/effect/${id}`)).code).not.toBe(200);
  expect((await owner.call("GET", `/prop/chat/effect/${id}`)).data).toMatchObject({ chatNum: 0 });
});

test("an order that nobody pays ends after a month, one that is paid stays", async () => {
  const { clock, phoneOf, world } = tryOut();
  const { call } = await phoneOf("13903160001", 1);
  const order = async () => {
    const { data } = await call("POST", "/pay/createOrder", { productId: 7, payType: 2 });
    return world.coins.orders.where("number", data.data.orderId)[0]!;
  };
  // All three are made on day 0. One is paid at once, one on day 29, and by day 31 the third has
  // gone without payment for too long.
  const [paid, late, unpaid] = [await order(), await order(), await order()];
  await call("POST", "/pay/notify", { ticket: paid.ticket });
  clock.advance(29 * DAY);
  await call("POST", "/pay/notify", { ticket: late.ticket });
  clock.advance(2 * DAY);
  // As unpaid as `unpaid`, but only just made, so it has to stay.
  const last = await order();
  const isKept = ({ id }: typeof paid) => world.coins.orders.has(id);
  expect([paid, late, unpaid, last].map(isKept)).toEqual([true, true, false, true]);
});

test("what the operator has credited by mistake and taken back is credited once it is really paid, and only once", async () => {
  const { atDesk, call: ask, phoneOf, world } = tryOut();
  const { call } = await phoneOf("13903160001", 1);
  const balance = async () => (await call("GET", "/coins/account/getBalance")).data;
  const before = await balance();
  // The two ways of paying are reported differently: 2 by the ticket of the order, 4 by its number
  // and a receipt. The same course has to hold for both.
  for (const payType of [2, 4]) {
    const { data } = await call("POST", "/pay/createOrder", { productId: 7, payType });
    const [{ id, number, ticket } = {} as Order] = world.coins.orders.where("number", data.data.orderId);
    const press = async (label: string) => (await atDesk()).press(`orders/${id}/${label}`, { asks: "" });
    const comes = () =>
      payType === 2
        ? ask("POST", "/pay/notify", { ticket })
        : call("POST", "/pay/apple/native/notify", { orderNo: number, receipt: `com.velmora.landou.648/${number}` });
    const isThere = await balance();
    // The operator credits 648 by hand and takes them back, which leaves the balance where this
    // round began.
    for (const [label, left] of [
      ["已支付", 648],
      ["退款", 0],
    ] as const) {
      expect(await press(label)).toBe("");
      expect(await balance()).toBe(isThere + left);
    }
    // Runs five times, once for each letter. The first report credits the order in spite of the
    // earlier refund, and the other four must add nothing.
    for (const _ of "again") await comes();
    expect(await balance()).toBe(isThere + 648);
    // This refund follows a real payment, so a further report must not credit it again. That is
    // the difference from the refund above, which took back a credit without one.
    expect(await press("退款")).toBe("");
    await comes(); // reported once more, though it has gone back
    expect(await balance()).toBe(before);
  }
});

test("a refund that wasn't sent is taken back, and a payment that never came even if it is spent", async () => {
  const backend = tryOut();
  const { atDesk, call: ask, phoneOf, world } = backend;
  const { call } = await phoneOf("13903160001", 1);
  const balance = async () => (await call("GET", "/coins/account/getBalance")).data;
  const before = await balance();
  const order = async (productId: number) => {
    const { data } = await call("POST", "/pay/createOrder", { productId, payType: 2 });
    const [{ id, ticket } = {} as Order] = world.coins.orders.where("number", data.data.orderId);
    // An empty answer from the desk means that the press went through; anything else fails the
    // test here.
    const press = async (label: string) => expect(await (await atDesk()).press(`orders/${id}/${label}`)).toBe("");
    return { press, comes: () => ask("POST", "/pay/notify", { ticket }) };
  };
  const told = () => noticesOf(backend, accountOf(backend, "13903160001").id).map(({ content }) => content);
  const toldBefore = told().length;
  const real = await order(3);
  await real.comes();
  // The payment is reported again after each button. After the refund that must not bring the 30
  // back, and after the refund is undone it must not add them twice.
  for (const [label, left] of [
    ["退款", 0],
    ["未退款", 30],
  ] as const) {
    await real.press(label);
    await real.comes(); // reported once more
    expect(await balance()).toBe(before + left);
  }
  // The newest notices come first, so cutting `toldBefore` from the end leaves those of this test.
  // This needs at least one earlier notice, as `slice(0, -0)` is empty. Credited, refunded and
  // credited again are three changes, yet two notices are expected.
  expect(told().slice(0, -toldBefore)).toEqual([
    expect.stringMatching(/30岚豆充值已到账。$/),
    expect.stringMatching(/30岚豆充值已退款，岚豆已从余额中扣回。$/),
  ]);

  const wrong = await order(1);
  await wrong.press("已支付");
  expect(deskEntries(backend, "orders")[0]!.text).toContain("支付平台未确认收款");
  const good = GOODS.find(({ kind }) => kind === "REFRESH")!;
  // One more than `before + 30` can buy, so that the purchase eats into the 6 that never came.
  // With 20 before and a price of 4, that is 12 + 1 = 13 for 52 of the 56, and 4 are left.
  const num = Math.floor((before + 30) / good.currentPrice) + 1;
  await call("POST", "/prop/order/directBuy", { productId: good.id, num });
  const left = await balance();
  expect(left).toBeLessThan(6);
  await wrong.press("未到账");
  // The 6 are taken back though fewer are left, and the balance falls below zero. With 4 left it
  // becomes -2, and the notice names a debt of 2.
  expect(await balance()).toBe(left - 6);
  expect(told()[0]).toMatch(new RegExp(`6岚豆充值未收到付款，.*您目前欠${6 - left}岚豆`));
  // An account in debt can't be cancelled.
  expect((await call("GET", "/sms/logoff?phone=13903160001")).msg).toContain("您还欠");
  // The payment turns up after all and is reported five times. It settles the debt once, which
  // leads back to `left`.
  for (const _ of "again") await wrong.comes();
  expect(await balance()).toBe(left);
  await real.press("已退款"); // by the payment service, say, after it was spent
  expect(await balance()).toBe(left - 30);
  expect(told()[0]).toMatch(/30岚豆充值已退款，.*您目前欠/);
});

test("a server for others credits nobody on a stand-in's word", async () => {
  const { phoneOf, world } = tryOut(newBackend({ standIns: false }));
  const { call } = await phoneOf("13903160001", 1);
  const order = async (payType: number) => {
    const { data } = await call("POST", "/pay/createOrder", { productId: 7, payType });
    return world.coins.orders.where("number", data.data.orderId)[0]!;
  };
  // One order for each way of paying that a phone reports itself. Neither the ticket nor the
  // receipt may credit anything on this back end.
  const [{ ticket }, { number }] = [await order(2), await order(4)];
  expect((await call("POST", "/pay/notify", { ticket })).code).toBe(403);
  const receipt = `com.velmora.landou.648/${number}`;
  expect((await call("POST", "/pay/apple/native/notify", { orderNo: number, receipt })).msg).toBe("支付凭证无效");
  // The sample account has 20 from the start, and that is still all it has.
  expect((await call("GET", "/coins/account/getBalance")).data).toBe(20);
});

test("who pays the operator has one order for an amount until it is paid or refused, and reads what came of it", async () => {
  const backend = tryOut(newBackend({ standIns: false }));
  const { atDesk, phoneOf, world } = backend;
  const phone = "13903160001";
  const told = () => noticesOf(backend, accountOf(backend, phone).id)[0]!.content;
  // Besides giving the order's id, each call checks that the order still counts as unpaid, so this
  // can't be used to ask for one that is paid.
  const order = async (productId = 3) => {
    const { call } = await phoneOf(phone, 1); // on another phone each time
    const { data } = await call("POST", "/pay/createOrder", { productId, payType: 5 });
    const { code, msg } = await call("GET", `/api/order-info/info/${data.data.orderId}`);
    expect([code, msg]).toEqual([500, "订单未支付"]);
    return world.coins.orders.where("number", data.data.orderId)[0]!.id;
  };
  const entry = (id: number) => deskEntries(backend, "orders").find((one) => one.id === String(id))!;
  const press = async (id: number, label: string) =>
    expect(await (await atDesk()).press(`orders/${id}/${label}`)).toBe("");
  const balance = () => balanceOf(backend, accountOf(backend, phone).id);
  const before = balance();

  const first = await order();
  // The limit goes by the amount: product 1 gets an order of its own beside the open one for
  // product 3.
  expect(await order(1)).not.toBe(first);
  // Two turns of 29 days each. Asked for again before a month has passed, the same order is still
  // there after 58 days.
  for (const _ of "ab") {
    backend.clock.advance(29 * DAY);
    expect(await order()).toBe(first);
  }
  // A refusal ends the order and makes room for a new one of the same amount.
  await press(first, "拒绝");
  expect(told()).toContain("30岚豆充值已取消");
  const second = await order();
  expect(second).not.toBe(first);

  // Each row has the button to press, the state shown after it, the 岚豆 above `before`, and the
  // buttons then on offer. The rows build on each other: each button pressed is one that the row
  // before it offers.
  for (const [label, title, left, buttons] of [
    ["已支付", "已支付", 30, ["未到账", "退款"]],
    ["未到账", "未到账", 0, ["已支付"]],
    ["已支付", "已支付", 30, ["未到账", "退款"]],
    ["退款", "已退款", 0, ["未退款"]],
    ["未退款", "已支付", 30, ["未到账", "退款"]],
  ] as const) {
    await press(second, label);
    const { title: shown, text, actions } = entry(second);
    expect([shown, actions!.map((one) => one.label)]).toEqual([`30岚豆 · ¥30 · ${title}`, buttons]);
    expect(text).toMatch(/^“.+”（13903160001），客服收款，订单号 \d+$/);
    expect(balance()).toBe(before + left);
  }
  expect(told()).toContain("30岚豆充值已到账");
  // A paid order no longer stands in the way of another for the same amount.
  expect(await order()).not.toBe(second);
});

test("what somebody who is gone has paid the operator goes back to them, and nobody else reads of it", async () => {
  const backend = tryOut();
  const { onAccountDeleted, phoneOf, world } = backend;
  const me = accountOf(backend, "13803160003");
  const { call } = await phoneOf(me.phone, 2);
  for (const productId of [1, 2]) await call("POST", "/pay/createOrder", { productId, payType: 5 });
  // The account may have older orders, so only the last two are taken, in the order in which they
  // were made.
  const [paid, refused] = world.coins.orders.peekWhere("userId", me.id).slice(-2);
  // Runs what the parts of the back end do when an account is deleted, one after the other, while
  // both orders are still open.
  for (const forget of onAccountDeleted) await forget(me);
  // Counted after the deletion, so that only notices caused by the desk's buttons could change the
  // number.
  const notices = world.support.notices.look().length;
  const entry = (id: number) => deskEntries(backend, "orders").find((one) => one.id === String(id))!;
  entry(paid!.id).press("已支付");
  entry(refused!.id).press("拒绝");
  // With the payer gone there is no balance to credit, and the order goes straight to waiting for
  // its refund.
  expect(entry(paid!.id).title).toBe("6岚豆 · ¥6 · 待退款");
  entry(paid!.id).press("退款");
  expect(world.support.notices.look()).toHaveLength(notices);
});

test("nobody orders where the operator can't be reached, and the desk says what is missing", async () => {
  const backend = tryOut(newBackend({ standIns: false }));
  const { atDesk, files, phoneOf, world } = backend;
  const { call } = await phoneOf("13903160001", 1);
  const order = async () => (await call("POST", "/pay/createOrder", { productId: 3, payType: 5 })).msg;
  const MISSING = "没有客服电话和二维码";
  world.market.companies.delete(1001); // by which the sample is known
  backend.store.commit();
  expect(await order()).toBe("支付暂未开通");
  expect((await atDesk()).page).toContain(MISSING);
  // The picture alone is enough: ordering opens, and the desk stops naming what is missing.
  (await files.receive(PICTURE)).keepAs("service_qr.png");
  expect(await order()).toBe("操作成功");
  expect((await atDesk()).page).not.toContain(MISSING);
});

test("a red envelope that failed waits again once there is another WeChat number, and may fail by that, too", async () => {
  const { atDesk, desk, nextId, phoneOf, world } = tryOut();
  const phone = "13903160001";
  const me = accountOf({ world }, phone);
  me.wechat = null;
  const id = nextId();
  // Written straight into the table, in the state in which the operator has to pay it by hand.
  world.coins.payouts.set(id, { id, userId: me.id, amount: 20, number: "P1", state: "byHand", at: 0 });
  const { call } = await phoneOf(phone, 1);
  const press = async (label: string) => expect(await (await atDesk()).press(`payouts/${id}/${label}`)).toBe("");
  const waits = () =>
    desk
      .find((one) => one.id === "payouts")!
      .entries()
      .find((one) => one.id === String(id))!.waits;
  // Each turn finds the payout waiting, lets it fail and enters a new number. That it waits again
  // is checked at the start of the next turn, and after the last one by the button that pays it.
  for (const wxNo of ["fangxiao_1990", "fangxiao_1991"]) {
    expect(waits()).toBe(true);
    await press("失败");
    expect(waits()).toBe(false);
    expect(await call("PUT", "/user/set/changeWxNo", { wxNo })).toMatchObject({ code: 200 });
  }
  await press("已支付");
  expect(waits()).toBe(false);
});

test("what was spent of a payment on its way has come, also after the clock is set back", async () => {
  const { clock, phoneOf, store, desk, world } = tryOut();
  const { call } = await phoneOf("13903160001", 1);
  const { data } = await call("POST", "/pay/createOrder", { productId: 7, payType: 2 });
  const [order] = world.coins.orders.where("number", data.data.orderId);
  // `later` leaves the payment on its way. It counts only once the clock has moved on by a minute.
  await call("POST", "/pay/notify", { ticket: order!.ticket, later: true });
  clock.advance(MINUTE);
  const { id: productId, currentPrice } = GOODS.find(({ kind }) => kind === "REFRESH")!;
  // The account has 20 of its own, so the purchase goes through only if the payment has arrived.
  const num = Math.floor(20 / currentPrice) + 1; // more than there was before
  expect(await call("POST", "/prop/order/directBuy", { productId, num })).toMatchObject({ code: 200 });
  // Back to a time before the payment came. The order must still count as paid, with 已退款 as its
  // one button, because part of it is already spent.
  clock.reset();
  store.commit();
  const shown = deskEntries({ desk, store }, "orders");
  expect(shown.find(({ id }) => id === String(order!.id))).toMatchObject({ actions: [{ label: "已退款" }] });
});

test("what no app would send is answered, and brings nobody 岚豆", async () => {
  const backend = tryOut();
  const { phoneOf, world } = backend;
  // No login, an unknown one, two recruiters and a job seeker: the odd requests are sent for each
  // of them.
  const tokens = ["", "no login"];
  for (const phone of ["13803160001", "13803160002"]) tokens.push((await phoneOf(phone, 2)).token);
  tokens.push((await phoneOf("13903160001", 1)).token);
  // Counts the movements that add something. Spending is allowed to happen during the test and
  // isn't counted.
  const comeIn = () => world.coins.movements.look().filter(({ amount }) => amount > 0).length;
  const before = comeIn();
  const routes = [...coinRoutes(backend).routes, ...propRoutes(backend).routes];
  const keys =
    "productId payType num postId ticket orderNo receipt status id belongId contacts users orderIds headerType";
  // Bodies that are partly right, so that the odd values also get past the first checks of a
  // route.
  const rights = [{}, { productId: 1, payType: 2 }, { productId: 11, num: -1 }, { belongId: 1, type: "EXPOSURE" }];
  for (const right of rights) await askOddly(backend, routes, oddBodies(`${keys} propType type code`, right), tokens);
  expect(comeIn()).toBe(before);
}, 60_000);

test("payments and issued invoices stay in the books of who is gone, and what is paid after them goes back", async () => {
  const backend = tryOut();
  const { onAccountDeleted, phoneOf, world } = backend;
  const me = accountOf(backend, "13803160003");
  const { call } = await phoneOf(me.phone, 2);
  const order = async () => {
    const { data } = await call("POST", "/pay/createOrder", { productId: 1, payType: 2 });
    return world.coins.orders.where("number", data.data.orderId)[0]!;
  };
  const pay = ({ ticket }: Order) => call("POST", "/pay/notify", { ticket });
  // Four orders for four fates: invoice issued, invoice asked for by a person, invoice asked for
  // by a company, and payment only after the account is gone.
  const [billed, asked, forCompany, late] = [await order(), await order(), await order(), await order()];
  const form = { headerContent: me.nickName, taxpayerIdentificationNumber: "1310", email: "a@b.cn" };
  for (const one of [billed, asked, forCompany]) {
    await pay(one);
    const wishes = { ...form, headerType: one === forCompany ? 2 : 1, orderIds: String(one.id) };
    await call("POST", "/payment/invoiceRecord/applyInvoice", wishes);
  }
  const orders = new Orders(backend);
  // The invoices come in the order of the applications above: `issued` belongs to `billed`, `open`
  // to `asked` and `due` to `forCompany`. Only the first is issued before the deletion.
  const [issued, open, due] = world.coins.invoices.peekWhere("userId", me.id).map(({ id }) => id);
  orders.issueInvoice(issued!);
  for (const forget of onAccountDeleted) await forget(me);
  const shown = (section: string) => deskEntries(backend, section);
  expect(shown("orders").at(-1)!.id).toBe(String(late.id)); // unpaid, it hides nobody else's
  await pay(late);

  const orderShown = ({ id }: Order) => shown("orders").find((one) => one.id === String(id))!;
  const labels = [billed, asked, late].map((one) => orderShown(one).actions!.map(({ label }) => label));
  // Orders paid in the owner's time offer no button any more. The one paid afterwards can only be
  // refunded.
  expect(labels).toEqual([[], [], ["退款"]]);
  // Once paid it waits for the operator, and so moves from the end of the list to its top.
  expect(shown("orders")[0]!.id).toBe(String(late.id));
  const invoices = shown("invoices").map(({ id }) => id);
  // The open invoice to a person goes with the account. The issued one stays, and so does the one
  // that a company is still owed.
  expect([issued, open, due].map((id) => invoices.includes(String(id)))).toEqual([true, false, true]);
  orders.issueInvoice(due!);
  // The company's invoice keeps the header that it needs to be issued, but the email address is
  // emptied. The issued one no longer holds the name at all.
  expect(world.coins.invoices.peek(due!)).toMatchObject({ header: me.nickName, email: "" });
  expect(JSON.stringify(world.coins.invoices.peek(issued!))).not.toContain(me.nickName);
  // A notice without a living recipient must not end up among those addressed to everybody, so
  // their number is compared around the refund.
  const toldAll = world.support.notices.peekWhere("userId", EVERYBODY).length;
  orderShown(late).actions![0]!.run("");
  expect(world.support.notices.peekWhere("userId", EVERYBODY)).toHaveLength(toldAll);
  expect(orderShown(late)).toMatchObject({ title: expect.stringContaining("已退款") });
  // Taking the refund back makes the order wait again, at the top of the list.
  orderShown(late).press("未退款");
  expect(shown("orders")[0]!.id).toBe(String(late.id));
});

test("whoever cancels their account leaves neither 岚豆 nor cards behind", async () => {
  const backend = tryOut();
  const { clock, codeOn, phoneOf, world } = backend;
  const phone = "13903160001";
  const { id, nickName } = accountOf(backend, phone);
  const { call } = await phoneOf(phone, 1);
  await call("POST", "/pay/createOrder", { productId: 1, payType: 2 });
  const friend = await phoneOf("13903160002", 1);
  await friend.call("POST", "/activity/assistance/createAssistance");
  deskEntries(backend, "assistances")[0]!.press("助力"); // the first job seeker helps
  clock.advance(MINUTE);
  // Noted before the deletion, since the uses can't be looked up by their user once they are gone.
  const shown = world.props.uses.where("userId", id).map((use) => `"useId":${use.id},`);
  await call("GET", `/sms/logoff?phone=${phone}`);
  expect((await call("GET", `/user/set/logoff/?code=${codeOn(phone)}`)).code).toBe(200);
  await backend.store.transaction(() => true); // what others ask for next comes after it
  // Goes through all tables of both parts, so one that is added later is checked without a change
  // here.
  const tables = { ...world.coins, ...world.props };
  for (const [name, table] of Object.entries(tables)) {
    const left = table.look().map((record) => JSON.stringify(record));
    // The comma after a number keeps user 12 from being found in the records of user 123.
    const traces = [`"user/${id}"`, `"userId":${id},`, `"talentId":${id},`, nickName!, ...shown];
    expect(
      left.filter((record) => traces.some((trace) => record.includes(trace))),
      name,
    ).toEqual([]);
  }
  // The friend's prize was reached with the help of the account that is now gone, and has to stay
  // within reach.
  const { activityId } = (await friend.call("GET", "/activity/assistance/assistanceByUser")).data;
  expect((await friend.call("GET", `/activity/assistance/getAssistancePrize/${activityId}`)).code).toBe(200);
});
