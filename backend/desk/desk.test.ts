import { expect, test } from "vitest";
import { tryOut } from "../testing.ts";

test("a button that is pressed twice does not press the one that has taken its place", async () => {
  const { phoneOf, world, fetch } = tryOut();
  const { call } = await phoneOf("13903160001", 1);
  await call("POST", "/pay/createOrder", { productId: 3, payType: 2 });
  const order = world.coins.orders.look().at(-1);
  const desk = (init?: RequestInit) => fetch(new Request("http://localhost/desk", init));
  const [, action] = new RegExp(`value="(orders/${order!.id}/.*?)"`).exec(await (await desk()).text())!;
  for (let time = 0; time < 2; time++) await desk({ method: "POST", body: new URLSearchParams({ action: action! }) });
  const { paidAt, refundedAt } = world.coins.orders.get(order!.id)!;
  expect([paidAt !== null, refundedAt]).toEqual([true, null]);
});
