import { TOO_LITTLE_MONEY } from "../../src/common/pay_type.ts";
import { balanceOf, hasCome, moveCoins } from "../coins/coins.ts";
import { Payouts } from "../coins/payouts.ts";
import { type Backend, Refusal } from "../kit.ts";
import { isAdministrator, realNameOf } from "../market/membership.ts";
import { tell } from "../support/notices.ts";
import { envelopeEnd } from "./state.ts";
import type { Interview } from "./world.ts";

/** Who pays for a recruiter's red envelopes: they themselves, and what theirs lack the company's administrator. */
export function payersFor(
  { world }: Backend,
  { recruiterId, companyId }: Pick<Interview, "recruiterId" | "companyId">,
) {
  const colleagues = world.account.accounts.where("recruiter.corporationId", String(companyId));
  return [...new Set([recruiterId, ...colleagues.filter(isAdministrator).map(({ id }) => id)])];
}

/**
 * Red envelopes: from the invitation on their 岚豆 are kept. They come back by themselves, by a movement that lies ahead until
 * somebody earns them.
 */
export class Envelopes {
  constructor(private readonly backend: Backend) {}

  /** After whatever has happened to an interview. */
  follow(interview: Interview): void {
    this.keep(interview, interview.packet, envelopeEnd(interview));
    if (interview.packet > 0 && interview.signedInAt !== null) new Payouts(this.backend).promise(interview);
  }

  /** Yuan that its job seeker has earned by it and doesn't have yet. */
  comingFrom({ id }: Readonly<Interview>): number {
    const payout = this.backend.world.coins.payouts.peek(id);
    return payout?.state === "earned" || payout?.state === "byHand" ? payout.amount : 0;
  }

  /** The interview's record ends: from now on the money itself says what it is for. */
  outlast({ id, positionId, invitedAt, from, to }: Interview): void {
    const payout = this.backend.world.coins.payouts.get(id);
    if (payout) payout.for = { positionId, invitedAt, from, to };
  }

  /** Nobody is left who could earn it. */
  giveBack(interview: Interview): void {
    this.keep(interview, 0, null);
    this.backend.world.coins.payouts.delete(interview.id);
  }

  /** What is given back goes where it came from, the administrator's part first. */
  private keep(interview: Interview, packet: number, end: number | null): void {
    const { backend } = this;
    const { id, recruiterId } = interview;
    const kept = this.keptBy(interview);
    const isOver = end !== null && end <= backend.clock.now();
    let more = [...kept.values()].reduce((left, part) => left - part, isOver ? 0 : packet);
    const own = more > 0 ? balanceOf(backend, recruiterId) : 0;
    for (const payer of more > 0 ? payersFor(backend, interview) : [...kept.keys()].reverse()) {
      const before = kept.get(payer) ?? 0;
      const part = more > 0 ? Math.min(more, balanceOf(backend, payer)) : Math.max(more, -before);
      if (part !== 0) moveCoins(backend, payer, -part, part > 0 ? "envelope" : "envelopeBack", id);
      if (part > 0 && payer !== recruiterId) this.tellHelper(payer, interview, part);
      kept.set(payer, before + part);
      more -= part;
    }
    // How much the recruiter would need goes along.
    if (more > 0) throw new Refusal("岚豆余额不足", TOO_LITTLE_MONEY, own + more);
    if (end === null) return;
    for (const [payer, part] of kept) if (part > 0) moveCoins(backend, payer, part, "envelopeBack", id, end);
  }

  private tellHelper(payer: number, { recruiterId }: Interview, part: number): void {
    const about = { id: recruiterId, name: realNameOf(this.backend.world.account.accounts.peek(recruiterId)!) };
    const content = `${about.name}发出的面试红包，岚豆不足的部分由您的余额支付：${part}岚豆。`;
    tell(this.backend, payer, { type: 0, title: "您为同事支付了红包", content, about });
  }

  /** Each one's part, the recruiter's first. What would have come back no longer lies ahead. */
  private keptBy({ id, recruiterId }: Interview): Map<number, number> {
    const { movements } = this.backend.world.coins;
    const kept = new Map([[recruiterId, 0]]);
    for (const one of movements.where("of", id))
      if (hasCome(this.backend, one)) kept.set(one.userId, (kept.get(one.userId) ?? 0) - one.amount);
      else movements.delete(one.id);
    return kept;
  }
}
