/*
 * Pairs the industry list page with the logic that closes it.
 */
import { binding } from "@/core/layer";
import { BusinessListLogic } from "./business_list_logic";
import { BusinessListPage } from "./business_list_view";

export const BusinessListBinding = binding(BusinessListPage, BusinessListLogic);
