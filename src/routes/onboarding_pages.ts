import type { Page } from "@/core/layer";
import type { TreeEntry } from "@/model/fields";
import type { AuditType, FoundingType } from "./page_modes";

/** A recruiter's road into a company: found, joined or invited into. */
export class OnboardingPages {
  "/enterprise/certification": Page = () =>
    import("@/pages/enterprise/enterprise_certification/enterprise_certification_view").then(
      (m) => m.EnterpriseCertificationBinding,
    );
  "/enterprise/real_name": Page<{ model: number } | undefined> = () =>
    import("@/pages/enterprise/real_name/real_name_view").then((m) => m.RealNameBinding);
  "/enterprise/building_company": Page = () =>
    import("@/pages/enterprise/building_company/building_company_view").then((m) => m.BuildingCompanyBinding);
  "/enterprise/enterprises_pay": Page<{ type: FoundingType }> = () =>
    import("@/pages/enterprise/enterprises_pay/enterprises_pay_view").then((m) => m.EnterprisesPayBinding);
  "/enterprise/upload_license": Page<{ type: FoundingType }> = () =>
    import("@/pages/enterprise/upload_license/upload_license_view").then((m) => m.UploadLicenseBinding);
  "/enterprise/enterprise_audit": Page<{ type: AuditType; state: number }> = () =>
    import("@/pages/enterprise/enterprise_audit/enterprise_audit_view").then((m) => m.EnterpriseAuditBinding);
  "/enterprise/enterprise_audit_success": Page<{ type: AuditType; state: number }> = () =>
    import("@/pages/enterprise/enterprise_audit/enterprise_audit_view").then((m) => m.EnterpriseAuditBinding);
  "/enterprise/enterprise_audit_fail": Page<{ type: AuditType; state: number }> = () =>
    import("@/pages/enterprise/enterprise_audit/enterprise_audit_view").then((m) => m.EnterpriseAuditBinding);
  "/enterprise/join_company": Page = () =>
    import("@/pages/enterprise/join_company/join_company_view").then((m) => m.JoinCompanyBinding);
  "/enterprise/invite_join_company": Page = () =>
    import("@/pages/enterprise/invite_join_company/invite_join_company_view").then((m) => m.InviteJoinCompanyBinding);
  /** The code of the industry chosen so far. */
  "/enterprise/industry_list": Page<{ trade: number | null }, TreeEntry> = () =>
    import("@/pages/enterprise/industry_list/industry_list_view").then((m) => m.IndustryListBinding);
}
