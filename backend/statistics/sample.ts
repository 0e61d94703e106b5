import { DAY } from "../clock.ts";
import type { World } from "../world.ts";

/** One of the first company's recruiters has stayed away for a month. */
export function seedStatistics({ account, market }: World, now: number): void {
  const first = market.companies.look()[0]!.id;
  const away = account.accounts.where("recruiter.corporationId", String(first))[1]!;
  away.lastSeen = now - 32 * DAY;
}
