/*
 * Ties the page of cards in stock to the logic that loads them.
 */
import { binding } from "@/core/layer";
import { CompanyStatisticPropLogic } from "./statistic_prop_logic";
import { CompanyStatisticPropPage } from "./statistic_prop_view";

export const CompanyStatisticPropBinding = binding(CompanyStatisticPropPage, CompanyStatisticPropLogic);
