/*
 * Pairs the company page with its logic in one exported binding.
 */
import { binding } from "@/core/layer";
import { BuildingCompanyLogic } from "./building_company_logic";
import { BuildingCompanyPage } from "./building_company_view";

export const BuildingCompanyBinding = binding(BuildingCompanyPage, BuildingCompanyLogic);
