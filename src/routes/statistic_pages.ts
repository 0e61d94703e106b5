import type { Page } from "@/core/layer";

/** How recruiting goes. */
export class StatisticPages {
  "/job_management/me/statistic": Page = () =>
    import("@/pages/job_management/statistics/recruiter_statistic_view").then((m) => m.RecruiterStatisticBinding);
  "/job_management/me/statistic_weekly": Page = () =>
    import("@/pages/job_management/statistics/recruiter_statistic_weekly_view").then(
      (m) => m.RecruiterStatisticWeeklyBinding,
    );
  "/job_management/me/company_manage/statistic": Page = () =>
    import("@/pages/job_management/statistics/company_recruit_statistic_view").then(
      (m) => m.CompanyRecruitStatisticBinding,
    );
}
