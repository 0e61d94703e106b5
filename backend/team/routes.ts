import { Hono } from "hono";
import type { Backend } from "../kit.ts";
import { colleagueRoutes } from "./colleagues.ts";
import { invitingRoutes } from "./inviting.ts";
import { joiningRoutes } from "./joining.ts";
import { Members } from "./members.ts";

/** Who recruits for a company, and how one comes to do so. */
export function teamRoutes(backend: Backend): Hono {
  const { invitations, log, requests } = backend.world.team;
  backend.farewells.push((account) => {
    const { id, phone, recruiter } = account;
    if (recruiter?.corporationId) new Members(backend).noteLeaving(account);
    for (const entry of log.where("userId", id)) entry.name = GONE;
    for (const entry of log.where("by", id)) entry.byName = GONE;
    requests.deleteWhere("userId", id);
    invitations.deleteWhere("phone", phone);
  });

  const api = new Hono();
  for (const routes of [colleagueRoutes, invitingRoutes, joiningRoutes]) api.route("/", routes(backend));
  return api;
}

/** The company's log goes on without the names of those who are gone. */
const GONE = "已注销用户";
