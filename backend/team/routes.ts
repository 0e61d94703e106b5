import { Api } from "../contract.ts";
import type { Backend } from "../kit.ts";
import { GONE } from "../market/membership.ts";
import { colleagueRoutes } from "./colleagues.ts";
import { invitingRoutes } from "./inviting.ts";
import { joiningRoutes } from "./joining.ts";
import { addLeavingDesk } from "./leaving.ts";

/** Who recruits for a company, and how one comes to do so. */
export function teamRoutes(backend: Backend): Api {
  const { log } = backend.world.team;
  // The company's log goes on without the names of those who are gone.
  backend.onAccountDeleted.push(async ({ id }) => {
    for await (const [, entry] of backend.store.each(log, "userId", id)) entry.name = GONE;
    for await (const [, entry] of backend.store.each(log, "by", id)) entry.byName = GONE;
  });

  addLeavingDesk(backend);
  const api = new Api();
  for (const routes of [colleagueRoutes, invitingRoutes, joiningRoutes]) api.route("/", routes(backend));
  return api;
}
