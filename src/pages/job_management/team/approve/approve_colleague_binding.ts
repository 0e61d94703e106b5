/*
 * Ties the approval page to the logic that its useLogic call asks for.
 */
import { binding } from "@/core/layer";
import { CompanyApproveColleagueLogic } from "./approve_colleague_logic";
import { CompanyApproveColleaguePage } from "./approve_colleague_view";

export const CompanyApproveColleagueBinding = binding(CompanyApproveColleaguePage, CompanyApproveColleagueLogic);
