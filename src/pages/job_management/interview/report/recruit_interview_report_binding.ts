/*
 * Pairs the complaint form for a missed interview with the controller that sends it.
 */
import { binding } from "@/core/layer";
import { RecruitInterviewReportController } from "./recruit_interview_report_controller";
import { RecruitInterviewReportView } from "./recruit_interview_report_view";

export const RecruitInterviewReportBinding = binding(RecruitInterviewReportView, RecruitInterviewReportController);
