import type { RouteTable } from "@/core/navigator";
import type { Page } from "./pages";

/** The company's people. */
export interface TeamPages
  extends Record<
    | "/job_management/me/company_manage"
    | "/job_management/me/manage/statistic/this_year"
    | "/job_management/me/manage/statistic/no_logic"
    | "/job_management/me/company_manage/colleague"
    | "/job_management/me/company_manage/colleague/checkInvite"
    | "/job_management/me/company_manage/colleague/approve"
    | "/job_management/me/company_manage/transfer_admin"
    | "/job_management/me/post_correlation",
    Page
  > {
  "/job_management/me/company_manage/do_transfer_admin": Page<{ userId: number }>;
}

export const teamPages = {
  "/job_management/me/company_manage": () =>
    import("@/pages/job_management/team/manage/company_recruit_manage_binding").then(
      (m) => m.CompanyRecruitManageBinding,
    ),
  "/job_management/me/manage/statistic/this_year": () =>
    import("@/pages/job_management/team/census/census_bindings").then((m) => m.CompanyStatisticJoinBinding),
  "/job_management/me/manage/statistic/no_logic": () =>
    import("@/pages/job_management/team/census/census_bindings").then((m) => m.CompanyStatisticNoLoginBinding),
  "/job_management/me/company_manage/colleague": () =>
    import("@/pages/job_management/team/colleagues/company_colleague_manage_binding").then(
      (m) => m.CompanyColleagueManageBinding,
    ),
  "/job_management/me/company_manage/colleague/checkInvite": () =>
    import("@/pages/job_management/team/invite/company_colleague_invite_binding").then(
      (m) => m.CompanyColleagueInviteBinding,
    ),
  "/job_management/me/company_manage/colleague/approve": () =>
    import("@/pages/job_management/team/approve/approve_colleague_binding").then(
      (m) => m.CompanyApproveColleagueBinding,
    ),
  "/job_management/me/company_manage/transfer_admin": () =>
    import("@/pages/job_management/team/transfer/transfer_admin_binding").then((m) => m.TransferAdminBinding),
  "/job_management/me/company_manage/do_transfer_admin": () =>
    import("@/pages/job_management/team/transfer/do_transfer_admin_binding").then((m) => m.DoTransferAdminBinding),
  "/job_management/me/post_correlation": () =>
    import("@/pages/job_management/team/posts/post_correlation_binding").then((m) => m.PostCorrelationBinding),
} satisfies RouteTable<TeamPages>;
