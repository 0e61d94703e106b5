import type { RouteTable } from "@/core/navigator";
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
  "/job_management/me/statistic": () =>
    import("@/pages/job_management/statistics/recruiter_statistic_binding").then((m) => m.RecruiterStatisticBinding),
  "/job_management/me/statistic_weekly": () =>
    import("@/pages/job_management/statistics/recruiter_statistic_weekly_binding").then(
      (m) => m.RecruiterStatisticWeeklyBinding,
    ),
  "/job_management/me/company_manage/statistic": () =>
    import("@/pages/job_management/statistics/company_recruit_statistic_binding").then(
      (m) => m.CompanyRecruitStatisticBinding,
    ),
} satisfies RouteTable<StatisticPages>;
