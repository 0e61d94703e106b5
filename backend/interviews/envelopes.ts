import type { Account } from "../account/world.ts";
import { balanceOf, moveCoins } from "../coins/coins.ts";
import type { Owner } from "../coins/world.ts";
import type { Backend } from "../kit.ts";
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

  /** The company pays; where it can't, the recruiter may. What is kept for this interview already counts as there. */
  payerFor(packet: number, companyId: number, recruiter: Account, interviewId = 0): Owner | undefined {
    const payers: Owner[] = [`company/${companyId}`, `user/${recruiter.id}`];
    const has = (payer: Owner) => balanceOf(this.backend, payer) + this.keptOf(payer, interviewId);
    return payers.find((payer) => packet === 0 || has(payer) >= packet);
  }

  /** After whatever has happened to an interview. */
  follow(interview: Interview): void {
    const { id, packet, companyId, payer = `company/${companyId}` } = interview;
    const now = this.now();
    const end = envelopeEnd(interview);
    const due = end !== null && end <= now ? 0 : packet;
    this.open(interview, payer);
    const more = due - this.keptOf(payer, id);
    if (more > 0) moveCoins(this.backend, payer, -more, "envelope", id, now);
    if (more < 0) moveCoins(this.backend, payer, -more, "envelopeBack", id, now);
    if (due > 0 && end !== null) moveCoins(this.backend, payer, due, "envelopeBack", id, end);
  }

  /** Gives back what is kept, and forgets what lay ahead; one payer's part stays as it is. */
  open({ id }: Interview, except?: Owner): void {
    const { movements } = this.backend.world.coins;
    const now = this.now();
    for (const one of movements.where("of", id)) if (one.at > now) movements.delete(one.id);
    for (const purse of new Set(movements.where("of", id).map((one) => one.purse))) {
      const kept = this.keptOf(purse, id);
      if (purse !== except && kept > 0) moveCoins(this.backend, purse, kept, "envelopeBack", id, now);
    }
  }

  private keptOf(payer: Owner, interviewId: number): number {
    const now = this.now();
    const moved = this.backend.world.coins.movements.where("of", interviewId);
    return -moved.reduce((sum, { purse, amount, at }) => (purse === payer && at <= now ? sum + amount : sum), 0);
  }
}
