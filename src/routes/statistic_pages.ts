import type { RouteTable } from "@/core/navigator";
import { notYet } from "./not_yet";
import type { Page } from "./pages";

/** How recruiting goes. */
export interface StatisticPages
  extends Record<
    | "/job_management/me/statistic"
    | "/job_management/me/statistic_weekly"
    | "/job_management/me/company_manage/statistic",
    Page
  > {}

export const statisticPages = {
  "/job_management/me/statistic": notYet,
  "/job_management/me/statistic_weekly": notYet,
  "/job_management/me/company_manage/statistic": notYet,
} satisfies RouteTable<StatisticPages>;
