import { NoticeType } from "../../src/shared/codes.ts";
import { propTypes } from "../../src/shared/prop_kind.ts";
import { ours, say } from "../../src/shared/sentence.ts";
import { stamp } from "../clock.ts";
import { Api } from "../contract.ts";
import { read } from "../input.ts";
import { type Backend, caller, ok } from "../kit.ts";
import { Market } from "../market/market.ts";
import { dutyOf, isAdministrator, realNameOf } from "../market/membership.ts";
import { readPage, recordsPage } from "../paging.ts";
import { notify } from "../support/notices.ts";
import { Members } from "../team/members.ts";
import { Cards } from "./cards.ts";
import { KINDS } from "./goods.ts";
import { countOf } from "./owners.ts";

/** A company's administrator gives its cards to colleagues. */
export function allocationRoutes(backend: Backend): Api {
  const { handings } = backend.world.props;
  const market = new Market(backend);
  const members = new Members(backend);
  const cards = new Cards(backend);
  const api = new Api();

  /** Who can receive some: the administrator has them all. */
  const colleagues = (companyId: number) =>
    members.of(companyId).filter((one) => !isAdministrator(one) && !one.recruiter!.disabledAt);

  api.get("/company/propAllocationManager", async (c) => {
    const { id } = market.companyToManage(caller(backend, c));
    return ok(
      recordsPage(colleagues(id), readPage(await read(c)), (one) => ({
        userId: one.id,
        hrName: realNameOf(one),
        avatar: one.recruiter!.avatar,
        interiorPost: dutyOf(one.recruiter!),
      })),
    );
  });

  api.post("/prop/appAssign", async (c) => {
    const me = caller(backend, c);
    const company = market.companyToManage(me);
    const input = await read(c);
    const belongId = input.int("belongId");
    const stack = cards.stacksOf(me).find((one) => one.some(({ id }) => id === belongId));
    if (!stack) return ok({ code: 1, msg: "该道具已使用完" });
    const people = colleagues(company.id);
    const users = input.list("users").map((one) => ({
      account: people.find(({ id }) => id === one.int("userId")),
      num: one.int("num"),
    }));
    if (users.length === 0) return ok({ code: 1, msg: "请选择分配对象" });
    if (users.some(({ account, num }) => !account || num < 1)) return ok({ code: 1, msg: "该同事不存在或已离开企业" });
    const left = countOf(stack);
    if (countOf(users) > left) return ok({ code: 1, msg: `道具数量不足，剩余${left}张` });
    const named = users.map(({ account, num }) => ({
      userId: account!.id,
      name: realNameOf(account!),
      num,
    }));
    cards.handOut(company.id, stack, named);
    for (const { account, num } of users) {
      const content = say`企业管理员给您分配了${num}张${ours(KINDS[stack[0]!.kind].name)}，可在“我的道具”中使用。`;
      notify(backend, account!.id, { type: NoticeType.props, title: say`您收到了新道具`, content });
      members.pushRecord(account!);
    }
    return ok({ code: 0, msg: "分配成功" });
  });

  api.get("/prop/assignRecord", async (c) => {
    const { id } = market.companyToManage(caller(backend, c));
    const input = await read(c);
    const wanted = input.int("propType", 0);
    const found = handings.peekWhere("companyId", id).filter(({ kind }) => wanted === 0 || propTypes[kind] === wanted);
    return ok(
      recordsPage(found.reverse(), readPage(input), ({ id, kind, holds, at, users }) => ({
        id,
        propType: propTypes[kind],
        days: holds.days,
        activationTime: stamp(at),
        users: users.map(({ name, num }) => ({ user: name, num })),
      })),
    );
  });

  backend.onAccountDeleted.push(({ id }) => {
    for (const handing of handings.look()) {
      if (!handing.users.some(({ userId }) => userId === id)) continue;
      const kept = handings.get(handing.id)!;
      for (const user of kept.users) if (user.userId === id) user.name = "已注销";
    }
  });
  return api;
}
