import type { Backend } from "../kit.ts";
import type { Owner } from "./owners.ts";

/** All that was paid for goes to another owner: 岚豆, cards, orders and invoices. */
export function takeAlong({ world }: Backend, from: Owner, to: Owner): void {
  const { coins, props } = world;
  for (const movement of coins.movements.where("purse", from)) movement.purse = to;
  for (const table of [coins.orders, coins.invoices, props.bundles, props.uses])
    for (const one of table.where("owner", from)) one.owner = to;
}
