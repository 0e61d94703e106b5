import type { Backend } from "../kit.ts";
import type { Owner } from "./owners.ts";

/** All cards and refreshes go to another owner. */
export function takeAlong({ world }: Backend, from: Owner, to: Owner): void {
  for (const table of [world.props.bundles, world.props.uses])
    for (const one of table.where("owner", from)) one.owner = to;
}
