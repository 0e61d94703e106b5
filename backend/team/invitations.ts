import dayjs from "dayjs";
import type { Context } from "hono";
import { Step } from "../account/steps.ts";
import type { Account } from "../account/world.ts";
import { DAY } from "../clock.ts";
import { type Backend, type Caller, caller, refuse } from "../kit.ts";
import type { Company } from "../market/world.ts";
import { markOf, secret } from "../secret.ts";
import type { DeepReadonly } from "../store/table.ts";
import { Members } from "./members.ts";
import type { Invitation } from "./world.ts";

/** After a refusal, the company can't send to that number for so long. */
const REFUSAL_HOLDS = 30 * DAY;

/** By phone number, so that it still holds after the account was cancelled. */
const refusalKey = (companyId: number, phone: string) => `${companyId}/${markOf(phone, companyId)}`;

/**
 * Invitations to join a company. They are for a phone number, with an account or without, and wait there until they are answered.
 * The app shows one a day at most by itself; their link opens them at any time.
 */
export class Invitations {
  private readonly members: Members;
  private readonly all: Backend["world"]["team"]["invitations"];

  constructor(private readonly backend: Backend) {
    this.members = new Members(backend);
    this.all = backend.world.team.invitations;
  }

  /** Creates one; it isn't shown before it is delivered. */
  make(company: Company, inviter: Account, phone: string, duty: number): string {
    const code = secret(16);
    this.all.set(code, { companyId: company.id, inviterId: inviter.id, phone, duty, state: "made" });
    return code;
  }

  /** A company's newest invitation replaces the others. */
  deliver(code: string, invitation: Invitation, state: "pending" | "opened" = "pending"): void {
    this.forget(invitation.companyId, invitation.phone, code);
    if (invitation.state !== "opened") invitation.state = state;
  }

  forget(companyId: number, phone: string, exceptFor = ""): void {
    for (const [code, one] of this.all.entriesWhere("phone", phone))
      if (one.companyId === companyId && code !== exceptFor) this.all.delete(code);
  }

  /** Whether they can answer it. One from their own company is from before they came. */
  isFor({ phone, state, companyId }: DeepReadonly<Invitation>, account: DeepReadonly<Account>): boolean {
    return phone === account.phone && state !== "made" && account.recruiter?.corporationId !== String(companyId);
  }

  /** Who has no company yet, or was disabled by it, has no other page to go to. */
  hasHome({ recruiter }: Pick<DeepReadonly<Account>, "recruiter">): boolean {
    return recruiter?.step !== Step.begin && !recruiter?.disabledAt;
  }

  /** Who has sent a request with which an invitation is answered: whom their company has disabled can join another one. */
  caller(c: Context): Caller {
    return caller(this.backend, c, (disabled) => this.waitingFor(disabled) !== null);
  }

  /** The invitation that a recruiter sees next. An administrator who is still needed in their company sees none. */
  waitingFor(account: DeepReadonly<Account>): string | null {
    const { clock, world } = this.backend;
    const waiting = this.all.entriesWhere("phone", account.phone).filter(([, one]) => this.isFor(one, account));
    const hasHome = this.hasHome(account);
    const isAsked = hasHome && (world.team.invitedToday.peek(account.id)?.until ?? 0) > clock.now();
    const [code] =
      waiting.findLast(([, { state }]) => state === "opened") ??
      waiting.findLast(([, one]) => one.state === "pending" && !isAsked && !this.isRefused(one.companyId, account)) ??
      [];
    return code && !this.members.isNeeded(account) ? code : null;
  }

  /** Somebody who became a recruiter only by opening an invitation sees it until they answer. */
  noteSeen(invitation: Invitation, { id, recruiter }: Account): void {
    const { clock, world } = this.backend;
    world.team.invitedToday.deleteExpired("until", clock.now());
    world.team.invitedToday.set(id, { until: clock.now() + DAY });
    if (this.hasHome({ recruiter })) invitation.state = "pending";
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

  /** By phone number alone, or the company would learn about a change of number. */
  mustBeWelcome(companyId: number, phone: string): void {
    const { until } = this.backend.world.team.refusals.peek(refusalKey(companyId, phone)) ?? { until: 0 };
    if (until <= this.backend.clock.now()) return;
    const end = dayjs(until).format("M月D日 HH:mm");
    refuse(`对方已拒绝贵企业的邀请，${end}后才能再次发送。对方若改变主意，可扫描您的邀请二维码加入`);
  }

  private isRefused(companyId: number, { id, phone }: DeepReadonly<Account>): boolean {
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
