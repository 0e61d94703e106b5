import { type Backend, type Caller, refuse } from "../kit.ts";
import { isAdministrator } from "../market/membership.ts";
import type { Cause, Movement, Owner } from "./world.ts";

/** An administrator deals with what the company has, everybody else with their own. */
export const ownerFor = ({ account, dignity }: Pick<Caller, "account" | "dignity">): Owner =>
  dignity === 2 && isAdministrator(account)
    ? `company/${Number(account.recruiter!.corporationId)}`
    : `user/${account.id}`;

/** What has moved in or out of a purse so far. What is spent stays spent, even if the clock is set back. */
export const movementsOf = ({ world, clock }: Backend, purse: Owner): Movement[] =>
  world.coins.movements.where("purse", purse).filter(({ at, isAhead }) => !isAhead || at <= clock.now());

export const balanceOf = (backend: Backend, purse: Owner): number =>
  movementsOf(backend, purse).reduce((sum, { amount }) => sum + amount, 0);

export function moveCoins(
  backend: Backend,
  purse: Owner,
  amount: number,
  cause: Cause,
  of?: number,
  at = backend.clock.now(),
): void {
  const id = backend.nextId();
  const isAhead = at > backend.clock.now() || undefined;
  backend.world.coins.movements.set(id, { id, purse, amount, cause, of, at, isAhead });
}

/** Nobody spends what isn't there. */
export function spend(backend: Backend, purse: Owner, amount: number, cause: Cause, of?: number): void {
  if (amount > balanceOf(backend, purse)) refuse("岚豆余额不足");
  moveCoins(backend, purse, -amount, cause, of);
}
