import { Api } from "../contract.ts";
import type { Backend } from "../kit.ts";
import { addCompanyDesk } from "./desk.ts";
import { companyProfileRoutes } from "./profile.ts";
import { companySharedRoutes } from "./shared.ts";

/** A company as its own recruiters see and keep it; the market shows it to job seekers. */
export function ownCompanyRoutes(backend: Backend): Api {
  addCompanyDesk(backend);
  const api = new Api();
  for (const routes of [companyProfileRoutes, companySharedRoutes]) api.route("/", routes(backend));
  return api;
}
