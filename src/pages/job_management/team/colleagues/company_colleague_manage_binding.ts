/*
 * Ties the page for managing colleagues to the logic behind its three lists.
 */
import { binding } from "@/core/layer";
import { CompanyColleagueManageLogic } from "./company_colleague_manage_logic";
import { CompanyColleagueManagePage } from "./company_colleague_manage_view";

export const CompanyColleagueManageBinding = binding(CompanyColleagueManagePage, CompanyColleagueManageLogic);
