/*
 * Joins the recruiter's "me" tab to its logic in one binding.
 */
import { binding } from "@/core/layer";
import { NavMeLogic } from "./nav_me_logic";
import { NavMePage } from "./nav_me_view";

export const NavMeBinding = binding(NavMePage, NavMeLogic);
