import type { Page } from "@/core/layer";

/** The company's people. */
export class TeamPages {
  "/job_management/me/company_manage": Page = () =>
    import("@/pages/job_management/team/manage/company_recruit_manage_view").then((m) => m.CompanyRecruitManageBinding);
  "/job_management/me/manage/statistic/this_year": Page = () =>
    import("@/pages/job_management/team/census/census_view").then((m) => m.CompanyStatisticJoinBinding);
  "/job_management/me/manage/statistic/no_logic": Page = () =>
    import("@/pages/job_management/team/census/census_view").then((m) => m.CompanyStatisticNoLoginBinding);
  "/job_management/me/company_manage/colleague": Page = () =>
    import("@/pages/job_management/team/colleagues/company_colleague_manage_view").then(
      (m) => m.CompanyColleagueManageBinding,
    );
  "/job_management/me/company_manage/colleague/checkInvite": Page = () =>
    import("@/pages/job_management/team/invite/company_colleague_invite_view").then(
      (m) => m.CompanyColleagueInviteBinding,
    );
  "/job_management/me/company_manage/colleague/approve": Page = () =>
    import("@/pages/job_management/team/approve/approve_colleague_view").then((m) => m.CompanyApproveColleagueBinding);
  "/job_management/me/company_manage/transfer_admin": Page = () =>
    import("@/pages/job_management/team/transfer/transfer_admin_view").then((m) => m.TransferAdminBinding);
  "/job_management/me/company_manage/do_transfer_admin": Page<{ userId: number }> = () =>
    import("@/pages/job_management/team/transfer/do_transfer_admin_view").then((m) => m.DoTransferAdminBinding);
  "/job_management/me/post_correlation": Page = () =>
    import("@/pages/job_management/team/posts/post_correlation_view").then((m) => m.PostCorrelationBinding);
}
