import type { RouteTable } from "@/core/navigator";
import { notYet } from "./not_yet";
import type { Page } from "./pages";

/** A recruiter's road into a company: found, joined or invited into. */
export interface OnboardingPages
  extends Record<
    | "/enterprise/certification"
    | "/enterprise/building_company"
    | "/enterprise/join_company"
    | "/enterprise/invite_join_company"
    | "/enterprise/industry_list",
    Page
  > {
  "/enterprise/real_name": Page<{ model: number } | undefined>;
  "/enterprise/enterprises_pay": Page<{ type: number }>;
  "/enterprise/upload_license": Page<{ type: number }>;
  "/enterprise/enterprise_audit": Page<{ type: number; state: number }>;
  "/enterprise/enterprise_audit_success": Page<{ type: number; state: number }>;
  "/enterprise/enterprise_audit_fail": Page<{ type: number; state: number }>;
}

export const onboardingPages = {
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
} satisfies RouteTable<OnboardingPages>;
