import type { Store } from "../store/store.ts";

/** Somebody is asked to show that a face and an identity card belong together. */
export interface FaceCase {
  accountId: number;
  name: string;
  cardId: string;
  since: number;
}

/** What the road leads to, as the app knows it. */
export const Mode = { found: 1, join: 2 } as const;

/** A small sum from a company's own bank account, which proves that it is theirs. */
export interface Remittance {
  id: number;
  /** Who was founding the company, unless they have cancelled their account. */
  userId: number | null;
  company: string;
  /** Yuan. */
  amount: number;
  /** So long the amount could be remitted, as the app shows it. */
  until: string;
  /** Since when it is said to be on its way, or has come. */
  at: number;
  hasCome: boolean;
  /** When it went back. */
  sentAt: number | null;
}

export const onboardingTables = (store: Store) => ({
  cases: store.table<FaceCase>("faceCases", ["accountId", "since"]),
  remittances: store.table<Remittance>("remittances", ["userId", "sentAt"]),
});
