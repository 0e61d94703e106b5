import { TOO_LITTLE_MONEY } from "../../src/common/pay_type.ts";
import { type Backend, type Caller, refuse } from "../kit.ts";
import { isAdministrator } from "../market/membership.ts";
import type { Cause, Movement, Owner } from "./world.ts";

/** An administrator buys for the company, everybody else for themselves. */
export const ownerFor = ({ account, dignity }: Pick<Caller, "account" | "dignity">): Owner =>
  dignity === 2 && isAdministrator(account)
    ? `company/${Number(account.recruiter!.corporationId)}`
    : `user/${account.id}`;

/** Whose things somebody deals with. Who has become the administrator still has what they had before, after the company's. */
export const ownersFor = (me: Caller): Owner[] => [...new Set<Owner>([ownerFor(me), `user/${me.account.id}`])];

/** Whether it counts by now. */
export const hasCome = ({ clock }: Backend, { at, isAhead }: Readonly<Movement>): boolean =>
  !isAhead || at <= clock.now();

/** What has moved in or out of a purse so far. */
export const movementsOf = (backend: Backend, purse: Owner): Movement[] =>
  backend.world.coins.movements.where("purse", purse).filter((one) => hasCome(backend, one));

export const balanceOf = (backend: Backend, purse: Owner): number =>
  movementsOf(backend, purse).reduce((sum, { amount }) => sum + amount, 0);

/** Phones that show what somebody owns look at it again. */
export function tellOwner({ world, im }: Backend, owner: Owner): void {
  const { accounts } = world.account;
  const [kind, id = ""] = owner.split("/");
  const people = kind === "user" ? [accounts.peek(id)] : accounts.where("recruiter.corporationId", id);
  for (const one of people)
    if (one && (kind === "user" || isAdministrator(one))) im.pushChats(one.hxUname, { changed: one.hxUname });
}

export function moveCoins(
  backend: Backend,
  purse: Owner,
  amount: number,
  cause: Cause,
  of?: number,
  at = backend.clock.now(),
): void {
  // What is spent now has come, wherever the clock is set later.
  if (amount < 0) for (const one of movementsOf(backend, purse)) if (one.isAhead) delete one.isAhead;
  const id = backend.nextId();
  const isAhead = at > backend.clock.now() || undefined;
  backend.world.coins.movements.set(id, { id, purse, amount, cause, of, at, isAhead });
  if (!isAhead) tellOwner(backend, purse);
}

export const balanceFor = (backend: Backend, me: Caller): number =>
  ownersFor(me).reduce((sum, purse) => sum + balanceOf(backend, purse), 0);

/** Nobody spends what isn't there. */
export function spend(backend: Backend, me: Caller, amount: number, cause: Cause, of?: number): void {
  if (amount > balanceFor(backend, me)) refuse("岚豆余额不足", TOO_LITTLE_MONEY);
  let left = amount;
  for (const purse of ownersFor(me)) {
    const part = Math.min(left, balanceOf(backend, purse));
    if (part > 0) moveCoins(backend, purse, -part, cause, of);
    left -= Math.max(part, 0);
  }
}
