/*
 * Pairs the review page with its logic in one exported binding.
 */
import { binding } from "@/core/layer";
import { EnterpriseAuditLogic } from "./enterprise_audit_logic";
import { EnterpriseAuditPage } from "./enterprise_audit_view";

export const EnterpriseAuditBinding = binding(EnterpriseAuditPage, EnterpriseAuditLogic);
