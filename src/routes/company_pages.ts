import type { RouteTable } from "@/core/navigator";
import type { JMCompanySeniorModel } from "@/model/company_profile_model";
import { notYet } from "./not_yet";
import type { JMEditCompanyPicPageType } from "./page_modes";
import type { Page } from "./pages";

/** The page of the recruiter's own company, and what edits it. */
export interface CompanyPages
  extends Record<
    | "/job_management/companyDetailPage"
    | "/job_management/editCompanyDetailPage"
    | "/job_management/editCompanyVideoListPage"
    | "/job_management/editCompanySeniorListPage",
    Page
  > {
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
  "/job_management/companyDetailPage": () =>
    import("@/pages/job_management/company/home/jm_company_detail_binding").then((m) => m.JMCompanyDetailBinding),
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
} satisfies RouteTable<CompanyPages>;
