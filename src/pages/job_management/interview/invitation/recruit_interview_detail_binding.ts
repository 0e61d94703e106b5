/*
 * Joins the invitation form's view with the controller that holds its state, as one binding.
 */
import { binding } from "@/core/layer";
import { RecruitInterviewDetailController } from "./recruit_interview_detail_controller";
import { RecruitInterviewDetailView } from "./recruit_interview_detail_view";

export const RecruitInterviewDetailBinding = binding(RecruitInterviewDetailView, RecruitInterviewDetailController);
