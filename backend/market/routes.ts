/*
 * Puts the six groups of market routes under one Api and hooks the market into the rest of the
 * backend: it forgets deleted accounts and adds its numbers to the counters. The groups are given
 * nothing but `backend`, so whatever they share has to go through it.
 */
import { Dignity } from "../../src/shared/codes.ts";
import { Api } from "../contract.ts";
import type { Backend } from "../kit.ts";
import { companyRoutes } from "./companies.ts";
import { addMarketDesk } from "./desk.ts";
import { industryMapRoutes } from "./industry_map.ts";
import { Market } from "./market.ts";
import { collectedTalents, markRoutes } from "./marks.ts";
import { postRoutes } from "./posts.ts";
import { resumeRoutes } from "./resumes.ts";
import { resumeScore } from "./score.ts";
import { talentRoutes } from "./talents.ts";

/** Posts, companies, resumes and talents: one market that job seekers and recruiters both see and change. */
export function marketRoutes(backend: Backend): Api {
  const market = new Market(backend);
  addMarketDesk(backend);
  backend.onAccountDeleted.push(({ id }) => market.forget(id));
  backend.counters.push((me) => {
    const { account, dignity } = me;
    // Recruiters get the length of the list `collectedTalents` makes; job seekers get their marks
    // counted directly, 3 posts and 2 companies as 5.
    if (dignity === Dignity.recruiter) return { collectionCount: collectedTalents(market, me).length };
    const { collected } = market.marks(account.id);
    const count = (marks: object) => Object.keys(marks).length;
    return {
      collectionCount: count(collected.posts) + count(collected.companies),
      score: resumeScore(market.backend.world, account),
    };
  });

  const api = new Api();
  const areas = [postRoutes, companyRoutes, resumeRoutes, talentRoutes, markRoutes, industryMapRoutes];
  for (const routes of areas) api.route("/", routes(backend));
  return api;
}
