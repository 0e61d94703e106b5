/*
 * Ties the contact form to the controller that its view looks up, for opening it as a page.
 */
import { binding } from "@/core/layer";
import { RecruitInterviewAddContactController } from "./recruit_interview_add_contact_controller";
import { RecruitInterviewAddContactView } from "./recruit_interview_add_contact_view";

export const RecruitInterviewAddContactBinding = binding(
  RecruitInterviewAddContactView,
  RecruitInterviewAddContactController,
);
