/*
 * Pairs the company management page with its logic by the layer module's `binding`.
 */
import { binding } from "@/core/layer";
import { CompanyRecruitManageLogic } from "./company_recruit_manage_logic";
import { CompanyRecruitManagePage } from "./company_recruit_manage_view";

export const CompanyRecruitManageBinding = binding(CompanyRecruitManagePage, CompanyRecruitManageLogic);
