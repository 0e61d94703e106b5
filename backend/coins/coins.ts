import { TOO_LITTLE_MONEY } from "../../src/shared/pay_type.ts";
import { type Backend, type Caller, refuse } from "../kit.ts";
import type { DeepReadonly } from "../store/table.ts";
import type { Cause, Movement } from "./world.ts";

/*
 * The ledger of 岚豆: movements are only added, and their sum is the balance. One with a later time is scheduled, and counts from then on.
 * Below 0 the balance is a debt, for 岚豆 that were spent and then taken back: whatever comes in settles it first.
 */

/** Whether a movement counts already. */
export const isBooked = ({ clock }: Pick<Backend, "clock">, { at, ahead }: DeepReadonly<Movement>): boolean =>
  ahead === undefined || at <= clock.now();

export function balanceOf(backend: Backend, userId: number): number {
  const { movements } = backend.world.coins;
  const balance = movements.sum("amount", "userId", userId);
  if (movements.sum("amount", "ahead", userId) === 0) return balance; // lists ask so for hundreds of people
  const coming = movements.peekWhere("ahead", userId).filter((one) => !isBooked(backend, one));
  return coming.reduce((sum, { amount }) => sum - amount, balance);
}

/** The balances of thousands, by their ids, as they were before this request. */
export function balancesOf(backend: Backend, userIds: readonly number[]): ReadonlyMap<number, number> {
  const { movements } = backend.world.coins;
  const balances = movements.sums("amount", "userId", userIds);
  for (const [id, coming] of movements.sums("amount", "ahead", userIds))
    if (coming !== 0) balances.set(id, balanceOf(backend, id));
  return balances;
}

/** Has somebody's phones reload their balance. */
export function pushBalance({ world, im }: Backend, userId: number): void {
  const name = world.account.accounts.peek(userId)?.hxUname;
  if (name) im.pushChats(name, { changed: name });
}

export function moveCoins(
  backend: Backend,
  userId: number,
  amount: number,
  cause: Cause,
  of?: number,
  at = backend.clock.now(),
  helps?: number,
): void {
  // What is spent now was booked, even if the clock is set back later.
  const { movements } = backend.world.coins;
  if (amount < 0) for (const one of movements.where("ahead", userId)) if (isBooked(backend, one)) delete one.ahead;
  const id = backend.nextId();
  const isAhead = at > backend.clock.now();
  movements.set(id, { id, userId, amount, cause, of, at, ahead: isAhead ? userId : undefined, helps });
  if (!isAhead) pushBalance(backend, userId);
}

/** Takes 岚豆 from the caller's balance, or refuses if there are too few. */
export function spend(backend: Backend, { account }: Caller, amount: number, cause: Cause, of?: number): void {
  if (amount > balanceOf(backend, account.id)) refuse("岚豆余额不足", TOO_LITTLE_MONEY);
  moveCoins(backend, account.id, -amount, cause, of);
}
