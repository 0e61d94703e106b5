/*
 * Makes the binding from the page alone, as it has no logic.
 */
import { binding } from "@/core/layer";
import { NavMeSettingPage } from "./nav_me_setting_view";

export const NavMeSettingBinding = binding(NavMeSettingPage);
