/*
 * Ties the industry list page to the logic that drives it.
 */
import { binding } from "@/core/layer";
import { IndustryListLogic } from "./industry_list_logic";
import { IndustryListPage } from "./industry_list_view";

export const IndustryListBinding = binding(IndustryListPage, IndustryListLogic);
