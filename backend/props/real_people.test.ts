/*
 * Checks the two places where a town without sample people must not pretend: the helpers of an
 * assistance and the exposure that cards promise. Each test opens a fresh store under a random
 * name in the temporary directory, so nothing carries over between runs.
 */
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { createBackend } from "../app.ts";
import { moveCoins } from "../coins/coins.ts";
import { Store } from "../store/store.ts";
import { accountOf, deskEntries, tryOut } from "../testing.ts";

/** A town that began without sample people. */
const newTown = () =>
  tryOut(createBackend({ store: new Store(join(tmpdir(), `${crypto.randomUUID()}.sqlite`), false), sample: false }));

test("where people are real nobody stands there as the friend who helped, and the prize can be won all the same", async () => {
  const backend = newTown();
  await backend.phoneOf("13800138001", 1); // a stranger
  const { call } = await backend.phoneOf("13800138002", 1);
  const { activityId } = (await call("POST", "/activity/assistance/createAssistance")).data;
  // The help comes from the desk and not from another person, so the list of helpers names the
  // platform.
  deskEntries(backend, "assistances")[0]!.press("助力");
  const { data } = await call("GET", "/activity/assistance/assistanceByUser");
  expect(data.helpers).toEqual([{ name: "平台", avatar: "" }]);
  expect((await call("GET", `/activity/assistance/getAssistancePrize/${activityId}`)).code).toBe(200);
});

test("where people are real no card promises how many will see a post, on sale or bought", async () => {
  const backend = newTown();
  const { call } = await backend.phoneOf("13800138001", 2);
  // A new account needs coins before it can buy directly.
  moveCoins(backend, accountOf(backend, "13800138001").id, 1000, "deposit");
  const goods = (await call("GET", "/prop/payInfo?propType=EXPOSURE")).data;
  await call("POST", "/prop/order/directBuy", { productId: goods.at(-1).id, num: 1 });
  const owned = (await call("GET", "/prop/myProps?status=0")).data;
  const promises = [...goods.map((one: typeof goods) => one.relation[0].card), ...owned].map(
    ({ exposure }) => exposure,
  );
  // Goods on sale and cards owned come to four together, so one more good on sale changes the
  // length expected here.
  expect(promises).toEqual([0, 0, 0, 0]);
});
