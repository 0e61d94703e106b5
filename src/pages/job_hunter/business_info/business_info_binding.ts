/*
 * Pairs the business info page with the logic its sections read.
 */
import { binding } from "@/core/layer";
import { BusinessInfoLogic } from "./business_info_logic";
import { BusinessInfoPage } from "./business_info_view";

export const BusinessInfoBinding = binding(BusinessInfoPage, BusinessInfoLogic);
