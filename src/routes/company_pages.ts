import type { RouteTable } from "@/core/navigator";
import type { JMCompanySeniorModel } from "@/model/company_profile_model";
import { notYet } from "./not_yet";
import type { JMEditCompanyPicPageType } from "./page_modes";
import type { Page } from "./pages";

/** Founding or joining a company, its page, its team and its figures. */
export interface CompanyPages
  extends Record<
    | "/job_management/me/statistic"
    | "/job_management/me/statistic_weekly"
    | "/job_management/me/company_manage"
    | "/job_management/me/company_manage/statistic"
    | "/job_management/me/manage/statistic/this_year"
    | "/job_management/me/manage/statistic/no_logic"
    | "/job_management/me/company_manage/colleague"
    | "/job_management/me/company_manage/colleague/checkInvite"
    | "/job_management/me/company_manage/colleague/approve"
    | "/job_management/me/company_manage/transfer_admin"
    | "/enterprise/certification"
    | "/enterprise/building_company"
    | "/enterprise/join_company"
    | "/enterprise/invite_join_company"
    | "/enterprise/industry_list"
    | "/job_management/companyDetailPage"
    | "/job_management/editCompanyDetailPage"
    | "/job_management/editCompanyVideoListPage"
    | "/job_management/editCompanySeniorListPage"
    | "/job_management/me/post_correlation",
    Page
  > {
  "/job_management/me/company_manage/do_transfer_admin": Page<{ userId: number }>;
  "/enterprise/real_name": Page<{ model: number } | undefined>;
  "/enterprise/enterprises_pay": Page<{ type: number }>;
  "/enterprise/upload_license": Page<{ type: number }>;
  "/enterprise/enterprise_audit": Page<{ type: number; state: number }>;
  "/enterprise/enterprise_audit_success": Page<{ type: number; state: number }>;
  "/enterprise/enterprise_audit_fail": Page<{ type: number; state: number }>;
  "/job_management/editCompanyLogoPage": Page<{ logo: string }>;
  "/job_management/editCompanyScalePage": Page<{ scale: number }>;
  "/job_management/editCompanyWorkTimePage": Page<{
    restCode: number;
    overTimeCode: number;
    start: string;
    end: string;
  }>;
  "/job_management/editCompanyWelfarePage": Page<{ otherWelfare: string }>;
  "/job_management/editCompanyIndustryPage": Page<{ industry: string; industryName: string }>;
  "/job_management/editCompanyShortNamePage": Page<{ shortName: string }>;
  "/job_management/editCompanyFinancingPage": Page<{ finance: number }>;
  "/job_management/editCompanyIntroPage": Page<{ introduction: string }>;
  "/job_management/editCompanyPicPage": Page<{ pageType: JMEditCompanyPicPageType }>;
  "/job_management/editCompanySeniorPage": Page<{ senior: JMCompanySeniorModel } | undefined>;
}

export const companyPages = {
  "/job_management/me/statistic": notYet,
  "/job_management/me/statistic_weekly": notYet,
  "/job_management/me/company_manage": notYet,
  "/job_management/me/company_manage/statistic": notYet,
  "/job_management/me/manage/statistic/this_year": notYet,
  "/job_management/me/manage/statistic/no_logic": notYet,
  "/job_management/me/company_manage/colleague": notYet,
  "/job_management/me/company_manage/colleague/checkInvite": notYet,
  "/job_management/me/company_manage/colleague/approve": notYet,
  "/job_management/me/company_manage/transfer_admin": notYet,
  "/job_management/me/company_manage/do_transfer_admin": notYet,
  "/enterprise/certification": notYet,
  "/enterprise/real_name": notYet,
  "/enterprise/building_company": notYet,
  "/enterprise/enterprises_pay": notYet,
  "/enterprise/upload_license": notYet,
  "/enterprise/enterprise_audit": notYet,
  "/enterprise/enterprise_audit_success": notYet,
  "/enterprise/enterprise_audit_fail": notYet,
  "/enterprise/join_company": notYet,
  "/enterprise/invite_join_company": notYet,
  "/enterprise/industry_list": notYet,
  "/job_management/companyDetailPage": notYet,
  "/job_management/editCompanyDetailPage": notYet,
  "/job_management/editCompanyLogoPage": notYet,
  "/job_management/editCompanyScalePage": notYet,
  "/job_management/editCompanyWorkTimePage": notYet,
  "/job_management/editCompanyWelfarePage": notYet,
  "/job_management/editCompanyIndustryPage": notYet,
  "/job_management/editCompanyShortNamePage": notYet,
  "/job_management/editCompanyFinancingPage": notYet,
  "/job_management/editCompanyIntroPage": notYet,
  "/job_management/editCompanyPicPage": notYet,
  "/job_management/editCompanyVideoListPage": notYet,
  "/job_management/editCompanySeniorListPage": notYet,
  "/job_management/editCompanySeniorPage": notYet,
  "/job_management/me/post_correlation": notYet,
} satisfies RouteTable<CompanyPages>;
