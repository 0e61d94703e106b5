import { type AccountSlice, seedAccount } from "./account/world.ts";
import { seedChat } from "./chat/world.ts";
import { seedInterviews } from "./interviews/world.ts";
import { seedMarket } from "./market/sample/world.ts";
import { seedProps } from "./props/world.ts";
import { seedStorage } from "./storage/routes.ts";
import { seedSupport } from "./support/sample.ts";

/** What each area begins with; it may build on the areas above it. */
const areas = {
  account: seedAccount,
  storage: seedStorage,
  market: (now: number, { account }: { account: AccountSlice }) => seedMarket(now, account),
  support: (now: number, { account }: { account: AccountSlice }) => seedSupport(now, account),
  chat: seedChat,
  interviews: seedInterviews,
  props: seedProps,
};

type Slices = { [Area in keyof typeof areas]: ReturnType<(typeof areas)[Area]> };

/** What the back end knows, as plain JSON. What grows with use is in ledgers instead. */
export interface World extends Slices {
  version: number;
  clock: { ahead: number };
  lastId: number;
}

/** Raised when a saved world no longer fits; the old one is then set aside and a new one begun. */
export const WORLD_VERSION = 3;

/** More ids than are given out between two saves: what was made just before a process was killed keeps its own. */
const UNSAVED_IDS = 10_000;

/** A new world, or a saved one with whatever it lacks: areas that are newer than it, and fields of an area. */
export function openWorld(now: number, saved?: World): World {
  const world = { version: WORLD_VERSION, clock: { ahead: 0 }, lastId: 100_000, ...saved } as World;
  const fresh = saved && openWorld(now);
  if (saved) world.lastId += UNSAVED_IDS;
  for (const area of Object.keys(areas) as (keyof Slices)[]) {
    const slice = world[area] ? { ...fresh?.[area], ...world[area] } : areas[area](now, world);
    Object.assign(world, { [area]: slice });
  }
  return world;
}
