/*
 * Pairs the map page for choosing an interview place with the controller behind its two lists.
 */
import { binding } from "@/core/layer";
import { RecruitInterviewLocationController } from "./recruit_interview_location_controller";
import { RecruitInterviewLocationView } from "./recruit_interview_location_view";

export const RecruitInterviewLocationBinding = binding(
  RecruitInterviewLocationView,
  RecruitInterviewLocationController,
);
