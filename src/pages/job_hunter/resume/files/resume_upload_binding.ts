/*
 * Joins the upload page to the controller behind its two ways.
 */
import { binding } from "@/core/layer";
import { ResumeUploadController } from "./resume_upload_controller";
import { ResumeUploadView } from "./resume_upload_view";

export const ResumeUploadBinding = binding(ResumeUploadView, ResumeUploadController);
