/*
 * Joins the page of resume files to the controller that runs it.
 */
import { binding } from "@/core/layer";
import { ResumeManageController } from "./resume_manage_controller";
import { ResumeManageView } from "./resume_manage_view";

export const ResumeManageBinding = binding(ResumeManageView, ResumeManageController);
