/*
 * Follows a purchase on the test backend: first without packages, then with a chosen one that
 * reaches the pay page, and at last back to a fresh balance.
 */
import { expect, test } from "vitest";
import { navigator } from "@/core/navigator";
import { answerOnce, openLogic, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { moveCoins } from "../../../../backend/coins/coins";
import { ResumeRefreshLogic } from "./resume_refresh_logic";

test("the chosen package goes to the pay page, and what was bought there counts on return", async () => {
  const backend = startApp();
  const { userInfo } = await signIn(backend, "13903160001");
  const logic = openLogic(ResumeRefreshLogic);
  // The task below asks for the packages and gets this empty list, so it finds nothing to pay for
  // and shows the toast.
  answerOnce("/prop/payInfo", () => Response.json({ code: 200, data: [] }));
  await logic.toBalancePay.run();
  expect([VelmoraToast.text, logic.selectedId]).toEqual(["请选择套餐", null]);
  await logic.goods.load();
  await eventually(() => expect(logic.count.value).toMatchObject({ dou: 20, all: 7 }));

  const [first, second] = logic.goods.value!;
  // Nothing has been picked yet, so the first package counts as selected.
  expect(logic.selectedId).toBe(first!.id);
  logic.select(second!.id);
  await logic.toBalancePay.run();
  expect(navigator.top!.args).toMatchObject({ model: second, buyNum: 1, propType: "REFRESH", postId: null });

  // The coins come in while the pay page is on top; going back reloads the count, and 20 + 15
  // makes 35.
  moveCoins(backend, userInfo!.userId!, 15, "deposit");
  navigator.back();
  await eventually(() => expect(logic.count.value!.dou).toBe(35));
});
