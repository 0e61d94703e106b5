import type { RouteTable } from "@/core/navigator";
import type { TreeEntry } from "@/model/fields";
import type { Page } from "./pages";

/** A recruiter's road into a company: found, joined or invited into. */
export interface OnboardingPages
  extends Record<
    | "/enterprise/certification"
    | "/enterprise/building_company"
    | "/enterprise/join_company"
    | "/enterprise/invite_join_company",
    Page
  > {
  "/enterprise/real_name": Page<{ model: number } | undefined>;
  /** The code of the industry chosen so far. */
  "/enterprise/industry_list": Page<{ trade: number | null }, TreeEntry>;
  "/enterprise/enterprises_pay": Page<{ type: number }>;
  "/enterprise/upload_license": Page<{ type: number }>;
  "/enterprise/enterprise_audit": Page<{ type: number; state: number }>;
  "/enterprise/enterprise_audit_success": Page<{ type: number; state: number }>;
  "/enterprise/enterprise_audit_fail": Page<{ type: number; state: number }>;
}

const audit = () =>
  import("@/pages/enterprise/enterprise_audit/enterprise_audit_binding").then((m) => m.EnterpriseAuditBinding);

export const onboardingPages = {
  "/enterprise/certification": () =>
    import("@/pages/enterprise/enterprise_certification/enterprise_certification_binding").then(
      (m) => m.EnterpriseCertificationBinding,
    ),
  "/enterprise/real_name": () =>
    import("@/pages/enterprise/real_name/real_name_binding").then((m) => m.RealNameBinding),
  "/enterprise/building_company": () =>
    import("@/pages/enterprise/building_company/building_company_binding").then((m) => m.BuildingCompanyBinding),
  "/enterprise/enterprises_pay": () =>
    import("@/pages/enterprise/enterprises_pay/enterprises_pay_binding").then((m) => m.EnterprisesPayBinding),
  "/enterprise/upload_license": () =>
    import("@/pages/enterprise/upload_license/upload_license_binding").then((m) => m.UploadLicenseBinding),
  "/enterprise/enterprise_audit": audit,
  "/enterprise/enterprise_audit_success": audit,
  "/enterprise/enterprise_audit_fail": audit,
  "/enterprise/join_company": () =>
    import("@/pages/enterprise/join_company/join_company_binding").then((m) => m.JoinCompanyBinding),
  "/enterprise/invite_join_company": () =>
    import("@/pages/enterprise/invite_join_company/invite_join_company_binding").then(
      (m) => m.InviteJoinCompanyBinding,
    ),
  "/enterprise/industry_list": () =>
    import("@/pages/enterprise/industry_list/industry_list_binding").then((m) => m.IndustryListBinding),
} satisfies RouteTable<OnboardingPages>;
