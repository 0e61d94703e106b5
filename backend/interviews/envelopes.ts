import { NoticeType } from "../../src/shared/codes.ts";
import { TOO_LITTLE_MONEY } from "../../src/shared/pay_type.ts";
import type { Account } from "../account/world.ts";
import { balanceOf, isBooked, moveCoins } from "../coins/coins.ts";
import { Orders } from "../coins/orders.ts";
import { Payouts } from "../coins/payouts.ts";
import { NOBODY } from "../coins/world.ts";
import { type Backend, Refusal } from "../kit.ts";
import { isAdministrator, realNameOf } from "../market/membership.ts";
import type { DeepReadonly } from "../store/table.ts";
import { notify } from "../support/notices.ts";
import { envelopeEnd } from "./state.ts";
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
  const payers = new Map([[recruiterId, balanceOf(backend, recruiterId)]]);
  for (const one of colleagues.filter(isAdministrator))
    if (one.id !== recruiterId) payers.set(one.id, sharedBy(backend, one));
  return payers;
}

/** An administrator who was handed the role pays only with what they have recharged since then. */
function sharedBy(backend: Backend, { id, recruiter }: DeepReadonly<Account>): number {
  const { orders, movements } = backend.world.coins;
  const balance = balanceOf(backend, id);
  const appointed = recruiter?.appointed;
  if (appointed === undefined) return balance;
  const { isPaid } = new Orders(backend);
  const since = orders.peekWhere("userId", id).filter((one) => one.id > appointed && one.refundedAt === null);
  const recharged = since.filter(isPaid).reduce((sum, { dou }) => sum + dou, 0);
  const coming = movements.peekWhere("ahead", id).filter((one) => one.helps === appointed && !isBooked(backend, one));
  const helped = coming.reduce((sum, { amount }) => sum + amount, -movements.sum("amount", "helps", appointed));
  return Math.max(0, Math.min(balance, recharged - helped));
}

/** Money held for red envelopes (escrow): taken at the invitation, with a scheduled refund in case nobody earns it. */
export class Envelopes {
  constructor(private readonly backend: Backend) {}

  /** To be called after every change of an interview: adjusts what is held, and when it is refunded. */
  follow(interview: Interview): void {
    this.keep(interview, interview.packet, envelopeEnd(interview));
    if (interview.packet > 0 && interview.signedInAt !== null) new Payouts(this.backend).promise(interview);
  }

  /** Yuan that were earned and aren't paid yet. */
  comingFrom({ id, absence }: DeepReadonly<Interview>): number {
    if (absence === "claimed" || absence === "found") return 0;
    const payout = this.backend.world.coins.payouts.peek(id);
    return payout?.state === "earned" || payout?.state === "byHand" ? payout.amount : 0;
  }

  /** The interview will be deleted: copies into the payout what it is for. */
  outlast({ id, positionId, invitedAt, from, to }: Interview): void {
    const payout = this.backend.world.coins.payouts.get(id);
    if (payout) payout.for = { positionId, invitedAt, from, to };
  }

  /** Refunds it: nobody can earn it any more. */
  giveBack(interview: Interview): void {
    this.keep(interview, 0, null);
    this.backend.world.coins.payouts.delete(interview.id);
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
    // The error says how much the recruiter needs.
    if (left > 0 && signedInAt === null)
      throw new Refusal("岚豆余额不足", TOO_LITTLE_MONEY, payers.get(recruiterId)! + left);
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
    const content = `${about.name}发出的面试红包，岚豆不足的部分由您的余额支付：${part}岚豆。`;
    notify(this.backend, payer, { type: NoticeType.props, title: "您为同事支付了红包", content, about });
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
