/*
 * Pairs the interview address view with the controller that holds its place and door.
 */
import { binding } from "@/core/layer";
import { RecruitInterviewAddressController } from "./recruit_interview_address_controller";
import { RecruitInterviewAddressView } from "./recruit_interview_address_view";

export const RecruitInterviewAddressBinding = binding(RecruitInterviewAddressView, RecruitInterviewAddressController);
