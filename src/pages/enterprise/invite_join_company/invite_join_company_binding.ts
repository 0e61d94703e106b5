/*
 * Ties the page of a colleague's invitation to the logic behind it.
 */
import { binding } from "@/core/layer";
import { InviteJoinCompanyLogic } from "./invite_join_company_logic";
import { InviteJoinCompanyPage } from "./invite_join_company_view";

export const InviteJoinCompanyBinding = binding(InviteJoinCompanyPage, InviteJoinCompanyLogic);
