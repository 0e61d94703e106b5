import type { PropKind } from "../../src/shared/prop_kind.ts";
import type { Store } from "../store/store.ts";

/** Whose cards and refreshes: a person's own, or a company's, with which its administrator deals. */
export type Owner = `user/${number}` | `company/${number}`;

/** What one card is good for: days once it is put to use, and within them chats, or talents to whom it shows a post. */
export interface Holds {
  days: number;
  times: number;
  exposure: number;
}

/** Equal cards that came together, and how many of them are still to be put to use. */
export interface Bundle {
  id: number;
  /** Who has paid for them. */
  owner: Owner;
  /** The colleague to whom the company's administrator has given them. */
  holderId?: number;
  kind: PropKind;
  holds: Holds;
  num: number;
  at: number;
}

/** A card that was put to use. */
export interface Use {
  id: number;
  bundleId: number;
  owner: Owner;
  /** Whom it serves. */
  userId: number;
  kind: PropKind;
  holds: Holds;
  /** Its kind and when it ends, such as "REFRESH/1798266600000": lists ask for what is at work of one kind. */
  ends: string;
  at: number;
  /** When it begins to work, and ends. */
  from: number;
  until: number;
  /** Chats that are left on it. */
  left: number;
  /** The post that it shows. */
  positionId: number | null;
  /** How many people have had that in a list, and how many on each day. */
  shownTo?: { people: number; days: Record<string, number> };
}

/** Cards that a company's administrator gave to colleagues. */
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
  /** Whom recruiters have reached by a card, by "recruiter/talent", and by earlier cards, by "recruiter/talent/card". */
  reached: store.table<{ recruiterId: number; talentId: number; at: number; useId?: number }>("reached", [
    "recruiterId",
    "talentId",
    "useId",
  ]),
  /** When somebody last had in a list the post that a card shows there, by "use/who". */
  exposed: store.table<{ useId: number; seenBy: number; at: number }>("exposed", ["useId", "seenBy", "at"]),
});
