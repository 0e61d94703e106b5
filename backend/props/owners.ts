import { Dignity } from "../../src/shared/codes.ts";
import type { Backend, Caller } from "../kit.ts";
import { isAdministrator } from "../market/membership.ts";
import type { Bundle, Owner } from "./world.ts";

const HOLDS = ["days", "times", "exposure"] as const;

/** An administrator buys for the company, everybody else for themselves. */
export const ownerFor = ({ account, dignity }: Pick<Caller, "account" | "dignity">): Owner =>
  dignity === Dignity.recruiter && isAdministrator(account)
    ? `company/${Number(account.recruiter!.corporationId)}`
    : `user/${account.id}`;

/** Whose cards somebody can put to use. Who has become the administrator still has what they had before, after the company's. */
export const ownersFor = (me: Caller): Owner[] => [...new Set<Owner>([ownerFor(me), `user/${me.account.id}`])];

/** Who hears of what becomes of them. */
export function peopleBehind({ world }: Backend, owner: Owner): number[] {
  const [kind, id] = owner.split("/");
  if (kind === "user") return [Number(id)];
  return world.account.accounts
    .peekWhere("recruiter.corporationId", id!)
    .filter(isAdministrator)
    .map((one) => one.id);
}

/** Equal cards lie together; refreshes don't, as each has a day of its own on which it ends. */
export function give(
  { world, clock, nextId }: Backend,
  { owner, holderId, kind, holds }: Pick<Bundle, "owner" | "holderId" | "kind" | "holds">,
  num: number,
): Bundle {
  const { bundles } = world.props;
  const isEqual = (one: Bundle) =>
    one.kind === kind && one.holderId === holderId && HOLDS.every((key) => one.holds[key] === holds[key]);
  const equal = bundles.where("owner", owner).find(isEqual);
  if (equal && kind !== "REFRESH") {
    equal.num += num;
    return equal;
  }
  const id = nextId();
  return bundles.set(id, { id, owner, holderId, kind, holds, num, at: clock.now() });
}
