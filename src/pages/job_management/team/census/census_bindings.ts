/*
 * Ties each of the two statistics pages, newly joined and long absent colleagues, to the logic
 * that loads its list.
 */
import { binding } from "@/core/layer";
import { CompanyStatisticJoinLogic, CompanyStatisticNoLoginLogic } from "./census_logic";
import { CompanyStatisticJoinPage, CompanyStatisticNoLoginPage } from "./census_view";

export const CompanyStatisticJoinBinding = binding(CompanyStatisticJoinPage, CompanyStatisticJoinLogic);
export const CompanyStatisticNoLoginBinding = binding(CompanyStatisticNoLoginPage, CompanyStatisticNoLoginLogic);
