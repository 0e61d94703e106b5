import { type AccountSlice, seedAccount } from "./account/world.ts";
import { type ImSlice, seedIm } from "./im/hub.ts";
import { seedMarket } from "./market/sample/world.ts";
import type { MarketSlice } from "./market/world.ts";
import { type StorageSlice, seedStorage } from "./storage/routes.ts";
import { type SupportSlice, seedSupport } from "./support/world.ts";

/** Everything the back end knows, as plain JSON: one slice per area, declared in the area's own folder. */
export interface World {
  version: number;
  clock: { ahead: number };
  lastId: number;
  account: AccountSlice;
  im: ImSlice;
  storage: StorageSlice;
  support: SupportSlice;
  market: MarketSlice;
}

/** Raised when a saved world no longer fits; the old one is then set aside and a new one begun. */
export const WORLD_VERSION = 3;

export function seedWorld(now: number): World {
  const account = seedAccount(now);
  return {
    version: WORLD_VERSION,
    clock: { ahead: 0 },
    lastId: 100000,
    account,
    im: seedIm(),
    storage: seedStorage(),
    support: seedSupport(),
    market: seedMarket(now, account),
  };
}
