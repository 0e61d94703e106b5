import { TOO_LITTLE_MONEY } from "../../src/shared/pay_type.ts";
import { type Backend, type Caller, refuse } from "../kit.ts";
import type { DeepReadonly } from "../store/table.ts";
import type { Cause, Movement } from "./world.ts";

/** Whether it counts by now. */
export const isBooked = ({ clock }: Pick<Backend, "clock">, { at, ahead }: DeepReadonly<Movement>): boolean =>
  ahead === undefined || at <= clock.now();

/** What has moved in or out of somebody's purse so far makes their balance. */
export function balanceOf(backend: Backend, userId: number): number {
  const { movements } = backend.world.coins;
  const coming = movements.peekWhere("ahead", userId).filter((one) => !isBooked(backend, one));
  return coming.reduce((sum, { amount }) => sum - amount, movements.sum("amount", "userId", userId));
}

/** Phones that show what somebody owns look at it again. */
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
  // What is spent now has come, wherever the clock is set later.
  const { movements } = backend.world.coins;
  if (amount < 0) for (const one of movements.where("ahead", userId)) if (isBooked(backend, one)) delete one.ahead;
  const id = backend.nextId();
  const isAhead = at > backend.clock.now();
  movements.set(id, { id, userId, amount, cause, of, at, ahead: isAhead ? userId : undefined, helps });
  if (!isAhead) pushBalance(backend, userId);
}

/** Nobody spends what isn't there. */
export function spend(backend: Backend, { account }: Caller, amount: number, cause: Cause, of?: number): void {
  if (amount > balanceOf(backend, account.id)) refuse("岚豆余额不足", TOO_LITTLE_MONEY);
  moveCoins(backend, account.id, -amount, cause, of);
}
