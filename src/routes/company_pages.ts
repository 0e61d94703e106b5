/*
 * Ties the company routes to lazily imported bindings; `laterPages` spreads an instance of it, so
 * each entry must remain a field. Most editors take the current value as their argument and
 * declare no result, so an opener gets no typed new value back from them. The scale and financing
 * routes share `CompanyCodeBinding` and differ in route name and argument key, `scale` against
 * `finance`, so renaming either key affects a page that serves both. The senior page also accepts
 * undefined, which is what the navigator sends when it has no senior to edit.
 */
import type { Page } from "@/core/layer";
import type { JMCompanySeniorModel } from "@/model/company_profile_model";
import type { JMEditCompanyPicPageType } from "./page_modes";

/** The page of the recruiter's own company, and what edits it. */
export class CompanyPages {
  "/job_management/companyDetailPage": Page = () =>
    import("@/pages/job_management/company/home/jm_company_detail_view").then((m) => m.JMCompanyDetailBinding);
  "/job_management/editCompanyDetailPage": Page = () =>
    import("@/pages/job_management/company/overview/jm_edit_company_detail_view").then(
      (m) => m.JMEditCompanyDetailBinding,
    );
  "/job_management/editCompanyLogoPage": Page<{ logo: string }> = () =>
    import("@/pages/job_management/company/change/edit_company_logo_view").then((m) => m.JMEditCompanyLogoBinding);
  "/job_management/editCompanyScalePage": Page<{ scale: number }> = () =>
    import("@/pages/job_management/company/editors/company_code_view").then((m) => m.CompanyCodeBinding);
  "/job_management/editCompanyWorkTimePage": Page<{
    /**
     * This and `overTimeCode` are both plain numbers, so the compiler can't notice if their values
     * are exchanged; only the key names keep them apart.
     */
    restCode: number;
    /**
     * Required together with the other three: the page edits them as one set and is never opened
     * with part of it.
     */
    overTimeCode: number;
    /**
     * Plain text, so the type fixes neither a format nor that it comes before `end`.
     */
    start: string;
    /**
     * Must be written the same way as `start`, since one page receives both.
     */
    end: string;
  }> = () =>
    import("@/pages/job_management/company/editors/company_work_time_view").then((m) => m.JMEditCompanyWorkTimeBinding);
  "/job_management/editCompanyWelfarePage": Page<{ otherWelfare: string }> = () =>
    import("@/pages/job_management/company/editors/company_welfare_view").then((m) => m.JMEditCompanyWelfareBinding);
  "/job_management/editCompanyIndustryPage": Page<{ industry: string; industryName: string }> = () =>
    import("@/pages/job_management/company/change/edit_company_industry_view").then(
      (m) => m.JMEditCompanyIndustryBinding,
    );
  "/job_management/editCompanyShortNamePage": Page<{ shortName: string }> = () =>
    import("@/pages/job_management/company/change/edit_company_short_name_view").then(
      (m) => m.JMEditCompanyShortNameBinding,
    );
  "/job_management/editCompanyFinancingPage": Page<{ finance: number }> = () =>
    import("@/pages/job_management/company/editors/company_code_view").then((m) => m.CompanyCodeBinding);
  "/job_management/editCompanyIntroPage": Page<{ introduction: string }> = () =>
    import("@/pages/job_management/company/editors/company_intro_view").then((m) => m.JMEditCompanyIntroBinding);
  "/job_management/editCompanyPicPage": Page<{ pageType: JMEditCompanyPicPageType }> = () =>
    import("@/pages/job_management/company/album/album_view").then((m) => m.JMEditCompanyPicBinding);
  "/job_management/editCompanyVideoListPage": Page = () =>
    import("@/pages/job_management/company/album/video_list_view").then((m) => m.JMEditCompanyVideoListBinding);
  "/job_management/editCompanySeniorListPage": Page = () =>
    import("@/pages/job_management/company/seniors/senior_list_view").then((m) => m.JMEditCompanySeniorListBinding);
  "/job_management/editCompanySeniorPage": Page<{ senior: JMCompanySeniorModel } | undefined> = () =>
    import("@/pages/job_management/company/seniors/senior_view").then((m) => m.JMEditCompanySeniorBinding);
}
