/*
 * Ties the exposure effect page to the logic whose state it shows.
 */
import { binding } from "@/core/layer";
import { PropExposureDetailsLogic } from "./prop_exposure_details_logic";
import { PropExposureDetailsPage } from "./prop_exposure_details_view";

export const PropExposureDetailsBinding = binding(PropExposureDetailsPage, PropExposureDetailsLogic);
