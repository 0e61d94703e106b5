import type { Store } from "../store/store.ts";

/** A pending face check. */
export interface FaceCase {
  accountId: number;
  name: string;
  cardId: string;
  since: number;
}

/** How a recruiter is known to be who they say: by their word alone, or by their face, too. */
export const FaceAuth = { said: "1", seen: "2" } as const;

/** How a recruiter enters a company. */
export const Mode = { found: 1, join: 2 } as const;

/** A small sum from a company's own bank account, which proves that it is theirs. */
export interface Remittance {
  id: number;
  /** Who was founding the company, unless they have cancelled their account. */
  userId: number | null;
  company: string;
  /** Yuan. */
  amount: number;
  /** The deadline for the transfer, as the app shows it. */
  until: string;
  /** When the founder said they had paid, or when it arrived. */
  at: number;
  hasCome: boolean;
  /** When it was refunded, or given up as it is missing. */
  sentAt: number | null;
  isMissing?: boolean;
}

export const onboardingTables = (store: Store) => ({
  cases: store.table<FaceCase>("faceCases", ["accountId", "since"]),
  remittances: store.table<Remittance>("remittances", ["userId", "sentAt"]),
});
