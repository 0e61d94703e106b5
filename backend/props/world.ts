import type { PropKind } from "../../src/shared/prop_kind.ts";
import type { Store } from "../store/store.ts";

/** Who owns cards and refreshes: a person, or a company, whose administrator manages them. */
export type Owner = `user/${number}` | `company/${number}`;

/** What one card gives: days, and within them chats, or impressions of a post. */
export interface Holds {
  days: number;
  times: number;
  exposure: number;
}

/** A stack of equal cards that weren't used yet. */
export interface Bundle {
  id: number;
  /** Who has bought them. */
  owner: Owner;
  /** The colleague to whom the company's administrator has given them. */
  holderId?: number;
  kind: PropKind;
  holds: Holds;
  num: number;
  at: number;
}

/** A card that was used: active until `until`. */
export interface Use {
  id: number;
  bundleId: number;
  owner: Owner;
  /** Whom it serves. */
  userId: number;
  kind: PropKind;
  holds: Holds;
  /** Kind and end, such as "REFRESH/1798266600000": one index finds the active cards of a kind. */
  ends: string;
  at: number;
  /** When it is active. */
  from: number;
  until: number;
  /** Chats that are left on it. */
  left: number;
  /** The post that it shows. */
  positionId: number | null;
  /** Impressions: how many people, and how many on each day. */
  shownTo?: { people: number; days: Record<string, number> };
}

/** A log entry: an administrator has given cards to colleagues. */
export interface Handing {
  id: number;
  companyId: number;
  kind: PropKind;
  holds: Holds;
  at: number;
  users: readonly { userId: number; name: string; num: number }[];
}

/** A job seeker asks friends to help them to a free refresh. */
export interface Assistance {
  id: number;
  userId: number;
  at: number;
  helperIds: readonly number[];
  hasPrize: boolean;
}

export const propTables = (store: Store) => ({
  bundles: store.table<Bundle>("bundles", ["owner", "holderId"]),
  uses: store.table<Use>("uses", ["owner", "userId", "bundleId", "positionId", "ends"]),
  handings: store.table<Handing>("handings", ["companyId"]),
  assistances: store.table<Assistance>("assistances", ["userId", "at"]),
  /** Talents whom recruiters have contacted by a card, by "recruiter/talent"; for earlier cards by "recruiter/talent/card". */
  reached: store.table<{ recruiterId: number; talentId: number; at: number; useId?: number }>("reached", [
    "recruiterId",
    "talentId",
    "useId",
  ]),
  /** Impressions: when somebody last saw a card's post in a list, by "card/user". */
  exposed: store.table<{ useId: number; seenBy: number; at: number }>("exposed", ["useId", "seenBy", "at"]),
});
