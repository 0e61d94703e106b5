/*
 * Runs the invoice pages' logic against a backend started in the test: choosing orders, filling in
 * the form, the history and the detail. Each of the first two tests starts a world of its own with
 * a known number of paid orders, and what one page yields is handed to the next as its arguments.
 * The last test checks the format of amounts alone.
 */
import { expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { HeaderType } from "@/shared/codes";
import { goOnline, loseAnswer, openLogic, settled, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { Orders } from "../../../../backend/coins/orders";
import { accountOf, deskEntries } from "../../../../backend/testing";
import { InvoiceApplyEditLogic } from "./apply/invoice_apply_edit_logic";
import { InvoiceLogic } from "./centre/invoice_logic";
import { InvoiceDetailLogic } from "./detail/invoice_detail_logic";
import { InvoiceHistoryLogic } from "./history/invoice_history_logic";
import { inYuan } from "./money";

const PHONE = "13803160001";

/** An administrator whose company has paid for so many recharges: the newest is the last one. */
async function companyWith(count: number) {
  const backend = startApp();
  const { coins } = backend.world;
  // What the world already holds is removed, so that the counts below rest on the orders paid here
  // alone.
  for (const table of [coins.orders, coins.invoices, coins.movements])
    for (const { id } of table.look()) table.delete(id);
  const orders = new Orders(backend);
  const me = { account: accountOf(backend, PHONE), dignity: 2 } as Parameters<Orders["make"]>[0];
  for (let nth = 0; nth < count; nth++) orders.pay(orders.make(me, (nth % 3) + 1, 2));
  await signIn(backend, PHONE, RoleType.Recruitment);
  return { ...backend, orders };
}

async function centre() {
  const logic = openLogic(InvoiceLogic);
  await logic.orders.refresh();
  return logic;
}

test("all means all pages, and no more than one invoice can hold", async () => {
  await companyWith(203);
  const logic = await centre();
  logic.toApplyInvoicePage();
  expect(VelmoraToast.text).toBe("请选择需要开发票的订单");
  expect(logic.orders.rows).toHaveLength(10);
  await logic.toggleAll.run();
  // The first page has ten rows, yet 200 of the 203 orders are chosen, so the remaining pages were
  // fetched too. It still counts as all, though three are left out.
  expect([logic.isAll, logic.chosen.length, VelmoraToast.text]).toEqual([
    true,
    200,
    "每次最多200单，已选择最近的200单",
  ]);

  logic.toggle(logic.orders.rows[0]!);
  expect([logic.isAll, logic.chosen.length]).toEqual([false, 199]);
  // With one missing, the first run fills the choice up again; the second finds everything chosen
  // and clears it.
  await logic.toggleAll.run();
  await logic.toggleAll.run();
  expect(logic.chosen).toEqual([]);

  // A refreshed list starts with an empty choice.
  logic.toggle(logic.orders.rows[0]!);
  await logic.orders.refresh();
  expect(logic.chosen).toEqual([]);
});

test("an invoice is asked for once, though the answer gets lost, and is read once the desk has issued it", async () => {
  const { world, desk, store } = await companyWith(12);
  const listed = await centre();
  // Tapped as third, first, second, but handed on in the order of the list.
  for (const nth of [2, 0, 1]) listed.toggle(listed.orders.rows[nth]!);
  listed.toApplyInvoicePage();
  await settled();
  const { orders } = navigator.top!.args as { orders: typeof listed.chosen };
  expect(orders).toEqual(listed.orders.rows.slice(0, 3));
  navigator.back();

  const form = openLogic(InvoiceApplyEditLogic, { orders });
  const { typed } = form;
  // What was typed stays, so each round mends one mistake and meets the next. A lone blank counts
  // as no header.
  for (const [field, text, mistake] of [
    ["personalHeader", " ", "请输入发票抬头"],
    ["personalHeader", "方晓", "请输入纳税人识别号"],
    ["taxNumber", "91131082MA0ABCDE1X", "请输入电子邮箱"],
    ["email", "fang@qinghe", "请输入正确的电子邮箱"],
  ] as const) {
    typed[field] = text;
    await form.apply.run();
    expect(VelmoraToast.text).toBe(mistake);
  }
  Object.assign(typed, { email: "fang@qinghe.com", companyHeader: "青禾软件", companyBank: "建设银行" });
  form.headerType = HeaderType.company;
  // Two of the three orders are applied for, which leaves 10 of the 12 to choose further down.
  form.orders = orders.slice(1);

  // The backend has stored the invoice, but the form doesn't know and stays open. Sending it again
  // must close the form without making a second invoice, which the single row in the history
  // proves.
  loseAnswer("applyInvoice");
  await form.apply.run();
  expect([form.page.isOpen, world.coins.invoices.look()]).toMatchObject([true, [{ headerType: 2 }]]);
  await form.apply.run();
  expect([form.page.isOpen, VelmoraToast.text]).toEqual([false, "开票申请已提交"]);

  const history = openLogic(InvoiceHistoryLogic);
  await history.invoices.refresh();
  expect(history.invoices.rows).toMatchObject([{ invoiceHeader: "青禾软件", status: 1, invoiceCode: null }]);
  const left = await centre();
  await left.toggleAll.run();
  expect(left.chosen).toHaveLength(10);

  const detail = openLogic(InvoiceDetailLogic, { model: history.invoices.rows[0] });
  await detail.invoice.load();
  expect(detail.invoice.value?.status).toBe(1);
  await goOnline();
  // The desk issues the invoice while the detail is open; nothing here loads the detail again, so
  // it has to follow by itself.
  deskEntries({ desk, store }, "invoices")[0]!.press("开具");
  store.commit();
  await eventually(() => expect(detail.invoice.value?.status).toBe(2));
  expect(detail.invoice.value).toMatchObject({
    status: 2,
    invoiceCode: expect.stringMatching(/^0\d{11}$/),
    companyBank: "建设银行",
    amount: orders.slice(1).reduce((sum, { totalFeeYuan }) => sum + totalFeeYuan!, 0),
    orderList: [{ id: orders[1]!.id }, { id: orders[2]!.id }],
  });
});

test("amounts have no zeros in front, and keep their cents", () => {
  expect([0, 180, 12_800, 99.9].map(inYuan)).toEqual(["0", "180", "12,800", "99.90"]);
});
