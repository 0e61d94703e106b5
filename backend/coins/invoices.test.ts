/*
 * Tests invoices from the recharge to the tax office, by calling the app's endpoints as a user and
 * pressing the admin panel's buttons as the operator. Three of the tests first empty the coin
 * tables they count on, then buy products, apply for invoices and compare what can still be
 * billed, what waits at the desk and what the user is told. The steps of a test build on one
 * another, so their order matters. The remaining test checks how typed invoice numbers are read.
 */
import { expect, test } from "vitest";
import { cancelAccount } from "../account/cancel_account.ts";
import { MINUTE } from "../clock.ts";
import { noticesOf } from "../support/notices.ts";
import { accountOf, deskEntries, tryOut } from "../testing.ts";
import { moveCoins } from "./coins.ts";
import { Payouts } from "./payouts.ts";
import type { Invoice } from "./world.ts";

const INVOICES = "/payment/invoiceRecord";
/**
 * A valid application but for the order ids; tests override single fields to have it refused.
 */
const FORM = {
  headerType: 1,
  headerContent: "方晓",
  taxpayerIdentificationNumber: "131082199001011234",
  email: "fang@qinghe.com",
};

test("a recharge stands on one invoice of its owner's, until that is void", async () => {
  const backend = tryOut();
  const { orders, invoices, movements } = backend.world.coins;
  // Seeded records would upset the counts and the positions that are checked below.
  for (const table of [orders, invoices, movements]) for (const { id } of table.look()) table.delete(id);
  const me = await backend.phoneOf("13803160001", 2);
  const stranger = await backend.phoneOf("13803160002", 2);
  // Products 1 and 2 are paid for, the third order stays unpaid.
  for (const productId of [1, 2, 3]) {
    const { data } = await me.call("POST", "/pay/createOrder", { productId, payType: 2 });
    const [order] = orders.where("number", data.data.orderId);
    if (productId < 3) await me.call("POST", "/pay/notify", { ticket: order!.ticket });
  }
  const [first, second, unpaid] = orders.look().map(({ id }) => id);
  const apply = async (ids: unknown[], form: object = {}, { call } = me) =>
    (await call("POST", `${INVOICES}/applyInvoice`, { ...FORM, orderIds: ids.join(), ...form })).msg;
  // The ids of the orders that can still go on an invoice.
  const open = async () =>
    (await me.call("POST", `${INVOICES}/getInvoiceOrderList`)).data.records.map(({ id }: { id: number }) => id);
  // Newest first, and without the unpaid order.
  expect(await open()).toEqual([second, first]);

  // Somebody else's order gets the same answer as an id that doesn't exist.
  expect(await apply([first], {}, stranger)).toBe("订单不存在");
  expect(await apply(["x"])).toBe("订单不存在");
  expect(await apply([])).toBe("请选择需要开发票的订单");
  expect(await apply([first, unpaid])).toContain("部分订单");
  expect(await apply([first], { email: "fang" })).toBe("请输入正确的电子邮箱");
  expect(await apply([first], { headerType: 3 })).toBe("请选择抬头类型");
  // The amount sent along must agree with the order, which is for 6.
  expect(await apply([first], { amount: 7 })).toContain("金额已变化");
  // None of the refused applications has left an invoice behind.
  expect(invoices.look()).toHaveLength(0);

  // The first order is named twice but billed once: 6 + 18 = 24, not 30.
  await apply([first, first, second]);
  expect(await apply([second])).toContain("部分订单");
  const [invoice] = invoices.look();
  expect(invoice).toMatchObject({ orderIds: [first, second], amount: 24 });
  const detail = `${INVOICES}/getInvoiceRecordDetail?id=${invoice!.id}`;
  expect((await stranger.call("GET", detail)).msg).toBe("发票不存在");

  // Presses the button on the first entry that has it, and fails if there is none.
  const act = (section: string, label: string) =>
    deskEntries(backend, section)
      .find(({ actions }) => actions?.some((action) => action.label === label))!
      .press(label);
  const atDesk = deskEntries(backend, "orders");
  expect(atDesk.find(({ id }) => id === String(first))!.text).toMatch(/^退款后发票作废：“方晓” ¥24，其中另有1笔/);
  // Whichever of the two paid orders this hits, the invoice stands on both and becomes void; the
  // other order can then be billed again.
  act("orders", "退款");
  expect((await me.call("GET", detail)).data.status).toBe(3);
  expect(await open()).toHaveLength(1);
});

test("an invoice that becomes void by itself waits until it is cancelled at the tax office, and one that can't be issued is asked for anew", async () => {
  const backend = tryOut();
  const { orders, invoices, movements } = backend.world.coins;
  for (const table of [orders, invoices, movements]) for (const { id } of table.look()) table.delete(id);
  const { call } = await backend.phoneOf("13803160001", 2);
  const { id: me } = accountOf(backend, "13803160001");
  // Buys and pays for the products, then asks for one invoice over everything that is open,
  // including orders left from earlier steps.
  const apply = async (...products: number[]) => {
    for (const productId of products) {
      const { data } = await call("POST", "/pay/createOrder", { productId, payType: 2 });
      await call("POST", "/pay/notify", { ticket: orders.where("number", data.data.orderId)[0]!.ticket });
    }
    return askAgain();
  };
  // Returns the id of the last invoice in the table, which is the one just applied for.
  const askAgain = async () => {
    const { records } = (await call("POST", `${INVOICES}/getInvoiceOrderList`)).data;
    const orderIds = records.map(({ id }: { id: number }) => id).join();
    expect(await call("POST", `${INVOICES}/applyInvoice`, { ...FORM, orderIds })).toMatchObject({ code: 200 });
    return String(invoices.look().at(-1)!.id);
  };
  const shown = (id: string, sought = "") => deskEntries(backend, "invoices", sought).find((one) => one.id === id)!;
  const press = async (place: string, text = "") =>
    expect(await (await backend.atDesk()).press(place, { text })).toBe("");
  // Refunds only the first order on the invoice; any others on it stay paid.
  const refundOf = (id: string) => press(`orders/${invoices.peek(id)!.orderIds[0]}/退款`);
  // Reads the section directly, for the marks of entries that wait for the operator.
  const waiting = () =>
    backend.desk
      .find(({ id }) => id === "invoices")!
      .entries()
      .flatMap(({ id, waits }) => (waits ? id : []));
  const news = () => noticesOf(backend, me).map(({ title, content }) => `${title} ${content}`);

  const mistyped = await apply(1);
  await press(`invoices/${mistyped}/驳回`, "纳税人识别号少一位。");
  // The typed full stop is cut, so that the notice has just one before its next sentence.
  expect(news()[0]).toMatch(/^发票申请未通过 您.*的6元发票未通过审核：纳税人识别号少一位。仍可开票.*重新申请。$/);
  const { data } = await call("GET", `${INVOICES}/getInvoiceRecordList`);
  expect(data.records).toMatchObject([{ status: 3, refusedFor: "纳税人识别号少一位" }]);
  // The refusal has released the order, so it can be applied for again at once.
  const unissued = await askAgain();
  expect(waiting()).toEqual([unissued]);
  await refundOf(unissued);
  // The tax office never had this invoice, so nothing is left to do when it becomes void.
  expect([waiting(), shown(unissued).title]).toEqual([[], "¥6 · 已作废 · “方晓”"]);
  await press(`invoices/${unissued}/已开具`, "24312000000087654321"); // just before, at the tax office
  // Now that it counts as issued, the void invoice waits to be cancelled at the tax office.
  expect([waiting(), shown(unissued).text]).toEqual([[unissued], expect.stringContaining("在税务局仍有效")]);
  await press(`invoices/${unissued}/税务局已作废`);
  expect([waiting(), shown(unissued).actions]).toEqual([[], []]);

  const issued = await apply(2, 3);
  await press(`invoices/${issued}/开具`, "24312000000012345678");
  const toldBefore = news().length;
  await refundOf(issued);
  // One notice tells of both the refund and the void invoice.
  expect(news()).toHaveLength(toldBefore + 1);
  expect(news()[0]).toMatch(/^岚豆充值已退款 您.*岚豆充值已退款，.*的48元发票因此作废。仍可开票.*重新申请。$/);
  // Undoing the refund makes the order billable again, but doesn't revive the void invoice.
  await press(`orders/${invoices.peek(issued)!.orderIds[0]}/未退款`);
  expect(news()[0]).toMatch(/充值已到账。仍可开票.*重新申请。$/);
  await refundOf(issued);
  const again = await askAgain();
  // Both wait for different reasons: the old one is to be cancelled, the new one to be issued.
  expect(waiting()).toEqual([issued, again]);
  expect(shown(issued).text).toContain("在税务局仍有效");
  await press(`invoices/${issued}/税务局已作废`);
  // The three notices are for the refund, its undoing and the second refund. Cancelling the old
  // invoice at the tax office adds none.
  expect([waiting(), news().length]).toEqual([[again], toldBefore + 3]);
  expect(shown(issued, "24312000000012345678")).toMatchObject({ title: "¥48 · 已作废 · “方晓”", actions: [] });

  // Without typed numbers this works only because the world here is still invented.
  await press(`invoices/${again}/开具`);
  await press(`invoices/${again}/作废`); // as the operator has just done at the tax office
  expect([waiting(), news()[0]]).toEqual([[], expect.stringMatching(/元发票已作废。仍可开票/)]);
});

test("where people are real, an invoice has the numbers that stand on it", () => {
  const backend = tryOut();
  const { coins, market } = backend.world;
  market.companies.delete(1001); // the first that was made up
  const id = backend.nextId();
  // Puts the invoice back as not issued before each try, and relies on its being the first entry
  // listed.
  const issue = (typed: string) => {
    coins.invoices.set(id, { ...coins.invoices.look()[0]!, id, issued: null });
    deskEntries(backend, "invoices")[0]!.press("开具", typed);
    return coins.invoices.peek(id)!.issued;
  };
  // A long number alone, a short one before its code, and a short one in full-width digits after
  // its code.
  for (const [typed, number, code] of [
    ["24312000000012345678", "24312000000012345678", ""],
    ["12345678 0320021002", "12345678", "0320021002"],
    ["发票代码：032002100211 发票号码：１２３４５６７８", "12345678", "032002100211"],
  ] as const)
    expect(issue(typed)).toEqual({ number, code });
  // The date has eight digits like the number, so it's unclear which is meant.
  const withDate = "开票日期20261231 代码037002100311 号码12345678";
  // In turn: nothing, a number without a code, a code without a number, 19 digits, and two
  // possible numbers.
  for (const typed of ["", "12345678", "032002100211", "2431200000001234567", withDate])
    expect(() => issue(typed), typed).toThrow("20位的发票号码，或8位的发票号码和10位或12位的发票代码");
});

test("what red envelopes hold is on no invoice until it comes back, and one that was over it is void once it has reached somebody", async () => {
  const backend = tryOut();
  const { orders, invoices, movements, payouts } = backend.world.coins;
  for (const table of [orders, invoices, movements, payouts]) for (const { id } of table.look()) table.delete(id);
  const { call } = await backend.phoneOf("13803160001", 2);
  const { id: me } = accountOf(backend, "13803160001");
  for (const productId of [7, 1]) {
    const { data } = await call("POST", "/pay/createOrder", { productId, payType: 2 });
    await call("POST", "/pay/notify", { ticket: orders.where("number", data.data.orderId)[0]!.ticket });
    // Gives the two recharges different times.
    backend.clock.advance(MINUTE);
  }
  // For each order: what can still be billed, what red envelopes hold of it, and what is billed
  // already.
  const open = async () =>
    (await call("POST", `${INVOICES}/getInvoiceOrderList`)).data.records.map(
      (one: { totalFeeYuan: number; inRedEnvelopes: number; billed: number }) => [
        one.totalFeeYuan,
        one.inRedEnvelopes,
        one.billed,
      ],
    );
  // A positive amount leaves the balance for an envelope, a negative one brings it back.
  const envelope = (amount: number, interview: number) =>
    moveCoins(backend, me, -amount, amount > 0 ? "envelope" : "envelopeBack", interview);
  // Stands for an envelope that has reached user 1; the id is that of the interview it was moved
  // for.
  const pay = (id: number, amount: number) => {
    payouts.set(id, { id, userId: 1, amount, number: String(id), state: "byHand", at: 0 });
    new Payouts(backend).settle(id, "paid");
  };
  const apply = () => call("POST", `${INVOICES}/applyInvoice`, { ...FORM, orderIds: String(orders.look()[0]!.id) });
  const small = [6, 0, 0];
  expect(await open()).toEqual([small, [648, 0, 0]]);
  envelope(500, 1);
  // The large recharge bears the envelope: 648 - 500 = 148 can be billed.
  expect(await open()).toEqual([small, [148, 500, 0]]);
  await apply();
  // With 148 billed and 500 held, nothing of the large recharge is left to bill.
  expect(await open()).toEqual([small]);
  envelope(-500, 1); // nobody has earned it
  // The 500 that came back can be billed separately, beside the 148 on the first invoice.
  expect(await open()).toEqual([small, [500, 0, 148]]);
  await apply();
  const [first, second] = invoices.look() as [Invoice, Invoice];
  const detail = await call("GET", `${INVOICES}/getInvoiceRecordDetail?id=${second.id}`);
  expect(detail.data).toMatchObject({
    amount: 500,
    orderList: [{ totalFeeYuan: 500, inRedEnvelopes: 0, billed: 148 }],
  });
  const areVoid = () => [first, second].map(({ id }) => invoices.peek(id)!.isVoid);

  envelope(6, 2); // the other recharge pays for it
  pay(2, 6);
  // The large recharge is fully billed, so the 6 come out of the small one and no invoice has to
  // give way.
  expect([await open(), areVoid()]).toEqual([[], [false, false]]);
  envelope(400, 3);
  // An envelope that is merely on its way voids nothing; only its payment does.
  expect(areVoid()).toEqual([false, false]);
  pay(3, 400);
  // Now 6 + 400 = 406 were paid out. Without the void invoice over 500, the large recharge bears
  // them all and 648 - 148 - 406 = 94 can be billed; the small one is free again.
  expect([await open(), areVoid()]).toEqual([
    [small, [94, 406, 148]],
    [false, true],
  ]);
  expect(noticesOf(backend, me)[0]!.content).toMatch(/500元发票已作废.*面试红包.*重新申请/);

  await apply();
  deskEntries(backend, "invoices")[1]!.press("开具");
  envelope(10, 4); // on its way when its payer goes
  await cancelAccount(backend, accountOf(backend, "13803160001"));
  expect(invoices.look().filter(({ isVoid }) => !isVoid)).toEqual([]);
  // After the account is deleted, only the invoice that was issued is still listed, without its
  // header, because it has yet to be cancelled at the tax office.
  expect(deskEntries(backend, "invoices")).toMatchObject([
    { title: "¥94 · 已作废 · 账号已注销", actions: [{ label: "税务局已作废" }] },
  ]);
});
