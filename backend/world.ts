import { accountTables } from "./account/world.ts";
import { chatTables } from "./chat/world.ts";
import { coinTables } from "./coins/world.ts";
import type { Answer } from "./idempotency.ts";
import { newsTable } from "./im/hub.ts";
import { interviewTables } from "./interviews/world.ts";
import { seedMarket } from "./market/sample/world.ts";
import { marketTables } from "./market/world.ts";
import { onboardingTables } from "./onboarding/world.ts";
import { propTables } from "./props/world.ts";
import { pushTables } from "./push/world.ts";
import { seedStatistics } from "./statistics/sample.ts";
import { statisticTables } from "./statistics/world.ts";
import { storageTables } from "./storage/routes.ts";
import type { Store } from "./store/store.ts";
import { seedSupport } from "./support/sample.ts";
import { supportTables } from "./support/world.ts";
import { seedTeam, teamTables } from "./team/world.ts";

/** All tables of the database (the schema), by area. */
export const openWorld = (store: Store) => ({
  account: accountTables(store),
  storage: storageTables(store),
  market: marketTables(store),
  onboarding: onboardingTables(store),
  team: teamTables(store),
  support: supportTables(store),
  chat: chatTables(store),
  interviews: interviewTables(store),
  props: propTables(store),
  coins: coinTables(store),
  statistics: statisticTables(store),
  news: newsTable(store),
  push: pushTables(store),
  /** Replies for `Idempotency-Key`s. */
  answers: store.table<Answer>("answers", ["accountId", "at"]),
  /** Two counters: "lastId", and "ahead", the milliseconds by which the desk has moved the clock. */
  facts: store.table<number>("facts"),
  /** The names of the town's streets, by their numbers. */
  streets: store.table<string>("streets"),
});

export type World = ReturnType<typeof openWorld>;

/** Seeds the sample data; each area builds on those before it. */
export function seedWorld(world: World, now: number): void {
  for (const seed of [seedMarket, seedTeam, seedSupport, seedStatistics]) seed(world, now);
}
