/*
 * Ties the page for inviting colleagues to the logic that belongs to it.
 */
import { binding } from "@/core/layer";
import { CompanyColleagueInviteLogic } from "./company_colleague_invite_logic";
import { CompanyColleagueInvitePage } from "./company_colleague_invite_view";

export const CompanyColleagueInviteBinding = binding(CompanyColleagueInvitePage, CompanyColleagueInviteLogic);
