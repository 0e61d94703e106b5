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
import { seedStatistics } from "./statistics/sample.ts";
import { statisticTables } from "./statistics/world.ts";
import { storageTables } from "./storage/routes.ts";
import type { Store } from "./store/store.ts";
import { seedSupport } from "./support/sample.ts";
import { supportTables } from "./support/world.ts";
import { seedTeam, teamTables } from "./team/world.ts";

/** What the back end knows, each area its own tables. */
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
  /** What was answered to requests that may be sent again, by their keys. */
  answers: store.table<Answer>("answers", ["accountId", "at"]),
  /** "lastId", the newest that was given out, and "ahead", by how much the desk has moved the clock on. */
  facts: store.table<number>("facts"),
});

export type World = ReturnType<typeof openWorld>;

/** The sample people, their companies and what they own; each area builds on those above it. */
export function seedWorld(world: World, now: number): void {
  for (const seed of [seedMarket, seedTeam, seedSupport, seedStatistics]) seed(world, now);
}
