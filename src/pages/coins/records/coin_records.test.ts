/*
 * Makes one account recharge, spend and get coins back, then reads the recharges and the three
 * lists of movements to their end. The texts are built by the same functions the page uses, so
 * wording and sign are checked together with the order of the entries.
 */
import { expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { PropApi } from "@/net/apis/prop_api";
import { openLogic, signIn, startApp } from "@/testing/app";
import { moveCoins } from "../../../../backend/coins/coins";
import { Orders } from "../../../../backend/coins/orders";
import { accountOf } from "../../../../backend/testing";
import { boughtIn, CoinRecordsLogic, causeOf } from "./coin_records_logic";

test("every recharge and every movement is there, under what it was for and the way it went", async () => {
  const backend = startApp();
  await signIn(backend, "13803160001", RoleType.Recruitment);
  const me = { account: accountOf(backend, "13803160001"), dignity: 2 as const, token: "" };
  const { id } = me.account;
  // Entries the account already has would spoil the counts below.
  for (const table of [backend.world.coins.movements, backend.world.coins.orders]) table.deleteWhere("userId", id);
  const orders = new Orders(backend);
  const paid = Array.from({ length: 12 }, () => orders.make(me, 3, 2));
  for (const order of paid) orders.pay(order);
  orders.make(me, 7, 2); // nobody has paid for it
  moveCoins(backend, id, -20, "envelope");
  moveCoins(backend, id, 20, "envelopeBack");
  await PropApi.payDirect({ productId: 11, num: 1 });
  orders.refund(backend.world.coins.orders.get(paid[0]!.id)!);

  const { recharges, movements } = openLogic(CoinRecordsLogic);
  for (const list of [recharges, ...movements]) {
    await list.refresh();
    // Twelve recharges may not fit on one page, so loading goes on until the list has no more to
    // offer.
    while (list.more === "idle") await list.loadMore();
  }
  // Sorted, since the refunded one may stand anywhere. The unpaid order is missing from the list.
  const bought = recharges.rows.map((one) => `${boughtIn(one)} +${one.dou}`).sort();
  expect(bought).toEqual([...Array(11).fill("30岚豆 +30"), "30岚豆（已退款） +30"]);
  const [all, gained, used] = movements.map(({ rows }) =>
    rows.map((one) => `${causeOf(one)} ${one.handleType === 1 ? "+" : "-"}${one.num}`),
  );
  expect(used).toEqual(["充值扣回 -30", "购买道具 -30", "发布红包岗位 -20"]);
  expect(gained).toEqual(["红包退回 +20", ...Array(12).fill("岚豆充值 +30")]);
  // Newest first: refund, purchase, envelope back, envelope, and then the latest recharge.
  expect(all!.slice(0, 5)).toEqual([...used!.slice(0, 2), gained![0], used![2], gained![1]]);
  // 13 came in and 3 went out; the unpaid order moved nothing.
  expect(all).toHaveLength(16);
});
