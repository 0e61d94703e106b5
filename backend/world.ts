import { type AccountSlice, seedAccount } from "./account/world.ts";

/** Everything the back end knows, as plain JSON: one slice per area, declared in the area's own folder. */
export interface World {
  version: number;
  clock: { ahead: number };
  lastId: number;
  account: AccountSlice;
  // market: MarketSlice;
}

export const WORLD_VERSION = 1;

export function seedWorld(_now: number): World {
  return {
    version: WORLD_VERSION,
    clock: { ahead: 0 },
    lastId: 100000,
    account: seedAccount(),
    // market: seedMarket(new Random(), now),
  };
}
