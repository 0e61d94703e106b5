import { TOO_LITTLE_MONEY } from "../../src/common/pay_type.ts";
import { balanceOf, moveCoins } from "../coins/coins.ts";
import type { Owner } from "../coins/world.ts";
import { type Backend, refuse } from "../kit.ts";
import { envelopeEnd } from "./state.ts";
import type { Interview } from "./world.ts";

/**
 * Red envelopes: from the invitation on their 岚豆 are kept. They come back by themselves, by a movement that lies ahead until
 * somebody earns them.
 */
export class Envelopes {
  constructor(
    private readonly backend: Backend,
    private readonly now: () => number,
  ) {}

  /** After whatever has happened to an interview. */
  follow(interview: Interview): void {
    if (interview.signedInAt === null) this.keep(interview, interview.packet, envelopeEnd(interview));
    else this.forgetReturn(interview); // it has been earned
  }

  /** Nobody is left who could earn it. */
  giveBack(interview: Interview): void {
    this.keep(interview, 0, null);
  }

  /** The company pays what it can, and the recruiter the rest, who is the first to get something back. */
  private keep(interview: Interview, packet: number, end: number | null): void {
    const { id, companyId, recruiterId } = interview;
    const now = this.now();
    const payers: Owner[] = [`company/${companyId}`, `user/${recruiterId}`];
    const due = end !== null && end <= now ? 0 : packet;
    this.forgetReturn(interview);
    let more = due - payers.reduce((sum, payer) => sum + this.keptOf(payer, id), 0);
    for (const payer of more < 0 ? payers.toReversed() : payers) {
      const kept = this.keptOf(payer, id);
      const part = Math.max(-kept, Math.min(more, balanceOf(this.backend, payer)));
      more -= part;
      if (part > 0) moveCoins(this.backend, payer, -part, "envelope", id, now);
      if (part < 0) moveCoins(this.backend, payer, -part, "envelopeBack", id, now);
      if (kept + part > 0 && end !== null) moveCoins(this.backend, payer, kept + part, "envelopeBack", id, end);
    }
    if (more > 0) refuse("岚豆余额不足，请联系企业管理员充值", TOO_LITTLE_MONEY);
  }

  /** What would have come back lay ahead. */
  private forgetReturn({ id }: Interview): void {
    const { movements } = this.backend.world.coins;
    const now = this.now();
    for (const one of movements.where("of", id)) if (one.at > now) movements.delete(one.id);
  }

  private keptOf(payer: Owner, interviewId: number): number {
    const now = this.now();
    const moved = this.backend.world.coins.movements.where("of", interviewId);
    return -moved.reduce((sum, { purse, amount, at }) => (purse === payer && at <= now ? sum + amount : sum), 0);
  }
}
