/*
 * Gives the operator's desk a list of join requests and the means to decide them, or to undo a
 * decision. Without a search it shows those that are late, oldest first; a search also finds those
 * already decided here. `read` gathers the facts of one request, and `actionsFor` picks its
 * buttons by `canBeTakenOut` and `canBeLetIn`. The decisions run through `Members` and leave their
 * mark in the request's `atDesk`, from which a later reversal knows whom to put back as
 * administrator.
 */
import { NoticeType, ReviewStatus } from "../../src/shared/codes.ts";
import { joined, ours, quote, say } from "../../src/shared/sentence.ts";
import { heirOf } from "../account/ban.ts";
import { sendText } from "../account/sms.ts";
import { Step } from "../account/steps.ts";
import { type Account, AccountStatus } from "../account/world.ts";
import { day } from "../clock.ts";
import { companiesNamed, peopleNamed, whoIs } from "../desk/named.ts";
import type { Backend } from "../kit.ts";
import { Market } from "../market/market.ts";
import { dutyNamed, isAdministrator, realNameOf } from "../market/membership.ts";
import { whoApplies } from "../onboarding/desk.ts";
import { industryName } from "../reference/industries.ts";
import type { DeepReadonly } from "../store/table.ts";
import { serviceIn } from "../support/contacts.ts";
import { notify } from "../support/notices.ts";
import { whatEnds } from "./leaving.ts";
import { Members } from "./members.ts";
import type { JoinRequest } from "./world.ts";

type Request = DeepReadonly<JoinRequest>;

/** Requests to join that a company's administrator has left unanswered: they may be gone for good, and nobody else could let people in. */
export function addJoiningDesk(backend: Backend): void {
  // Rows that are changed here come from `get`; those from `peek` are typed read-only.
  const { accounts } = backend.world.account;
  const { requests } = backend.world.team;
  const { companies } = backend.world.market;
  const members = new Members(backend);
  const market = new Market(backend);

  const lastUsed = (one: DeepReadonly<Account>) => say`最近使用 ${ours(day(market.lastSeen(one)))}`;

  /** Whoever waits; or was refused by mistake, and hasn't gone on since. */
  const canBeLetIn = (request: Request): boolean => {
    const { companyId, userId, status } = request;
    const { recruiter } = accounts.peek(userId)!;
    // Somebody refused by company 5 who has since applied to company 6 no longer matches: the
    // application they hold names 6.
    const isThere = recruiter?.step === Step.rejected && recruiter.company.corporation?.corporationId === companyId;
    const isRefused = status === ReviewStatus.refused && isThere && members.administrator(companyId) !== undefined;
    return members.isLate(request) || isRefused;
  };

  /** Whoever was let in by mistake, and is still there; unless the company itself has made them its administrator. */
  const canBeTakenOut = ({ userId, companyId, status, decidedAt, atDesk }: Request): boolean => {
    const one = accounts.peek(userId)!;
    // The moment of entry identifies this particular stay. Who left and came back has another
    // `enteredAt`, and the old request can't remove them. The account holds the company's id as
    // text, the request as a number.
    const isThere = one.recruiter?.corporationId === `${companyId}` && one.recruiter.enteredAt === decidedAt;
    // An administrator can be taken out only if this request made them one, which `replaced`
    // shows.
    return status === ReviewStatus.passed && isThere && (!isAdministrator(one) || atDesk?.replaced !== undefined);
  };

  /** Who administers the company once that one is out: whoever did before, also if they have been sent away since. */
  const nextWithout = ({ userId, companyId, atDesk }: Request): DeepReadonly<Account> | undefined => {
    // With nobody replaced, the id 0 finds no account and the search goes on below.
    const before = accounts.peek(atDesk?.replaced?.id ?? 0);
    const place = before?.recruiter?.corporationId;
    // A former administrator qualifies while active and either without a company or still in this
    // one. Having joined another company rules them out.
    if (before?.status === AccountStatus.active && (place === null || place === `${companyId}`)) return before;
    const administrator = members.administrator(companyId);
    // If the person to be taken out holds the role, an heir is sought; otherwise the present
    // administrator simply stays.
    return administrator?.id === userId ? heirOf(backend, accounts.get(userId)!) : administrator;
  };

  const tellReplaced = (from: Account, to: Account) => {
    const about = { id: to.id, name: realNameOf(to) };
    // Reads the company from the new administrator's account, so they must have joined before this
    // is called.
    const { name: company } = companies.peek(to.recruiter!.corporationId!)!;
    const now = say`经平台核实，${quote(company)}的管理员现为${quote(about.name)}，您仍是该企业的成员。`;
    const content = say`${now}如有异议，请联系客服${serviceIn(backend)}。`;
    notify(backend, from.id, { type: NoticeType.system, title: say`您不再担任企业管理员`, content, about });
    sendText(backend, from.phone, "replaced", { company, service: serviceIn(backend) });
  };

  const answer = (id: number, status: ReviewStatus) => {
    const request = requests.get(id)!;
    const one = members.answer(request, status);
    // Even empty, this marks the request as decided here, which keeps it within reach of a search.
    // It also clears what an earlier decision noted, so `appoint` adds `replaced` afterwards.
    request.atDesk = {};
    if (status === ReviewStatus.passed) request.decidedAt = one.recruiter!.enteredAt; // by that they are known to be there still
    return { request, one };
  };

  const appoint = (id: number) => {
    const { request, one } = answer(id, ReviewStatus.passed);
    // Has to be looked up before the handover, after which the company's administrator is the new
    // one.
    const before = accounts.get(members.administrator(request.companyId)!.id)!;
    // `appointed` is kept so that a reversal can give it back.
    request.atDesk = { replaced: { id: before.id, appointed: before.recruiter!.appointed } };
    members.handOver(before, one, "decided");
    before.recruiter!.step = Step.home; // a founder without a post has yet to get to where they read it
    tellReplaced(before, one);
  };

  const takeOut = async (id: number) => {
    // The wait comes first. Rows are fetched and the conditions checked after it, since the person
    // may have moved on in the meantime.
    await members.part(accounts.get(requests.peek(id)!.userId)!);
    const request = requests.get(id)!;
    if (!canBeTakenOut(request)) return; // gone on meanwhile
    const { userId, companyId, atDesk } = request;
    const one = accounts.get(userId)!;
    const company = companies.peek(companyId)!;
    const next = accounts.get(nextWithout(request)?.id ?? 0);
    const now = accounts.get(members.administrator(companyId)!.id)!;
    // Nothing to hand over if no successor is found or the successor already holds the role.
    if (next && next !== now) {
      // A successor who has left must be a member again, and no longer disabled, before the role
      // goes to them.
      if (next.recruiter!.corporationId === null) members.join(next, company, dutyNamed(next.recruiter!.outPost));
      members.allowAgain(next);
      // Set only if the role returns to the one it was taken from; then their old `appointed`
      // comes back too. For any other successor it counts as a fresh decision.
      const replaced = next.id === atDesk?.replaced?.id ? atDesk.replaced : undefined;
      members.handOver(now, next, replaced ? "restored" : "decided", replaced?.appointed);
      // Say A was replaced by B here. Taking B out while B holds the role tells nobody, as B gets
      // their own message below. If B has passed it on to C, C loses it to A and is told.
      if (now !== one) tellReplaced(now, next);
      next.recruiter!.step = Step.home;
    }
    // Last, so that the role has been passed on by the time they go.
    members.leave(one, one);
    // No longer passed, the request can't be used to take them out a second time.
    Object.assign(request, { status: ReviewStatus.refused, decidedAt: backend.clock.now() });
    sendText(backend, one.phone, "notJoined", { company: company.name });
  };

  const actionsFor = (request: Request, licence: string | undefined) => {
    const { id, status, userId, companyId } = request;
    const name = quote(realNameOf(accounts.peek(userId)!));
    const administrator = members.administrator(companyId);
    if (canBeTakenOut(request)) {
      // A function, so that the consequences are worked out when the preview is asked for.
      const preview = () => whatEnds(accounts.peek(userId)!, nextWithout(request));
      return [{ label: "拒绝", isWeighty: true, preview, run: () => takeOut(id) }];
    }
    // Both ways of letting somebody in name the present administrator, so a company without one
    // gets no buttons.
    if (!administrator || !canBeLetIn(request)) return [];
    const letIn = [
      {
        label: "设为管理员",
        isWeighty: true,
        preview: () => say`${name}将接任管理员。${whoIs(administrator)}将成为普通成员，并收到通知。`,
        run: () => appoint(id),
      },
      {
        label: "加入为成员",
        isWeighty: true,
        preview: () => say`${name}将成为普通成员，管理员仍为${whoIs(administrator)}。`,
        run: () => answer(id, ReviewStatus.passed),
      },
    ];
    const refuse = { label: "拒绝", isWeighty: true, restsOn: status, run: () => answer(id, ReviewStatus.refused) };
    // Letting in takes a licence, refusing takes a request that still waits. Waiting without a
    // licence leaves just the refusal; refused with a licence leaves the two ways in; refused
    // without one leaves nothing.
    return [...(licence ? letIn : []), ...(status === ReviewStatus.waits ? [refuse] : [])];
  };

  // Starts from the accounts that are at the step of having asked, then keeps those of their
  // requests that are late.
  const late = () =>
    accounts
      .peekWhere("recruiter.step", Step.asked)
      .flatMap(({ id }) => requests.peekWhere("userId", id))
      .filter((request) => members.isLate(request))
      .sort((a, b) => a.at - b.at);
  // A request may match by its person and by its company; the set keeps it once, as long as both
  // lookups give the same object. Undecided requests that aren't late yet stay hidden here too.
  const find = (sought: string) =>
    [
      ...new Set([
        ...peopleNamed(backend, sought).flatMap(({ id }) => requests.peekWhere("userId", id)),
        ...companiesNamed(backend, sought).flatMap(({ id }) => requests.peekWhere("companyId", id)),
      ]),
    ].filter((request) => request.atDesk || members.isLate(request));

  backend.desk.push({
    id: "joining",
    title: "无人处理的加入申请",
    empty: "没有等待超过一周的申请",
    seeks: "企业、申请人或手机号",
    entries: (sought = "") =>
      (sought ? find(sought) : late()).map((request) => ({
        id: String(request.id),
        by: request.userId,
        // Without a licence there is nothing to decide by.
        waits:
          request.status === ReviewStatus.waits && !!accounts.peek(request.userId)?.recruiter?.company.businessLicense,
        read: () => {
          const { userId, companyId, status, at, post } = request;
          const { phone, recruiter } = accounts.peek(userId)!;
          const isOpen = canBeLetIn(request);
          const state = {
            [ReviewStatus.waits]: null,
            [ReviewStatus.passed]: say`已通过`,
            [ReviewStatus.refused]: say`未通过`,
          };
          // Shown only while they can still be let in. Taking somebody out doesn't depend on it,
          // as `actionsFor` settles that case before it looks at the licence.
          const licence = isOpen ? recruiter?.company.businessLicense : undefined;
          const { name, abbreviation, trade } = companies.peek(companyId)!;
          const administrator = members.administrator(companyId);
          // Neither the administrator nor the applicant counts: of five members including both,
          // three are others.
          const others = members.of(companyId).filter(({ id }) => id !== administrator?.id && id !== userId);
          // The one seen most recently, or undefined if there are no others, which the facts below
          // then say.
          const [last] = others.sort((a, b) => market.lastSeen(b) - market.lastSeen(a));
          return {
            at,
            title: joined([quote(name), ours(phone), state[status]], " · "),
            facts: [
              joined([say`企业简称：${quote(abbreviation)}`, industryName(trade)], "，"),
              ...whoApplies(recruiter?.company ?? {}),
              administrator && say`企业管理员：${whoIs(administrator)}，${lastUsed(administrator)}`,
              last ? say`另有${others.length}名成员，其中${whoIs(last)}${lastUsed(last)}` : say`没有其他成员`,
              isOpen && !licence && say`申请人尚未上传营业执照`,
            ],
            quotes: [
              { whose: say`营业执照`, files: licence ? [licence] : [] },
              { whose: say`申请人职务`, words: post },
            ],
            actions: actionsFor(request, licence),
          };
        },
      })),
  });
}
