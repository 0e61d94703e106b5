/*
 * Pairs the home page of the help centre with its logic.
 */
import { binding } from "@/core/layer";
import { HelpCenterHomeLogic } from "./help_center_home_logic";
import { HelpCenterHomePage } from "./help_center_home_view";

export const HelpCenterHomeBinding = binding(HelpCenterHomePage, HelpCenterHomeLogic);
