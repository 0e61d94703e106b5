import { TOO_LITTLE_MONEY } from "../../src/common/pay_type.ts";
import { type Backend, type Caller, refuse } from "../kit.ts";
import type { Cause, Movement } from "./world.ts";

/** Whether it counts by now. */
export const hasCome = ({ clock }: Pick<Backend, "clock">, { at, isAhead }: Readonly<Movement>): boolean =>
  !isAhead || at <= clock.now();

/** What has moved in or out of somebody's purse so far, to be read only. */
export const movementsOf = (backend: Backend, userId: number): Readonly<Movement>[] =>
  backend.world.coins.movements.peekWhere("userId", userId).filter((one) => hasCome(backend, one));

export const balanceOf = (backend: Backend, userId: number): number =>
  movementsOf(backend, userId).reduce((sum, { amount }) => sum + amount, 0);

/** Phones that show what somebody owns look at it again. */
export function tellOwner({ world, im }: Backend, userId: number): void {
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
): void {
  // What is spent now has come, wherever the clock is set later.
  const { movements } = backend.world.coins;
  if (amount < 0)
    for (const one of movementsOf(backend, userId)) if (one.isAhead) delete movements.get(one.id)!.isAhead;
  const id = backend.nextId();
  const isAhead = at > backend.clock.now() || undefined;
  movements.set(id, { id, userId, amount, cause, of, at, isAhead });
  if (!isAhead) tellOwner(backend, userId);
}

/** Nobody spends what isn't there. */
export function spend(backend: Backend, { account }: Caller, amount: number, cause: Cause, of?: number): void {
  if (amount > balanceOf(backend, account.id)) refuse("岚豆余额不足", TOO_LITTLE_MONEY);
  moveCoins(backend, account.id, -amount, cause, of);
}
