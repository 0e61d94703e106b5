import { NoticeType, ReviewStatus } from "../../src/shared/codes.ts";
import { quote, say } from "../../src/shared/sentence.ts";
import { emailOrRefuse } from "../account/accounts.ts";
import { personsName } from "../account/names.ts";
import { recruiterAt, Step } from "../account/steps.ts";
import { stamp } from "../clock.ts";
import { Api } from "../contract.ts";
import { read } from "../input.ts";
import { type Backend, caller, ok, refuse, reply } from "../kit.ts";
import { Market } from "../market/market.ts";
import { isAdministrator, realNameOf } from "../market/membership.ts";
import { table } from "../paging.ts";
import { countedAs } from "../rate_limits.ts";
import { notify } from "../support/notices.ts";
import { addJoiningDesk } from "./desk.ts";
import { Members } from "./members.ts";

/** Requests to join an existing company, which its administrator approves or rejects. */
export function joiningRoutes(backend: Backend): Api {
  const { world, clock, nextId } = backend;
  const market = new Market(backend);
  const members = new Members(backend);
  const api = new Api();
  addJoiningDesk(backend);

  api.post("/company/enterflow", async (c) => {
    const me = caller(backend, c);
    const recruiter = recruiterAt(me, Step.join);
    const company = market.company(recruiter.company.corporation!.corporationId);
    const input = await read(c);
    const email = emailOrRefuse(input.text("email"));
    const outName = input.changing({ outName: me.account.nickName }).text("outName", undefined, 30, personsName);
    backend.limits.requests.take(countedAs(me.account));
    const { id: userId, phone } = me.account;
    me.account.email = email;
    for (const earlier of world.team.requests.where("userId", userId))
      if (earlier.status === ReviewStatus.waits) world.team.requests.delete(earlier.id);

    const administrator = members.administrator(company.id);
    Object.assign(recruiter, { outName, review: undefined, step: Step.asked });
    if (!administrator) {
      members.endRequest(me.account); // everybody has left since the form was opened
      return ok();
    }
    const [id, name, post] = [nextId(), realNameOf(me.account), recruiter.outPost ?? ""];
    world.team.requests.set(id, {
      id,
      companyId: company.id,
      userId,
      name,
      outName,
      post,
      email,
      phone,
      at: clock.now(),
      status: ReviewStatus.waits,
      decidedAt: null,
    });
    const content = say`${quote(name)}申请加入贵企业，请在“企业审批”中处理。`;
    notify(backend, administrator.id, {
      type: NoticeType.system,
      title: say`新的加入申请`,
      content,
      about: { id: userId, name },
    });
    return ok();
  });

  const requestsTo = (companyId: number) => {
    const all = world.team.requests.peekWhere("companyId", companyId);
    return {
      pending: all.filter((request) => members.isWaiting(request)).sort((a, b) => b.at - a.at),
      decided: all.filter(({ status }) => status !== ReviewStatus.waits).sort((a, b) => b.decidedAt! - a.decidedAt!),
    };
  };

  api.get("/company/colleague/approveCount", (c) => {
    const { pending, decided } = requestsTo(market.companyOf(caller(backend, c)).id);
    return ok({ pendCount: pending.length, alreadyCount: decided.length });
  });

  api.get("/company/colleague/listApprove", async (c) => {
    const me = caller(backend, c);
    const { pending, decided } = requestsTo(market.companyOf(me).id);
    const rows = (await read(c)).int("status") === 1 ? pending : decided;
    const isToDecide = isAdministrator(me.account);
    return reply(
      table(
        rows.map(({ id, name, post, email, phone, status, at, decidedAt }) => ({
          joinId: id,
          name,
          post,
          status,
          // Only the administrator sees how to contact them.
          ...(isToDecide ? { email, phone } : { email: null, phone: null }),
          createTime: stamp(at),
          approveTime: decidedAt && stamp(decidedAt),
        })),
      ),
    );
  });

  api.get("/company/colleague/doApprove", async (c) => {
    const me = caller(backend, c);
    const company = market.companyToManage(me);
    const input = await read(c);
    const [id, status] = [input.int("joinId"), input.int("status")];
    if (status !== ReviewStatus.passed && status !== ReviewStatus.refused) return refuse("请选择同意或拒绝");
    const request = world.team.requests.get(id);
    if (request?.companyId !== company.id) return refuse("该申请不存在");
    if (request.status !== ReviewStatus.waits) return request.status === status ? ok() : refuse("该申请已处理");
    if (!members.isWaiting(request)) refuse("对方已撤回申请");
    members.answer(request, status, me.account);
    return ok();
  });

  return api;
}
