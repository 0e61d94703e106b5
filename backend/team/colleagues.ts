/*
 * Serves the member list, the audit log and the administrator's decisions about members. Reading
 * the lists takes membership of the company, while `openWork` and the changes go through
 * `companyToManage`. Each change passes `decision`, which yields the administrator, the member
 * concerned and the input, and then leaves the work to `Members`. Where a member is disabled or
 * sent away, `OpenWork` is set up first and tells the administrator afterwards what was left
 * behind.
 */
import { Category } from "../../src/shared/codes.ts";
import { say } from "../../src/shared/sentence.ts";
import { useCode } from "../account/sms.ts";
import type { Account } from "../account/world.ts";
import { stamp } from "../clock.ts";
import { Api, type Asked } from "../contract.ts";
import { type Input, read } from "../input.ts";
import { type Backend, caller, ok, refuse, reply } from "../kit.ts";
import { Market } from "../market/market.ts";
import { realNameOf } from "../market/membership.ts";
import type { Company } from "../market/world.ts";
import { table } from "../paging.ts";
import { countedAs } from "../rate_limits.ts";
import { knows } from "../reference/dictionaries.ts";
import { namedBy } from "../search/typed.ts";
import { colleagueRecord, Members } from "./members.ts";
import { OpenWork } from "./open_work.ts";

/** The member list of a company, and what its administrator does with it: duties, disabling, removing, handing over. */
export function colleagueRoutes(backend: Backend): Api {
  const market = new Market(backend);
  const members = new Members(backend);
  const api = new Api();
  const byPlace = (input: Input<"relationId">) => ({ relationId: input.int("relationId") });
  // Needs an account with a recruiter's side, as the members of a company have.
  const isDisabled = ({ recruiter }: Account) => recruiter!.disabledAt !== null;

  const row = (company: Company, account: Account) => {
    const { relationId, role, disabledAt } = account.recruiter!;
    // Own fields follow the spread and win over equally named ones from `colleagueRecord`. For a
    // member who isn't disabled, `status` is 0 and `handleTime` null.
    return {
      ...colleagueRecord(account, company),
      relationId,
      email: account.email,
      deleted: 0,
      status: disabledAt === null ? 0 : 1,
      handleUser: null,
      handleTime: disabledAt && stamp(disabledAt),
      role: Number(role),
    };
  };

  api.get("/company/colleague/colleagueListPc", async (c) => {
    const company = market.companyOf(caller(backend, c));
    const input = await read(c);
    const isMeant = namedBy(input.text("name", "", 50));
    // Null means that no duty was asked for, and the list isn't narrowed by it.
    const duty = input.has("post") ? input.int("post") : null;
    // One list never mixes both kinds: without `searchStatus` it holds those who aren't disabled.
    const wantsDisabled = input.int("searchStatus", 0) === 1;
    const found = members
      .of(company.id)
      .filter((one) => isDisabled(one) === wantsDisabled && isMeant(realNameOf(one)))
      .filter(({ recruiter }) => duty === null || recruiter!.interiorPost === duty);
    return reply(table(found.map((one) => row(company, one))));
  });

  api.get("/company/colleague/listSimple", (c) => {
    const people = members.of(market.companyOf(caller(backend, c)).id).filter((one) => !isDisabled(one));
    return ok(
      people.map((one) => ({
        relationId: one.recruiter!.relationId,
        userId: one.id,
        realName: realNameOf(one),
        phone: one.phone,
        post: one.recruiter!.interiorPost,
      })),
    );
  });

  /** What this member would leave behind: the app asks first. */
  api.get("/company/colleague/openWork", async (c) => {
    const company = market.companyToManage(caller(backend, c));
    return ok(new OpenWork(backend, members.one(company, byPlace(await read(c)))).counts);
  });

  api.get("/company/colleague/handLog", (c) => {
    const { id } = market.companyOf(caller(backend, c));
    // Entries of the same moment go by id, the higher first: of 7 and 8, 8 leads.
    const entries = backend.world.team.log.peekNewest("companyId", id).sort((a, b) => b.at - a.at || b.id - a.id);
    return reply(
      table(
        entries.map((entry) => ({
          logId: entry.id,
          corporationId: entry.companyId,
          relationId: entry.relationId,
          type: entry.event,
          handleBy: entry.by,
          createTime: stamp(entry.at),
          relationName: entry.name,
          handleByName: entry.byName,
          userId: entry.userId,
        })),
      ),
    );
  });

  /** The administrator, and the member whom they change. */
  const decision = async <K extends string>(
    c: Asked<string, K>,
    by: (input: Input<NoInfer<K>>) => Parameters<Members["one"]>[1],
  ) => {
    // The right to manage is checked before the body is read, so others get the same refusal
    // whatever they send. The limit is taken before the member is looked up, so a request for an
    // unknown member counts as well.
    const me = caller(backend, c);
    const company = market.companyToManage(me);
    const input = await read(c);
    backend.limits.records.take(`colleagues ${countedAs(me.account)}`); // each writes to the audit log
    return { me: me.account, one: members.one(company, by(input)), input };
  };
  const byPerson = (input: Input<"userId">) => ({ userId: input.int("userId") });
  const notOneself = (me: Account, one: Account) => me.id === one.id && refuse("不能对自己进行该操作");

  api.put("/company/colleague/disable", async (c) => {
    const { me, one } = await decision(c, byPlace);
    notOneself(me, one);
    // Set up before the change, because disabling closes what is open; afterwards there would be
    // nothing to report.
    const work = new OpenWork(backend, one);
    // A second request for somebody already disabled skips this and still succeeds.
    if (!isDisabled(one)) members.disable(await members.part(one), me);
    work.notify(me, say`的账号已禁用`);
    return ok();
  });

  api.put("/company/colleague/unban", async (c) => {
    members.allowAgain((await decision(c, byPlace)).one);
    return ok();
  });

  // Without a duty there is no place in the company either.
  api.put("/company/colleague/changePost", async (c) => {
    const { me, one, input } = await decision(c, byPlace);
    if (input.has("interiorPost")) {
      const duty = input.int("interiorPost");
      // A duty missing from the dictionary, such as 999, is refused. The duty that they already
      // have is accepted without a change, and so without calling `changeDuty`.
      if (!knows(Category.duty, duty)) refuse("请选择职务");
      if (one.recruiter!.interiorPost !== duty) members.changeDuty(one, duty, me);
    } else {
      // Applies to leaving alone: administrators may change their own duty.
      notOneself(me, one);
      const work = new OpenWork(backend, one);
      members.leave(await members.part(one), me);
      work.notify(me, say`已离开企业`);
    }
    return ok();
  });

  /** Anybody who isn't disabled can become the administrator. */
  const heir = async <K extends string>(c: Asked<string, K | "userId">) => {
    // Shared by the check and the handover, so the second doesn't rely on the first: whoever was
    // disabled in between is refused.
    const chosen = await decision(c, byPerson);
    notOneself(chosen.me, chosen.one);
    if (isDisabled(chosen.one)) refuse("该同事的账号已被禁用");
    return chosen;
  };

  api.put("/company/set/checkAdmin", async (c) => {
    // Stores nothing; the app learns whether the choice would be accepted.
    await heir(c);
    return ok();
  });

  api.put("/company/set/changeAdmin", async (c) => {
    const { me, one, input } = await heir(c);
    // Comes after the choice is checked, so an unsuitable heir costs no code, and before the role
    // moves. The code belongs to the phone of the administrator who gives the role up.
    useCode(backend, c, me.phone, "admin", input.text("smscode"));
    members.handOver(me, one);
    return ok();
  });

  return api;
}
