import type { RouteTable } from "@/core/navigator";
import type { JMCompanySeniorModel } from "@/model/company_profile_model";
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
  "/job_management/editCompanyDetailPage": () =>
    import("@/pages/job_management/company/overview/jm_edit_company_detail_binding").then(
      (m) => m.JMEditCompanyDetailBinding,
    ),
  "/job_management/editCompanyLogoPage": () =>
    import("@/pages/job_management/company/change/company_change_bindings").then((m) => m.JMEditCompanyLogoBinding),
  "/job_management/editCompanyScalePage": () =>
    import("@/pages/job_management/company/editors/company_editor_bindings").then((m) => m.CompanyCodeBinding),
  "/job_management/editCompanyWorkTimePage": () =>
    import("@/pages/job_management/company/editors/company_editor_bindings").then(
      (m) => m.JMEditCompanyWorkTimeBinding,
    ),
  "/job_management/editCompanyWelfarePage": () =>
    import("@/pages/job_management/company/editors/company_editor_bindings").then((m) => m.JMEditCompanyWelfareBinding),
  "/job_management/editCompanyIndustryPage": () =>
    import("@/pages/job_management/company/change/company_change_bindings").then((m) => m.CompanyDeclarationBinding),
  "/job_management/editCompanyShortNamePage": () =>
    import("@/pages/job_management/company/change/company_change_bindings").then((m) => m.CompanyDeclarationBinding),
  "/job_management/editCompanyFinancingPage": () =>
    import("@/pages/job_management/company/editors/company_editor_bindings").then((m) => m.CompanyCodeBinding),
  "/job_management/editCompanyIntroPage": () =>
    import("@/pages/job_management/company/editors/company_editor_bindings").then((m) => m.JMEditCompanyIntroBinding),
  "/job_management/editCompanyPicPage": () =>
    import("@/pages/job_management/company/album/album_bindings").then((m) => m.JMEditCompanyPicBinding),
  "/job_management/editCompanyVideoListPage": () =>
    import("@/pages/job_management/company/album/album_bindings").then((m) => m.JMEditCompanyVideoListBinding),
  "/job_management/editCompanySeniorListPage": () =>
    import("@/pages/job_management/company/seniors/senior_bindings").then((m) => m.JMEditCompanySeniorListBinding),
  "/job_management/editCompanySeniorPage": () =>
    import("@/pages/job_management/company/seniors/senior_bindings").then((m) => m.JMEditCompanySeniorBinding),
} satisfies RouteTable<CompanyPages>;
