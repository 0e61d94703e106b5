/*
 * Checks that the balance follows the backend when the mall opens, when it is uncovered, after a
 * failed load and after a change from elsewhere.
 */
import { expect, test } from "vitest";
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { answerOnce, goOnline, openLogic, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { moveCoins } from "../../../../backend/coins/coins";
import { PropMallLogic } from "./prop_mall_logic";

test("the balance is true whenever the mall comes to sight, and stays when it can't be had", async () => {
  const backend = startApp();
  const { userInfo } = await signIn(backend, "13903160001");
  const { count } = openLogic(PropMallLogic);
  await eventually(() => expect(count.value).toMatchObject({ dou: 20 }));

  // Covers the mall with an empty page, adds 15 coins meanwhile and goes back, which makes the
  // mall load again: 20 becomes 35.
  const lookElsewhere = () => {
    void navigator.openPage(binding(() => null));
    moveCoins(backend, userInfo!.userId!, 15, "deposit");
    navigator.back();
  };
  lookElsewhere();
  await eventually(() => expect(count.value).toMatchObject({ dou: 35 }));
  answerOnce("/prop/wechat/count", () => Response.json({ code: 500, msg: "系统繁忙" }));
  lookElsewhere();
  await eventually(() => expect(count.state).toBe("failed"));
  // The second 15 have reached the backend, but the load failed, so the last known 35 stay.
  expect(count.value).toMatchObject({ dou: 35 });

  await goOnline();
  moveCoins(backend, userInfo!.userId!, -5, "purchase"); // on another phone of theirs
  backend.store.commit();
  // The 35 shown, the 15 missed and the 5 spent make 45.
  await eventually(() => expect(count.value).toMatchObject({ dou: 45 }));
});
