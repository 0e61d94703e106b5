import { expect, test } from "vitest";
import { accountOf, tryOut } from "../testing.ts";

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
