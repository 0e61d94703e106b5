import { expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";
import { PropApi } from "@/net/apis/prop_api";
import { choose, reach, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { moveCoins } from "../../../../backend/coins/coins";
import { accountOf } from "../../../../backend/testing";
import { CardGoodsLogic } from "./card_goods_logic";

const ADMINISTRATOR = "13803160001";
const RECRUITER = "13803160002";

async function shopFor(phone: string, name: "/job_management/prop/chat" | "/job_management/prop/exposure") {
  const backend = startApp();
  await signIn(backend, phone, RoleType.Recruitment);
  void navigator.reset(name);
  const logic = await reach(CardGoodsLogic);
  await logic.goods.load();
  return { backend, logic };
}

test("an administrator buys any number of what is chosen, for no post", async () => {
  for (const [name, propType] of [
    ["/job_management/prop/chat", "CHAT"],
    ["/job_management/prop/exposure", "EXPOSURE"],
  ] as const) {
    const { logic } = await shopFor(ADMINISTRATOR, name);
    const [first, second] = logic.goods.value!;
    expect(logic.chosen).toBe(first);
    logic.count = 5;
    logic.choose(second!.id);
    logic.toBalancePay();
    expect(navigator.top!.args).toMatchObject({
      model: second!.with({ buyNum: 5 }),
      buyNum: 5,
      propType,
      postId: null,
    });
  }
});

test("anybody else buys an exposure card for one of their posts, the first unless they change it", async () => {
  const { backend, logic } = await shopFor(RECRUITER, "/job_management/prop/exposure");
  await eventually(() => expect(logic.post).not.toBeNull());
  const { post } = logic;
  await choose(logic.changePost.run, null);
  expect(logic.post).toBe(post);
  const other = (await granted(PostApi.getListByUserIdSort())).findLast(({ prop }) => !prop)!;
  await choose(logic.changePost.run, other);
  logic.toBalancePay();
  expect(navigator.top!.args).toMatchObject({ buyNum: 1, postId: other.id });

  for (const { id } of backend.world.market.posts.look()) backend.world.market.posts.delete(id);
  void navigator.reset("/job_management/prop/exposure");
  const again = await reach(CardGoodsLogic);
  await again.goods.load();
  again.toBalancePay();
  expect([navigator.page!.name, VelmoraToast.text]).toEqual(["/job_management/prop/exposure", "请选择曝光职位"]);
});

test("nobody pays for a second card while one works for the post, and another post is offered first", async () => {
  const { backend, logic } = await shopFor(RECRUITER, "/job_management/prop/exposure");
  await eventually(() => expect(logic.post).not.toBeNull());
  const { post } = logic;
  moveCoins(backend, accountOf(backend, RECRUITER).id, 1000, "deposit");
  await PropApi.payDirect({ productId: logic.chosen!.id, num: 1, postId: post!.id });

  void navigator.reset("/job_management/prop/exposure");
  const again = await reach(CardGoodsLogic);
  await again.goods.load();
  await eventually(() => expect(again.post).toMatchObject({ id: expect.any(Number), prop: false }));
  expect(again.post!.id).not.toBe(post!.id);
  await choose(again.changePost.run, post!.with({ prop: true }));
  again.toBalancePay();
  expect([navigator.top!.name, VelmoraToast.text]).toEqual(["/job_management/prop/exposure", "该职位正在使用曝光卡"]);
});
