/*
 * Runs the allocation logic against the test backend, without its view, from choosing colleagues
 * to the records and the purchase of missing cards. The cases turn on what the user can't see: an
 * answer that is lost after the server has acted, a bundle that is too small, and an earlier visit
 * with an unclear end. The dialogs are answered through choose(), and results are read from the
 * toast, the open page and the backend's own tables.
 */
import { expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { propTypes } from "@/shared/prop_kind";
import { answerOnce, choose, loseAnswer, openLogic, reach, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { moveCoins } from "../../../../backend/coins/coins";
import { BalancePayLogic } from "../../coins/balance_pay/balance_pay_logic";
import { PaySuccessLogic } from "../../coins/pay_success/pay_success_logic";
import { PropAllocationLogic } from "./allocate/prop_allocation_logic";
import { PropAllocationListLogic } from "./bundles/prop_allocation_list_logic";
import { PropRecordLogic } from "./records/prop_record_logic";

test("cards are handed out once, though the answer gets lost, and stand in the records", async () => {
  const backend = startApp();
  const { handings } = backend.world.props;
  // Clears what the backend starts with, so that the records at the end hold this test's
  // allocation alone.
  for (const { id } of handings.look()) handings.delete(id);
  await signIn(backend, "13803160001", RoleType.Recruitment);
  const { bundles } = openLogic(PropAllocationListLogic);
  await bundles.refresh();
  const bundle = bundles.rows.find(({ propType }) => propType === propTypes.CHAT)!;

  const logic = openLogic(PropAllocationLogic, { bundle });
  // Nobody is chosen yet, so submit stops at the toast and sends nothing.
  await logic.submit.run();
  expect(VelmoraToast.text).toBe("请选择分配对象");
  await eventually(() => expect(logic.colleagues.value).toHaveLength(2));
  const [first, second] = logic.colleagues.value!;
  logic.chosen = [first!, second!];
  // The second asks for the whole bundle and the first gets one by default, which makes one card
  // too many.
  logic.setNum(second!, bundle.num!);
  await choose(logic.submit.run, false); // they don't buy the one that is missing

  logic.setNum(second!, 2);
  // Leaving somebody out keeps their number: chosen again on the next line, the second still gets
  // 2, so 1 + 2 = 3 cards are asked for.
  logic.leaveOut(second!);
  logic.chosen = [first!, second!];
  loseAnswer("/prop/appAssign");
  await logic.submit.run();
  expect(VelmoraToast.text).toContain("暂不确定是否分配成功");
  // The server has acted although its answer was lost. The page stays open, and the bundles loaded
  // anew show three cards fewer.
  expect([logic.page.isOpen, logic.bundle.num]).toEqual([true, bundle.num! - 3]);
  // The same request again ends in success without handing out a second time; the single record
  // below proves it.
  await logic.submit.run();
  expect([logic.page.isOpen, VelmoraToast.text]).toEqual([false, "分配成功"]);

  const log = openLogic(PropRecordLogic);
  await log.records.refresh();
  const users = [
    { user: first!.hrName, num: 1 },
    { user: second!.hrName, num: 2 },
  ];
  expect(log.records.rows).toMatchObject([{ propType: propTypes.CHAT, users }]);
  // No exposure cards were handed out, so the records are empty under that filter.
  await choose(log.showPropType.run, { title: "曝光卡", propType: propTypes.EXPOSURE });
  await eventually(() => expect([log.filter.title, log.records.state]).toEqual(["曝光卡", "empty"]));
});

test("who has too few cards for their colleagues buys just those that are missing, and hands them out", async () => {
  const backend = startApp();
  const { userInfo } = await signIn(backend, "13803160001", RoleType.Recruitment);
  // Coins to pay with; otherwise the purchase below could fail for another reason.
  moveCoins(backend, userInfo!.userId!, 1000, "deposit");
  const bundle = (await granted(PropApi.getAssignList())).find(({ propType }) => propType === propTypes.EXPOSURE)!;
  // The page is opened through the navigator on top of a home page, because this test leaves it
  // for the payment and comes back.
  void navigator.reset("/jobhunter/home");
  void navigator.open("/job_management/prop_allocation", { bundle });
  const logic = await reach(PropAllocationLogic);
  await eventually(() => expect(logic.colleagues.value).toHaveLength(2));
  logic.chosen = logic.colleagues.value!.slice(0, 1);
  // One colleague asks for two more than there are, so buyNum is (num + 2) - num = 2.
  logic.setNum(logic.chosen[0]!, bundle.num! + 2);
  await choose(logic.submit.run, true);

  const payment = await reach(BalancePayLogic);
  expect(payment.page.args.buyNum).toBe(2);
  await payment.pay.run();
  (await reach(PaySuccessLogic)).leave();
  // Leaving the success page uncovers the allocation page, and that makes the logic load the
  // bundles again.
  expect(navigator.top).toBe(logic.page);
  await eventually(() => expect(logic.bundle.num).toBe(bundle.num! + 2));
  // The choice and its number have outlasted the purchase, and the bundle now holds just enough.
  await logic.submit.run();
  expect([logic.page.isOpen, VelmoraToast.text]).toEqual([false, "分配成功"]);
});

test("nobody is sent to buy cards that would not lie with those that are too few", async () => {
  const backend = startApp();
  await signIn(backend, "13803160001", RoleType.Recruitment);
  const { bundles } = backend.world.props;
  const shortened = bundles.get(bundles.look().find(({ kind }) => kind === "EXPOSURE")!.id)!;
  // With 4 days left, no card on sale matches in validityDay, so buyMissing finds no model and
  // throws the server's refusal instead of asking.
  shortened.holds = { ...shortened.holds, days: 4 }; // the rest of one that has begun to work
  const bundle = (await granted(PropApi.getAssignList())).find(({ id }) => id === shortened.id)!;
  const logic = openLogic(PropAllocationLogic, { bundle });
  await eventually(() => expect(logic.colleagues.value).toHaveLength(2));
  logic.chosen = logic.colleagues.value!.slice(0, 1);
  logic.setNum(logic.chosen[0]!, bundle.num! + 1);
  await logic.submit.run();
  // No payment page was opened, and the toast carries the server's own words.
  expect([navigator.top, VelmoraToast.text]).toEqual([logic.page, `道具数量不足，剩余${bundle.num}张`]);
});

test("what an earlier visit has handed out is told of, whatever this one has tried before", async () => {
  const backend = startApp();
  const { handings } = backend.world.props;
  await signIn(backend, "13803160001", RoleType.Recruitment);
  const { bundles } = openLogic(PropAllocationListLogic);
  await bundles.refresh();
  const before = handings.look().length;
  // Each visit has a logic of its own, with the same first colleague and a number of one unless it
  // is set.
  const visit = async () => {
    const logic = openLogic(PropAllocationLogic, { bundle: bundles.rows[0]! });
    await eventually(() => expect(logic.colleagues.value).toHaveLength(2));
    logic.chosen = logic.colleagues.value!.slice(0, 1);
    return logic;
  };
  loseAnswer("/prop/appAssign");
  const first = await visit();
  await first.submit.run();
  first.page.close();

  const again = await visit();
  // Far more than the bundle holds, so this attempt is refused and hands out nothing. It must not
  // make the app forget the unclear one before it.
  again.setNum(again.chosen[0]!, 999);
  await choose(again.submit.run, false); // they don't buy what is missing
  // Now the request equals that of the first visit, so the question comes whether to allocate once
  // more.
  again.setNum(again.chosen[0]!, 1);
  await choose(again.submit.run, true); // they want it once more
  // Two allocations: the one whose answer was lost and the one confirmed just now.
  expect([VelmoraToast.text, handings.look().length - before]).toEqual(["分配成功", 2]);
});

test("a colleague beyond the first hundred can be chosen too", async () => {
  await signIn(startApp(), "13803160001", RoleType.Recruitment);
  // The first answer names two pages, which keeps the loop in everybody() going. Each page brings
  // one colleague, and they have to end up in page order.
  for (const page of [2, 1])
    answerOnce(`propAllocationManager?pageNum=${page}`, () =>
      Response.json({ code: 200, data: { records: [{ userId: page, hrName: `第${page}页` }], pages: 2 } }),
    );
  const { colleagues } = openLogic(PropAllocationLogic);
  await eventually(() => expect(colleagues.value).toMatchObject([{ hrName: "第1页" }, { hrName: "第2页" }]));
});
