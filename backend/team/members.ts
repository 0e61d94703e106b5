import { Dignity, NoticeType, ReviewStatus } from "../../src/shared/codes.ts";
import { joined, quote, say } from "../../src/shared/sentence.ts";
import { sendText } from "../account/sms.ts";
import { Step } from "../account/steps.ts";
import type { Account } from "../account/world.ts";
import { DAY, MINUTE, stamp } from "../clock.ts";
import { cancelInTurns, cancelPending } from "../interviews/cancel_pending.ts";
import { type Backend, refuse } from "../kit.ts";
import { Market } from "../market/market.ts";
import { dutyNamed, dutyOf, isAdministrator, realNameOf, takePlace } from "../market/membership.ts";
import type { Company } from "../market/world.ts";
import { Cards } from "../props/cards.ts";
import { releaseFile } from "../storage/addresses.ts";
import type { DeepReadonly } from "../store/table.ts";
import { notify } from "../support/notices.ts";
import { Event, type JoinRequest } from "./world.ts";

/** A request to join that has waited longer stands at the operator's desk as well. */
const ANSWERED_WITHIN = 7 * DAY;

/**
 * A company's team: joining, leaving, duties, disabling and handing over the administrator's role. Each change is written to the
 * audit log and pushed to the person's phones. A company has exactly one administrator while it has people.
 */
export class Members {
  constructor(private readonly backend: Backend) {}

  /** Everybody, also who is disabled, in the order in which they joined; to be read only. */
  of(companyId: number): DeepReadonly<Account>[] {
    return this.backend.world.account.accounts
      .peekWhere("recruiter.corporationId", String(companyId))
      .sort((a, b) => (a.recruiter!.enteredAt ?? 0) - (b.recruiter!.enteredAt ?? 0) || a.id - b.id);
  }

  administrator(companyId: number): DeepReadonly<Account> | undefined {
    return this.of(companyId).find(isAdministrator);
  }

  /** One member, by their `relationId` or their user id. */
  one(company: Pick<Company, "id">, by: { relationId: number } | { userId: number }): Account {
    const found = this.of(company.id).find(({ id, recruiter }) =>
      "userId" in by ? id === by.userId : recruiter?.relationId === by.relationId,
    );
    return (found && this.backend.world.account.accounts.get(found.id)) ?? refuse("该同事不存在或已离开企业");
  }

  join(
    account: Account,
    company: Pick<Company, "id" | "name">,
    duty: number | null,
    how: { isAdministrator?: boolean; by?: Account } = {},
  ): void {
    this.mustBeFree(account, company);
    if (account.recruiter?.corporationId) this.leave(account, account);
    const relationId = this.backend.nextId();
    const since = this.backend.clock.now();
    takePlace(account, company, { relationId, duty, since, isAdministrator: how.isAdministrator });
    endRoad(this.backend, account);
    this.note(account, Event.joined, how.by);
    this.pushRecord(account);
    const chats = this.backend.world.chat.chats.pickWhere(["jobSeekerId"], "recruiterId", account.id);
    new Market(this.backend).pushChange(
      account.id, // with whom one can talk again
      chats.map(({ jobSeekerId }) => jobSeekerId),
    );
  }

  /** Refuses to let an administrator go before they have handed the role over. */
  mustBeFree(account: Account, next?: Pick<Company, "name">): void {
    if (!this.isNeeded(account)) return;
    refuse(
      next ? say`您是企业管理员，转让管理员身份后才能加入${quote(next.name)}` : "您是企业管理员，请先转让管理员身份",
    );
  }

  isNeeded(account: Account): boolean {
    return isAdministrator(account) && this.of(Number(account.recruiter?.corporationId)).length > 1;
  }

  /** Logs that somebody leaves, and frees what they had of the company. To be called while they are still a member. */
  noteLeaving(account: Account, by = account): void {
    this.note(account, Event.left, by);
    const companyId = Number(account.recruiter!.corporationId);
    if (!this.of(companyId).some(({ id }) => id !== account.id)) {
      this.closeDoor(companyId);
      // Or the company's next founder would get them. What a banned administrator had bought waits for that one.
      const { standsFor = 0 } = account.recruiter!;
      const bannedAt = this.backend.world.account.accounts.peek(standsFor)?.closed?.at;
      const cards = new Cards(this.backend);
      if (bannedAt) cards.takeAlong(`company/${companyId}`, `user/${standsFor}`, bannedAt);
      cards.takeAlong(`company/${companyId}`, `user/${account.id}`);
    }
    this.layDown(account);
  }

  /** Takes back the company's cards, and deletes the invitations that they have sent. */
  private layDown(account: Account): void {
    new Cards(this.backend).freeFrom(account);
    this.backend.world.team.invitations.deleteWhere("inviterId", account.id);
  }

  /** Part of banning or deleting an account: a new owner of the phone number begins without invitations or requests. */
  forget(account: Account): void {
    const { invitations, requests } = this.backend.world.team;
    if (account.recruiter?.corporationId) {
      new Market(this.backend).closePostsOf(account.id);
      this.noteLeaving(account);
    }
    invitations.deleteWhere("phone", account.phone);
    requests.deleteWhere("userId", account.id);
    if (account.recruiter?.step === Step.asked) this.endRequest(account);
  }

  /** The last member leaves: deletes the company's invitations, and ends the requests to join it. */
  private closeDoor(companyId: number): void {
    const { account: people, team, market } = this.backend.world;
    team.invitations.deleteWhere("companyId", companyId);
    for (const request of team.requests.where("companyId", companyId)) {
      if (!this.isWaiting(request)) continue;
      const applicant = people.accounts.get(request.userId)!;
      this.endRequest(applicant);
      sendText(this.backend, applicant.phone, "nobodyLeft", { company: market.companies.get(companyId)!.name });
      this.pushRecord(applicant);
    }
  }

  /** Ends a request to join that nobody has refused: so its record names nobody. */
  endRequest({ recruiter }: Account): void {
    recruiter!.step = Step.rejected;
    recruiter!.company.boss = [];
  }

  /** Whether a request to join still waits: the applicant may have changed their mind. */
  isWaiting({ userId, companyId, status }: JoinRequest): boolean {
    const recruiter = this.backend.world.account.accounts.peek(userId)?.recruiter;
    const isAsking = recruiter?.step === Step.asked && recruiter.company.corporation?.corporationId === companyId;
    return status === ReviewStatus.waits && isAsking;
  }

  isLate(request: JoinRequest): boolean {
    return this.isWaiting(request) && this.backend.clock.age(request.since ?? request.at) >= ANSWERED_WITHIN;
  }

  /** Who decides about somebody's request to join, as their user record tells it. */
  deciderOf({ id }: Account) {
    const request = this.backend.world.team.requests.peekWhere("userId", id).find((one) => this.isWaiting(one));
    if (!request) return {};
    const { nickName = "", recruiter } = this.administrator(request.companyId) ?? {};
    return { decider: { name: recruiter?.outName ?? nickName, isLate: this.isLate(request) } };
  }

  /** Lets in who has asked for it, or refuses them. */
  answer(request: JoinRequest, status: ReviewStatus, by?: Account): Account {
    const { account: people, market } = this.backend.world;
    const applicant = people.accounts.get(request.userId)!;
    const company = market.companies.peek(request.companyId)!;
    Object.assign(request, { status, decidedAt: this.backend.clock.now() });
    const isPassed = status === ReviewStatus.passed;
    if (isPassed) this.join(applicant, company, dutyNamed(request.post), { by });
    applicant.recruiter!.step = isPassed ? Step.joined : Step.rejected;
    this.pushRecord(applicant);
    sendText(this.backend, applicant.phone, isPassed ? "joined" : "notJoined", { company: company.name });
    return applicant;
  }

  /**
   * To be awaited before somebody leaves or is disabled, who may have begun something with thousands: that is cancelled while others have
   * their turns. Returns the member anew, like whom all other records have to be fetched.
   */
  async part(account: Account): Promise<Account> {
    await cancelInTurns(this.backend, { account, dignity: Dignity.recruiter });
    return this.one({ id: Number(account.recruiter!.corporationId) }, { userId: account.id });
  }

  /** Takes a recruiter out of the company, back to the start of onboarding. What they have begun for it is cancelled. */
  leave(account: Account, by: Account, why?: "closed"): void {
    cancelPending(this.backend, { account, dignity: Dignity.recruiter }, why);
    new Market(this.backend).closePostsOf(account.id);
    this.liftBan(account);
    this.noteLeaving(account, by);
    Object.assign(account.recruiter!, {
      corporationId: null,
      role: null,
      appointed: undefined,
      relationId: null,
      enteredAt: null,
      interiorPost: null,
      foundedWith: undefined,
      standsFor: undefined,
      step: Step.begin,
    });
    endRoad(this.backend, account);
    this.pushRecord(account);
  }

  changeDuty(account: Account, duty: number, by: Account): void {
    account.recruiter!.interiorPost = duty;
    this.note(account, Event.dutyChanged, by);
    this.pushRecord(account);
  }

  /**
   * Blocks the recruiter's role until the company allows it again; as a job seeker they can still sign in. What they have begun is
   * cancelled, as if they had left.
   */
  disable(account: Account, by: Account): void {
    cancelPending(this.backend, { account, dignity: Dignity.recruiter });
    this.layDown(account);
    account.recruiter!.disabledAt = this.backend.clock.now();
    new Market(this.backend).pushPostsOf(account.id);
    this.note(account, Event.disabled, by);
    this.pushRecord(account);
  }

  allowAgain(account: Account): void {
    this.liftBan(account);
    new Market(this.backend).pushPostsOf(account.id);
  }

  private liftBan(account: Account): void {
    const { disabledAt } = account.recruiter!;
    if (disabledAt !== null) new Cards(this.backend).runOn(account, disabledAt);
    account.recruiter!.disabledAt = null;
  }

  /**
   * Hands over the administrator's role; or has it pass on, as the one before was banned or the operator has decided so, or back, as that
   * was a mistake: then as if nothing had been, and they are administrator since `appointed`.
   */
  handOver(from: Account, to: Account, why?: "banned" | "decided" | "restored", appointed?: number): void {
    from.recruiter!.role = "2";
    to.recruiter!.foundedWith = from.recruiter!.foundedWith; // they answer for the licence now
    from.recruiter!.foundedWith = undefined;
    const standsFor = why === "banned" ? (from.recruiter!.standsFor ?? from.id) : from.recruiter!.standsFor;
    to.recruiter!.standsFor = standsFor === to.id ? undefined : standsFor;
    from.recruiter!.standsFor = undefined;
    to.recruiter!.role = "1";
    to.recruiter!.appointed = why === "restored" ? appointed : this.backend.nextId(); // only what they recharge from now on pays for colleagues
    const isAskedToPublish = [Step.joined, Step.firstPost].some((step) => step === to.recruiter!.step);
    if (isAskedToPublish) to.recruiter!.step = Step.home; // the company is managed from there
    const { market, team } = this.backend.world;
    for (const invitation of team.invitations.where("inviterId", from.id)) invitation.inviterId = to.id;
    const name = quote(market.companies.peek(to.recruiter!.corporationId!)!.name);
    const about = why ? undefined : { id: from.id, name: realNameOf(from) };
    const how = about ? say`${quote(about.name)}已将${name}的管理员身份转让给您` : say`您已接任${name}的管理员`;
    const [title, content] =
      why === "restored"
        ? [say`您已恢复为企业管理员`, say`您已恢复为${name}的管理员。`]
        : [
            say`您已成为企业管理员`,
            say`${how}。同事发放红包时岚豆不足的部分，由您此后充值的岚豆支付，您现有的岚豆不受影响。`,
          ];
    const waiting = team.requests.where("companyId", Number(to.recruiter!.corporationId)).filter(this.isWaiting, this);
    for (const request of waiting) request.since = this.backend.clock.now();
    const asked = waiting.length > 0 && say`有${waiting.length}份加入申请，请在“企业审批”中处理。`;
    notify(this.backend, to.id, { type: NoticeType.system, title, content: joined([content, asked]), about });
    for (const account of [from, to]) this.pushRecord(account);
  }

  /** Logs a change of the company's page, once for all changes within a minute. */
  noteChange(account: Account): void {
    const { log } = this.backend.world.team;
    const [last] = log.peekNewest("companyId", Number(account.recruiter!.corporationId), 1);
    const isSame = last?.event === Event.companyChanged && last.userId === account.id;
    if (!isSame || this.backend.clock.age(last.at) > MINUTE) this.note(account, Event.companyChanged);
  }

  /** Adds an entry to the company's audit log. */
  note(account: Account, event: Event, by = account): void {
    const id = this.backend.nextId();
    const { corporationId, relationId } = account.recruiter!;
    this.backend.world.team.log.set(id, {
      id,
      companyId: Number(corporationId),
      relationId: relationId ?? 0,
      userId: account.id,
      name: realNameOf(account),
      event,
      by: by.id,
      byName: realNameOf(by),
      at: this.backend.clock.now(),
    });
  }

  /** Has somebody's phones reload their user record. */
  pushRecord({ hxUname }: Account): void {
    this.backend.im.pushChats(hxUname, { changed: hxUname });
  }
}

/** A row of the company's member lists. */
export function colleagueRecord(account: Account, company: Pick<Company, "name">) {
  const { interiorPost, outPost, avatar, enteredAt } = account.recruiter!;
  return {
    userId: account.id,
    realName: realNameOf(account),
    phone: account.phone,
    interiorPost,
    interiorPostStr: dutyOf(account.recruiter!),
    outPost,
    avatar,
    sex: account.sex,
    companyName: company.name,
    enterTime: enteredAt && stamp(enteredAt),
  };
}

/** Ends onboarding: deletes what was entered for it, but for the proved identity. */
function endRoad(backend: Backend, { recruiter }: Account): void {
  const { realName, cardId, faceAuth, businessLicense } = recruiter!.company;
  releaseFile(backend, businessLicense);
  recruiter!.company = { realName, cardId, faceAuth };
}
