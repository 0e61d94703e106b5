import { NoticeType, SignIn } from "../../src/shared/codes.ts";
import { TOO_LITTLE_MONEY } from "../../src/shared/pay_type.ts";
import type { Account } from "../account/world.ts";
import { DAY } from "../clock.ts";
import { balanceOf, balancesOf, isBooked, moveCoins } from "../coins/coins.ts";
import { numberFor, Orders } from "../coins/orders.ts";
import { NOBODY, type Payout } from "../coins/world.ts";
import { type Backend, Refusal } from "../kit.ts";
import { isAdministrator, realNameOf } from "../market/membership.ts";
import { quote, say } from "../sentence.ts";
import type { DeepReadonly } from "../store/table.ts";
import { notify } from "../support/notices.ts";
import { envelopeEnd, isSameVisit, signInOf } from "./state.ts";
import type { Interview } from "./world.ts";

/**
 * Who pays for a recruiter's red envelopes, and how much each of them has: first the recruiter, then the company's administrator
 * for what is missing.
 */
export function payersFor(
  backend: Backend,
  { recruiterId, companyId }: Pick<Interview, "recruiterId" | "companyId">,
): Map<number, number> {
  const colleagues = backend.world.account.accounts.peekWhere("recruiter.corporationId", String(companyId));
  const payers = new Map([[recruiterId, Math.max(0, balanceOf(backend, recruiterId))]]);
  for (const one of colleagues.filter(isAdministrator))
    if (one.id !== recruiterId) payers.set(one.id, sharedBy(backend, one));
  return payers;
}

/** How much there is in all for the red envelopes of each recruiter: for thousands, who come with their companies. */
export function pursesOf(backend: Backend, companies: ReadonlyMap<number, number>): ReadonlyMap<number, number> {
  const { accounts } = backend.world.account;
  const sql = "SELECT id FROM recruiters WHERE company IN (SELECT value FROM json_each(:companies))";
  const values = { companies: JSON.stringify([...companies.values()]) };
  const colleagues = backend.store.select<{ id: number }>(sql, values).map(({ id }) => id);
  accounts.bring(colleagues);
  const administrators = colleagues.map((id) => accounts.peek(id)!).filter(isAdministrator);
  const helpers = new Map(administrators.map((one) => [Number(one.recruiter!.corporationId), one]));
  const balances = balancesOf(backend, [...companies.keys(), ...administrators.map(({ id }) => id)]);
  return new Map(
    [...companies].map(([id, company]) => {
      const helper = helpers.get(company);
      const help = helper && helper.id !== id ? sharedBy(backend, helper, balances.get(helper.id)) : 0;
      return [id, Math.max(0, balances.get(id)!) + help];
    }),
  );
}

/** An administrator who was handed the role pays only with what they have recharged since then. */
function sharedBy(
  backend: Backend,
  { id, recruiter }: DeepReadonly<Account>,
  balance = balanceOf(backend, id),
): number {
  const { orders, movements } = backend.world.coins;
  const appointed = recruiter?.appointed;
  if (appointed === undefined) return balance;
  const { isPaid } = new Orders(backend);
  const since = orders.peekWhere("userId", id).filter((one) => one.id > appointed && one.refundedAt === null);
  const recharged = since.filter(isPaid).reduce((sum, { dou }) => sum + dou, 0);
  const coming = movements.peekWhere("ahead", id).filter((one) => one.helps === appointed && !isBooked(backend, one));
  const helped = coming.reduce((sum, { amount }) => sum + amount, -movements.sum("amount", "helps", appointed));
  return Math.max(0, Math.min(balance, recharged - helped));
}

/** When to remind a recruiter to confirm a sign-in. */
const REMINDED_AFTER = 3 * DAY;

/**
 * Money held for red envelopes (escrow): taken at the invitation, with a scheduled refund in case nobody earns it. Who comes once is
 * paid once: interviews of a chat at about the same hour are one visit, as is one that was cancelled and a colleague's in its place.
 * The first of them that earns its red envelope has the only one.
 */
export class Envelopes {
  private readonly interviews: Backend["world"]["interviews"]["interviews"];
  private readonly payouts: Backend["world"]["coins"]["payouts"];

  constructor(private readonly backend: Backend) {
    this.interviews = backend.world.interviews.interviews;
    this.payouts = backend.world.coins.payouts;
  }

  /** To be called after every change of an interview: adjusts what is held, and when it is refunded. */
  follow(interview: Interview): void {
    const others = this.besides(interview);
    if (others.some(this.isEarned) && !this.hasLeft(interview)) interview.packet = 0;
    else if (this.isEarned(interview))
      for (const one of others) {
        one.packet = 0;
        this.giveBack(one);
      }
    this.keep(interview, interview.packet, envelopeEnd(interview));
    if (interview.packet === 0) this.forgetPayout(interview);
    else if (interview.signedInAt !== null) this.promise(interview);
  }

  /** Other interviews with a red envelope for the same visit. */
  besides(interview: Interview): Interview[] {
    const { id, jobSeekerId, chatId, companyId, cancelled } = interview;
    return this.interviews
      .peekWhere("jobSeekerId", jobSeekerId)
      .filter((one) => one.id !== id && one.packet > 0 && isSameVisit(one, interview))
      .filter((one) => one.chatId === chatId || (one.companyId === companyId && (one.cancelled ?? cancelled)))
      .map((one) => this.interviews.get(one.id)!);
  }

  /**
   * Whether its red envelope is the visit's, and only a verdict can take it away. The sign-in to a cancelled interview still moves
   * to the next one, unless there is a complaint about it.
   */
  private isEarned = (interview: Interview): boolean => {
    const { packet, signedInAt, cancelled, absence } = interview;
    if (packet === 0 || signedInAt === null || absence === "found") return false;
    return !cancelled || absence !== undefined || signInOf(interview, this.backend.clock.now()) === SignIn.confirmed;
  };

  /** Whether it was paid, or the payment service was asked to: nothing holds it back any more. */
  hasLeft({ id }: Pick<Interview, "id">): boolean {
    const payout = this.payouts.peek(id);
    return payout?.state === "paid" || payout?.isAsked === true;
  }

  /** A job seeker has signed in: their red envelope is earned once that is confirmed. */
  private promise({ id, jobSeekerId: userId, packet: amount }: Interview): void {
    const at = this.backend.clock.now();
    if (this.payouts.has(id)) return;
    const number = numberFor(id, at);
    this.payouts.set(id, { id, userId, amount, number, state: "earned", at, remindAt: at + REMINDED_AFTER });
  }

  /** It was paid: that counts also where a complaint or another interview has held it back meanwhile. */
  settle({ id, amount }: DeepReadonly<Payout>): void {
    const interview = this.interviews.get(id);
    if (!interview) return;
    const { packet, absence } = interview;
    if (packet > 0 && absence !== "claimed" && absence !== "found") return;
    Object.assign(interview, { packet: amount, absence: "settled" });
    this.follow(interview);
  }

  /** Yuan that were earned and aren't paid yet. */
  comingFrom({ id, packet, absence }: DeepReadonly<Interview>): number {
    if (packet === 0 || absence === "claimed" || absence === "found") return 0;
    const payout = this.payouts.peek(id);
    return payout?.state === "earned" || payout?.state === "byHand" ? payout.amount : 0;
  }

  /** The interview will be deleted: copies into the payout what it is for. */
  outlast({ id, positionId, invitedAt, from, to }: Interview): void {
    const payout = this.payouts.get(id);
    if (payout) payout.for = { positionId, invitedAt, from, to };
  }

  /** Refunds it: nobody can earn it any more. */
  giveBack(interview: Interview): void {
    this.keep(interview, 0, null);
    this.forgetPayout(interview);
  }

  /** What may have been sent stays, and can be noted. */
  private forgetPayout(interview: Interview): void {
    if (this.payouts.peek(interview.id)?.state === "earned" && !this.hasLeft(interview))
      this.payouts.delete(interview.id);
  }

  private keep(interview: Interview, packet: number, end: number | null): void {
    const kept = this.keptBy(interview);
    const isOver = end !== null && end <= this.backend.clock.now();
    const more = [...kept.values()].reduce((left, part) => left - part, isOver ? 0 : packet);
    if (more > 0) this.take(interview, kept, more);
    if (more < 0) this.return(interview, kept, -more);
    if (end !== null) for (const [payer, part] of kept) if (part > 0) this.move(payer, part, interview, end);
  }

  /**
   * Takes money from the payers. If a refunded envelope was earned after all, it is taken back from those who got the refund, even
   * if their balance is too low.
   */
  private take(interview: Interview, kept: Map<number, number>, amount: number): void {
    const { recruiterId, signedInAt } = interview;
    const again = () => new Map([...kept.keys()].map((id) => [id, id === NOBODY ? 0 : balanceOf(this.backend, id)]));
    const payers = signedInAt === null ? payersFor(this.backend, interview) : again();
    let left = amount;
    for (const [payer, has] of payers) {
      const part = Math.min(left, has);
      if (part <= 0) continue;
      this.move(payer, -part, interview);
      if (payer !== recruiterId) this.tellHelper(payer, interview, part);
      kept.set(payer, (kept.get(payer) ?? 0) + part);
      left -= part;
    }
    if (left === 0) return;
    // The error says how much the recruiter needs.
    if (signedInAt === null) throw new Refusal("岚豆余额不足", TOO_LITTLE_MONEY, payers.get(recruiterId)! + left);
    for (const payer of payers.keys()) left -= this.recall(interview, payer, left);
  }

  /**
   * For a red envelope that was refunded and is earned after all: takes what its payer has in others that aren't paid yet. There the
   * platform stands in, and gets back what nobody earns.
   */
  private recall(interview: Interview, payer: number, missing: number): number {
    const held = new Map<number, number>();
    for (const one of payer === NOBODY ? [] : this.backend.world.coins.movements.peekWhere("userId", payer))
      if (one.cause.startsWith("envelope") && one.of !== interview.id && isBooked(this.backend, one))
        held.set(one.of!, (held.get(one.of!) ?? 0) - one.amount);
    let left = missing;
    for (const [id, has] of held) {
      const other = this.interviews.get(id);
      const part = Math.min(left, has);
      if (part <= 0 || !other || this.hasLeft(other)) continue;
      this.move(payer, part, other);
      this.move(NOBODY, -part, other);
      this.keep(other, other.packet, envelopeEnd(other)); // its refund is scheduled anew
      this.move(payer, -part, interview);
      left -= part;
    }
    return missing - left;
  }

  /** Refunds each payer, the administrator first. */
  private return(interview: Interview, kept: Map<number, number>, amount: number): void {
    let left = amount;
    for (const [payer, has] of [...kept].reverse()) {
      const part = Math.min(left, has);
      if (part <= 0) continue;
      this.move(payer, part, interview);
      kept.set(payer, has - part);
      left -= part;
    }
  }

  private move(payer: number, amount: number, { id, recruiterId }: Interview, at?: number): void {
    const { account, coins } = this.backend.world;
    const paid = () => coins.movements.where("of", id).findLast((one) => one.userId === payer && one.amount < 0);
    const now = () => (payer === recruiterId ? undefined : account.accounts.peek(payer)?.recruiter?.appointed);
    const helps = amount < 0 ? now() : paid()?.helps;
    moveCoins(this.backend, payer, amount, amount < 0 ? "envelope" : "envelopeBack", id, at, helps);
  }

  private tellHelper(payer: number, { recruiterId }: Interview, part: number): void {
    const about = { id: recruiterId, name: realNameOf(this.backend.world.account.accounts.peek(recruiterId)!) };
    const content = say`${quote(about.name)}发出的面试红包，岚豆不足的部分由您的余额支付：${part}岚豆。`;
    notify(this.backend, payer, { type: NoticeType.props, title: say`您为同事支付了红包`, content, about });
  }

  /** How much each payer has paid, the recruiter first. Deletes scheduled refunds. */
  private keptBy({ id, recruiterId }: Interview): Map<number, number> {
    const { movements } = this.backend.world.coins;
    const kept = new Map([[recruiterId, 0]]);
    for (const one of movements.where("of", id))
      if (isBooked(this.backend, one)) kept.set(one.userId, (kept.get(one.userId) ?? 0) - one.amount);
      else movements.delete(one.id);
    return kept;
  }
}
