import { Dignity } from "../../src/shared/codes.ts";
import type { Backend, Caller } from "../kit.ts";
import { isAdministrator } from "../market/membership.ts";
import type { DeepReadonly } from "../store/table.ts";
import { KINDS } from "./goods.ts";
import type { Bundle, Owner } from "./world.ts";

const HOLDS = ["days", "times", "exposure"] as const;

/** An administrator buys for the company, everybody else for themselves. */
export const ownerFor = ({ account, dignity }: Pick<Caller, "account" | "dignity">): Owner =>
  dignity === Dignity.recruiter && isAdministrator(account)
    ? `company/${Number(account.recruiter!.corporationId)}`
    : `user/${account.id}`;

/** Whose cards somebody can use: an administrator their company's, and after these their own. */
export const ownersFor = (me: Caller): Owner[] => [...new Set<Owner>([ownerFor(me), `user/${me.account.id}`])];

/** Who is notified about an owner's cards. */
export function peopleBehind({ world }: Backend, owner: Owner): number[] {
  const [kind, id] = owner.split("/");
  if (kind === "user") return [Number(id)];
  return world.account.accounts
    .peekWhere("recruiter.corporationId", id!)
    .filter(isAdministrator)
    .map((one) => one.id);
}

type Kind = Pick<Bundle, "kind" | "holds">;

export const areEqual = (a: DeepReadonly<Kind>, b: DeepReadonly<Kind>): boolean =>
  a.kind === b.kind && HOLDS.every((key) => a.holds[key] === b.holds[key]);

export const countOf = (bundles: readonly Pick<Bundle, "num">[]): number =>
  bundles.reduce((sum, { num }) => sum + num, 0);

/** Adds cards to an owner's inventory. Equal ones are stacked, unless each expires on its own day. */
export function give(
  { world, clock, nextId }: Backend,
  { owner, holderId, kind, holds }: Pick<Bundle, "owner" | "holderId" | "kind" | "holds">,
  num: number,
): Bundle {
  const { bundles } = world.props;
  const isEqual = (one: DeepReadonly<Bundle>) =>
    one.owner === owner && one.holderId === holderId && areEqual(one, { kind, holds });
  // Hundreds may hold a company's.
  const known = holderId ? bundles.peekWhere("holderId", holderId) : bundles.peekWhere("owner", owner);
  const equal = bundles.get(known.find(isEqual)?.id ?? 0);
  if (equal && KINDS[kind].keeps === null) {
    equal.num += num;
    return equal;
  }
  const id = nextId();
  return bundles.set(id, { id, owner, holderId, kind, holds, num, at: clock.now() });
}
