import { expect, test } from "vitest";
import { Members } from "../team/members.ts";
import { accountOf, tryOut } from "../testing.ts";
import { give } from "./owners.ts";

test("only the administrator hands out cards, to colleagues, and no more than there are", async () => {
  const backend = tryOut();
  const { handings } = backend.world.props;
  const before = handings.look().length;
  const me = await backend.phoneOf("13803160001", 2);
  const colleague = await backend.phoneOf("13803160002", 2);
  const { id } = accountOf(backend, "13803160002");
  const cards = async ({ call }: typeof me): Promise<number> =>
    (await call("GET", "/prop/assignList")).data.reduce((sum: number, { num }: { num: number }) => sum + num, 0);
  const [bundle] = (await me.call("GET", "/prop/assignList")).data;
  const hand = async (users: object[], { call } = me) => {
    const { data, msg } = await call("POST", "/prop/appAssign", { belongId: bundle.id, users });
    return data?.msg ?? msg;
  };
  const [stock, own] = [await cards(me), await cards(colleague)];

  const elsewhere = accountOf(backend, "13803160004").id;
  expect(await hand([])).toBe("请选择分配对象");
  for (const users of [[{ userId: elsewhere, num: 1 }], [{ userId: id, num: -1 }]])
    expect(await hand([{ userId: id, num: 1 }, ...users])).toContain("不存在");
  expect(
    await hand([
      { userId: id, num: bundle.num },
      { userId: id, num: 1 },
    ]),
  ).toContain("数量不足");
  await hand([{ userId: id, num: 1 }], colleague);
  expect([await cards(me), await cards(colleague), handings.look().length]).toEqual([stock, own, before]);

  expect(await hand([{ userId: id, num: 2 }])).toBe("分配成功");
  expect([await cards(me), await cards(colleague), handings.look().length]).toEqual([stock - 2, own + 2, before + 1]);
});

test("what an administrator can hand out, and the company has in stock, are not their own cards", async () => {
  const backend = tryOut();
  const { call } = await backend.phoneOf("13803160001", 2);
  const me = accountOf(backend, "13803160001");
  const stock = async () => {
    const bundles: { id: number; num: number }[] = (await call("GET", "/prop/assignList")).data;
    const { prop } = (await call("GET", "/company/census")).data;
    expect(bundles.reduce((sum, { num }) => sum + num, 0)).toBe(prop);
    return bundles.map(({ id }) => id);
  };
  const before = await stock();
  const { id } = give(
    backend,
    { owner: `user/${me.id}`, kind: "CHAT", holds: { days: 30, times: 10, exposure: 0 } },
    1,
  );
  expect(await stock()).toEqual(before);
  const users = [{ userId: accountOf(backend, "13803160002").id, num: 1 }];
  expect((await call("POST", "/prop/appAssign", { belongId: id, users })).data.msg).toBe("该道具已使用完");
  expect((await call("POST", "/prop/activate", { belongId: id, type: "CHAT" })).data.code).toBe(0);
});

test("a new administrator hands out what they were given before, together with the company's equal cards", async () => {
  const backend = tryOut();
  const { world } = backend;
  const heir = accountOf(backend, "13803160002");
  const owner = `company/${Number(heir.recruiter!.corporationId)}` as const;
  for (const { id } of world.props.bundles.where("owner", owner)) world.props.bundles.delete(id);
  const card = { owner, kind: "EXPOSURE", holds: { days: 7, times: 0, exposure: 300 } } as const;
  give(backend, { ...card, holderId: heir.id }, 3);
  new Members(backend).handOver(accountOf(backend, "13803160001"), heir);
  give(backend, card, 2);

  const { call } = await backend.phoneOf("13803160002", 2);
  const [bundle, ...others] = (await call("GET", "/prop/assignList")).data;
  expect([bundle.num, others]).toEqual([5, []]);
  const hand = async (num: number) => {
    const users = [{ userId: accountOf(backend, "13803160003").id, num }];
    return (await call("POST", "/prop/appAssign", { belongId: bundle.id, users })).data.msg;
  };
  expect([await hand(6), await hand(5)]).toEqual(["道具数量不足，剩余5张", "分配成功"]);
  expect((await call("GET", "/prop/assignList")).data).toEqual([]);
});
