/*
 * Joins the interview management page with the logic that loads its lists and carries out its
 * actions.
 */
import { binding } from "@/core/layer";
import { NavMeInterviewManageLogic } from "./nav_me_interview_manage_logic";
import { NavMeInterviewManagePage } from "./nav_me_interview_manage_view";

export const NavMeInterviewManageBinding = binding(NavMeInterviewManagePage, NavMeInterviewManageLogic);
