import dayjs from "dayjs";
import { Step } from "../account/steps.ts";
import type { Account } from "../account/world.ts";
import { DAY } from "../clock.ts";
import { type Backend, refuse } from "../kit.ts";
import type { Company } from "../market/world.ts";
import { markOf, secret } from "../secret.ts";
import { Members } from "./members.ts";
import type { Invitation } from "./world.ts";

/** A company that was refused leaves that number in peace for so long. */
const REFUSAL_HOLDS = 30 * DAY;

/** Outlives the account, so that nobody is pestered who cancels it and comes back. */
const refusalKey = (companyId: number, phone: string) => `${companyId}/${markOf(phone, companyId)}`;

/**
 * An invitation is for a phone number, whoever's it is: there it waits, known by its code, until it is answered. By itself it
 * comes to somebody once a day at most, all companies together, and not from one that they have refused; whoever follows its
 * link finds it at any time.
 */
export class Invitations {
  private readonly members: Members;
  private readonly all: Backend["world"]["team"]["invitations"];

  constructor(private readonly backend: Backend) {
    this.members = new Members(backend);
    this.all = backend.world.team.invitations;
  }

  /** Nobody hears of it before it is delivered. */
  make(company: Company, inviter: Account, phone: string, duty: number): string {
    const code = secret(16);
    this.all.set(code, { companyId: company.id, inviterId: inviter.id, phone, duty, state: "made" });
    return code;
  }

  /** A company's newest one is the one that counts. */
  deliver(code: string, invitation: Invitation, state: "pending" | "opened" = "pending"): void {
    this.forget(invitation.companyId, invitation.phone, code);
    if (invitation.state !== "opened") invitation.state = state;
  }

  forget(companyId: number, phone: string, exceptFor = ""): void {
    for (const [code, one] of this.all.entriesWhere("phone", phone))
      if (one.companyId === companyId && code !== exceptFor) this.all.delete(code);
  }

  /** The one that a recruiter has to answer next. Whom colleagues need as their administrator is asked later. */
  waitingFor(account: Account): string | null {
    const { clock, world } = this.backend;
    const waiting = this.all.entriesWhere("phone", account.phone);
    // Whoever has no company yet has no home either that it could keep them from.
    const hasHome = account.recruiter?.step !== Step.begin;
    const isAsked = hasHome && (world.team.invitedToday.peek(account.id)?.until ?? 0) > clock.now();
    const [code] =
      waiting.findLast(([, { state }]) => state === "opened") ??
      waiting.findLast(([, one]) => one.state === "pending" && !isAsked && !this.isRefused(one.companyId, account)) ??
      [];
    return code && !this.members.isNeeded(account) ? code : null;
  }

  /** Whoever is no recruiter yet but for the invitation that they have opened finds it again until they answer. */
  noteSeen(invitation: Invitation, { id, recruiter }: Account): void {
    const { clock, world } = this.backend;
    world.team.invitedToday.deleteExpired("until", clock.now());
    world.team.invitedToday.set(id, { until: clock.now() + DAY });
    if (recruiter?.step !== Step.begin) invitation.state = "pending";
  }

  noteRefusal({ companyId, phone }: Invitation, { id: userId }: Account): void {
    const { clock, world } = this.backend;
    world.team.refusals.deleteExpired("until", clock.now());
    const until = clock.now() + REFUSAL_HOLDS;
    world.team.refusals.set(refusalKey(companyId, phone), { companyId, userId, until });
  }

  forgetRefusal(companyId: number, phone: string): void {
    this.backend.world.team.refusals.delete(refusalKey(companyId, phone));
  }

  /** Goes by the number alone: the company must not learn who has another one by now. */
  mustBeWelcome(companyId: number, phone: string): void {
    const { until } = this.backend.world.team.refusals.peek(refusalKey(companyId, phone)) ?? { until: 0 };
    if (until <= this.backend.clock.now()) return;
    const end = dayjs(until).format("M月D日 HH:mm");
    refuse(`对方已拒绝贵企业的邀请，${end}后才能再次发送。对方若改变主意，可扫描您的邀请二维码加入`);
  }

  private isRefused(companyId: number, { id, phone }: Account): boolean {
    const { refusals } = this.backend.world.team;
    return [refusals.peek(refusalKey(companyId, phone)), ...refusals.peekWhere("userId", id)].some(
      (one) => one?.companyId === companyId && one.until > this.backend.clock.now(),
    );
  }

  forgetPerson(id: number): void {
    const { invitedToday, refusals } = this.backend.world.team;
    invitedToday.delete(id);
    for (const refusal of refusals.where("userId", id)) refusal.userId = 0;
  }
}
