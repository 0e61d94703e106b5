/*
 * Joins the page for using an exposure card to its logic.
 */
import { binding } from "@/core/layer";
import { ExposureCardUseLogic } from "./exposure_card_use_logic";
import { ExposureCardUsePage } from "./exposure_card_use_view";

export const PropExposureUseBinding = binding(ExposureCardUsePage, ExposureCardUseLogic);
