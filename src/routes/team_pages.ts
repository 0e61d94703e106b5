import type { RouteTable } from "@/core/navigator";
import { notYet } from "./not_yet";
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
  "/job_management/me/company_manage": notYet,
  "/job_management/me/manage/statistic/this_year": notYet,
  "/job_management/me/manage/statistic/no_logic": notYet,
  "/job_management/me/company_manage/colleague": notYet,
  "/job_management/me/company_manage/colleague/checkInvite": notYet,
  "/job_management/me/company_manage/colleague/approve": notYet,
  "/job_management/me/company_manage/transfer_admin": notYet,
  "/job_management/me/company_manage/do_transfer_admin": notYet,
  "/job_management/me/post_correlation": notYet,
} satisfies RouteTable<TeamPages>;
