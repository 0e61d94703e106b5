import type { MarketSlice } from "../market/world.ts";

/** Chat cards of a company, bought together: each chat that a recruiter begins with a talent spends one of their chats. */
export interface ChatCards {
  id: number;
  companyId: number;
  /** Chats in all, and what is left of them. */
  times: number;
  left: number;
  /** Days that they hold good once they are in use. */
  days: number;
  activatedAt: number | null;
}

export interface PropsSlice {
  chatCards: Record<string, ChatCards>;
  /** Whom recruiters have reached by a card: "recruiter/talent". */
  reached: Record<string, number>;
}

/** The companies that recruit here already have cards in use. */
export function seedProps(now: number, { market }: { market: MarketSlice }): PropsSlice {
  const cards = Object.values(market.companies).map(({ id }) => ({
    id: 90_000 + id,
    companyId: id,
    times: 100,
    left: 100,
    days: 365,
    activatedAt: now,
  }));
  return { chatCards: Object.fromEntries(cards.map((card) => [card.id, card])), reached: {} };
}
