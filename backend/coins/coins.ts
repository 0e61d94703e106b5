import type { Backend } from "../kit.ts";
import type { Movement, Purse } from "./world.ts";

/** What has moved in or out of a purse makes its balance. */
export const balanceOf = ({ world }: Backend, purse: Purse): number =>
  world.coins.movements.where("purse", purse).reduce((sum, { amount }) => sum + amount, 0);

export function moveCoins(backend: Backend, purse: Purse, amount: number, cause: Movement["cause"]): void {
  const id = backend.nextId();
  backend.world.coins.movements.set(id, { id, purse, amount, cause, at: backend.clock.now() });
}
