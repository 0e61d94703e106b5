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

/** Refreshes of a job seeker's resume, bought together: once in use, one a day puts the resume first. */
export interface Refreshes {
  id: number;
  userId: number;
  num: number;
  boughtAt: number;
  activatedAt: number | null;
}

export interface PropsSlice {
  chatCards: Record<string, ChatCards>;
  /** Whom recruiters have reached by a card: "recruiter/talent". */
  reached: Record<string, number>;
  refreshes: Record<string, Refreshes>;
  /** What people have of the app's currency, by user. */
  coins: Record<string, number>;
}

const byId = <T extends { id: number }>(all: readonly T[]) => Object.fromEntries(all.map((one) => [one.id, one]));

/** The companies that recruit here already have cards in use; job seekers have refreshes, and some of them use theirs. */
export function seedProps(now: number, { market }: { market: MarketSlice }): PropsSlice {
  const refreshes = Object.values(market.resumes).map(({ userId }, nth) => ({
    id: 80_000 + userId,
    userId,
    num: 3,
    boughtAt: now,
    activatedAt: nth % 20 === 19 ? now : null,
  }));
  const cards = Object.values(market.companies).map(({ id }) => ({
    id: 90_000 + id,
    companyId: id,
    times: 100,
    left: 100,
    days: 365,
    activatedAt: now,
  }));
  return {
    chatCards: byId(cards),
    reached: {},
    refreshes: byId(refreshes),
    coins: Object.fromEntries(refreshes.map(({ userId }) => [userId, 20])),
  };
}
