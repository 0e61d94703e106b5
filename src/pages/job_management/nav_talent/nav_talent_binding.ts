/*
 * Pairs the talents page with the logic that drives it.
 */
import { binding } from "@/core/layer";
import { NavTalentLogic } from "./nav_talent_logic";
import { NavTalentPage } from "./nav_talent_view";

export const NavTalentBinding = binding(NavTalentPage, NavTalentLogic);
