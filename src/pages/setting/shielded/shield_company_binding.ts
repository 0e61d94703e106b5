/*
 * Joins the page of shielded companies with the logic behind it.
 */
import { binding } from "@/core/layer";
import { ShieldCompanyLogic } from "./shield_company_logic";
import { ShieldCompanyPage } from "./shield_company_view";

export const ShieldCompanyBinding = binding(ShieldCompanyPage, ShieldCompanyLogic);
