/*
 * Ties the company search page to the logic that finds and shields.
 */
import { binding } from "@/core/layer";
import { AddShieldCompanyLogic } from "./add_shield_company_logic";
import { AddShieldCompanyPage } from "./add_shield_company_view";

export const AddShieldCompanyBinding = binding(AddShieldCompanyPage, AddShieldCompanyLogic);
