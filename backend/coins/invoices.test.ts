import { expect, test } from "vitest";
import { tryOut } from "../testing.ts";

const INVOICES = "/payment/invoiceRecord";
const FORM = {
  headerType: 1,
  headerContent: "方晓",
  taxpayerIdentificationNumber: "131082199001011234",
  email: "fang@qinghe.com",
};

test("a recharge stands on one invoice of its owner's, until that is void", async () => {
  const backend = tryOut();
  const { orders, invoices } = backend.world.coins;
  for (const table of [orders, invoices]) for (const { id } of table.look()) table.delete(id);
  const me = await backend.phoneOf("13803160001", 2);
  const stranger = await backend.phoneOf("13803160002", 2);
  for (const productId of [1, 2, 3]) {
    const { data } = await me.call("POST", "/pay/createOrder", { productId, payType: 2 });
    const [order] = orders.where("number", data.data.orderId);
    if (productId < 3) await me.call("POST", "/pay/notify", { ticket: order!.ticket });
  }
  const [first, second, unpaid] = orders.look().map(({ id }) => id);
  const apply = async (ids: unknown[], form: object = {}, { call } = me) =>
    (await call("POST", `${INVOICES}/applyInvoice`, { ...FORM, amount: 1, orderIds: ids.join(), ...form })).msg;
  const open = async () =>
    (await me.call("POST", `${INVOICES}/getInvoiceOrderList`)).data.records.map(({ id }: { id: number }) => id);
  expect(await open()).toEqual([second, first]);

  expect(await apply([first], {}, stranger)).toBe("订单不存在");
  expect(await apply(["x"])).toBe("订单不存在");
  expect(await apply([])).toBe("请选择需要开发票的订单");
  expect(await apply([first, unpaid])).toContain("部分订单");
  expect(await apply([first], { email: "fang" })).toBe("请输入正确的电子邮箱");
  expect(await apply([first], { headerType: 3 })).toBe("请选择抬头类型");
  expect(invoices.look()).toHaveLength(0);

  await apply([first, first, second]);
  expect(await apply([second])).toContain("部分订单");
  const [invoice] = invoices.look();
  expect(invoice).toMatchObject({ orderIds: [first, second], amount: 24 });
  const detail = `${INVOICES}/getInvoiceRecordDetail?id=${invoice!.id}`;
  expect((await stranger.call("GET", detail)).msg).toBe("发票不存在");

  const act = (section: string, label: string) =>
    backend.desk
      .find(({ id }) => id === section)!
      .entries()
      .flatMap(({ actions }) => actions ?? [])
      .find((action) => action.label === label)!
      .run("");
  act("orders", "退款");
  expect((await me.call("GET", detail)).data.status).toBe(3);
  expect(await open()).toHaveLength(1);
});
