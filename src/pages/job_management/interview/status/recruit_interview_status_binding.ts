/*
 * Pairs the interview status page with the controller that loads and changes the interview.
 */
import { binding } from "@/core/layer";
import { RecruitInterviewStatusController } from "./recruit_interview_status_controller";
import { RecruitInterviewStatusView } from "./recruit_interview_status_view";

export const RecruitInterviewStatusBinding = binding(RecruitInterviewStatusView, RecruitInterviewStatusController);
