import type { PropKind } from "../../src/common/prop_kind.ts";
import { DAY } from "../clock.ts";
import type { Owner } from "../coins/world.ts";
import type { Store } from "../store/store.ts";
import type { World } from "../world.ts";

/** What one card is good for: days once it is put to use, and within them chats, or talents to whom it shows a post. */
export interface Holds {
  days: number;
  times: number;
  exposure: number;
}

/** Equal cards that came together, and how many of them are still to be put to use. */
export interface Bundle {
  id: number;
  owner: Owner;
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
  at: number;
  /** When it begins to work, and ends. */
  from: number;
  until: number;
  /** Chats that are left on it. */
  left: number;
  /** The post that it shows. */
  positionId: number | null;
}

/** Cards that a company's administrator gave to colleagues. */
export interface Handing {
  id: number;
  companyId: number;
  kind: PropKind;
  holds: Holds;
  at: number;
  users: { userId: number; name: string; num: number }[];
}

/** A job seeker asks friends to help them to a free refresh. */
export interface Assistance {
  id: number;
  userId: number;
  at: number;
  helpers: { name: string; avatar: string }[];
  hasPrize: boolean;
}

export const propTables = (store: Store) => ({
  bundles: store.table<Bundle>("bundles", ["owner"]),
  uses: store.table<Use>("uses", ["owner", "userId", "bundleId", "positionId", "until"]),
  handings: store.table<Handing>("handings", ["companyId"]),
  assistances: store.table<Assistance>("assistances", ["userId"]),
  /** Whom recruiters have reached by a card, by "recruiter/talent". */
  reached: store.table<{ recruiterId: number; talentId: number; at: number; useId?: number }>("reached", [
    "recruiterId",
    "talentId",
    "useId",
  ]),
  /** Who has had in a list what a card or refresh shows there: a post or a resume. By "use/who/day". */
  exposed: store.table<{ useId: number; seenBy: number; at: number }>("exposed", ["useId", "seenBy"]),
});

/** Job seekers have refreshes, and some of them use one; recruiters have a chat card at work, companies more of both cards. */
export function seedProps({ account, market, props }: World, now: number): void {
  const take = (id: number, owner: Owner, kind: PropKind, holds: Holds, num: number) =>
    props.bundles.set(id, { id, owner, kind, holds, num, at: now });
  const use = (id: number, userId: number, { id: bundleId, owner, kind, holds }: Bundle) => {
    const until = now + holds.days * DAY;
    const times = { at: now, from: now, until, left: holds.times };
    props.uses.set(id, { id, bundleId, owner, userId, kind, holds, ...times, positionId: null });
  };

  market.resumes.look().forEach(({ userId }, nth) => {
    const isUsing = nth % 20 === 19;
    const refresh = { days: 1, times: 0, exposure: 0 };
    const bundle = take(80_000 + userId, `user/${userId}`, "REFRESH", refresh, isUsing ? 2 : 3);
    if (isUsing) use(90_000 + userId, userId, bundle);
  });
  for (const { id: userId, recruiter } of account.accounts.look()) {
    if (!recruiter?.corporationId) continue;
    const isAdministrator = recruiter.role === "1";
    const owner: Owner = isAdministrator ? `company/${Number(recruiter.corporationId)}` : `user/${userId}`;
    const bundle = take(
      80_000 + userId,
      owner,
      "CHAT",
      { days: 365, times: 100, exposure: 0 },
      isAdministrator ? 5 : 0,
    );
    use(90_000 + userId, userId, bundle);
    if (isAdministrator) take(95_000 + userId, owner, "EXPOSURE", { days: 7, times: 0, exposure: 300 }, 3);
  }
}
