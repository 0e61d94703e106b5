/*
 * Joins the rename page to the controller that holds its text.
 */
import { binding } from "@/core/layer";
import { ResumeRenameController } from "./resume_rename_controller";
import { ResumeRenameView } from "./resume_rename_view";

export const ResumeReanemBinding = binding(ResumeRenameView, ResumeRenameController);
