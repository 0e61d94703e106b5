import type { Store } from "../store/store.ts";
import type { World } from "../world.ts";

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

export const propTables = (store: Store) => ({
  chatCards: store.table<ChatCards>("chatCards", ["companyId"]),
  /** Whom recruiters have reached by a card, by "recruiter/talent". */
  reached: store.table<{ recruiterId: number; talentId: number; at: number }>("reached", ["recruiterId", "talentId"]),
  refreshes: store.table<Refreshes>("refreshes", ["userId"]),
});

/** The companies that recruit here already have cards in use; job seekers have refreshes, and some of them use theirs. */
export function seedProps({ market, props }: World, now: number): void {
  market.resumes.look().forEach(({ userId }, nth) => {
    const refreshes = { id: 80_000 + userId, userId, num: 3, boughtAt: now, activatedAt: nth % 20 === 19 ? now : null };
    props.refreshes.set(refreshes.id, refreshes);
  });
  for (const { id } of market.companies.look()) {
    const cards = { id: 90_000 + id, companyId: id, times: 100, left: 100, days: 365, activatedAt: now };
    props.chatCards.set(cards.id, cards);
  }
}
