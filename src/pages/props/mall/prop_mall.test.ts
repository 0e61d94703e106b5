import { expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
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
  expect(count.value).toMatchObject({ dou: 35 });

  await goOnline();
  moveCoins(backend, userInfo!.userId!, -5, "purchase"); // on another phone of theirs
  backend.store.commit();
  await eventually(() => expect(count.value).toMatchObject({ dou: 45 }));
});

test("“去使用” leads to the cards that one has, or to where they are sold", async () => {
  const backend = startApp();
  await signIn(backend, "13803160001", RoleType.Recruitment);
  const { bundles } = backend.world.props;
  const { useCard } = openLogic(PropMallLogic);
  const [card] = bundles.look().filter(({ kind, num }) => kind === "EXPOSURE" && num > 0);
  const leadsTo = async () => {
    await useCard.run("EXPOSURE");
    const { name } = navigator.page!;
    navigator.back();
    return name;
  };
  expect(await leadsTo()).toBe("/job_management/prop_exposure_use");
  const holds = { ...card!.holds, days: 1 };
  bundles.set(9_000_001, { ...card!, id: 9_000_001, holds });
  expect(await leadsTo()).toBe("/job_management/prop/list");
  for (const { id } of bundles.where("owner", card!.owner)) bundles.delete(id);
  expect(await leadsTo()).toBe("/job_management/prop/exposure");
});
