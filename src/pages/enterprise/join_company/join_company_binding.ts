/*
 * Ties the page for joining a company to its logic.
 */
import { binding } from "@/core/layer";
import { JoinCompanyLogic } from "./join_company_logic";
import { JoinCompanyPage } from "./join_company_view";

export const JoinCompanyBinding = binding(JoinCompanyPage, JoinCompanyLogic);
