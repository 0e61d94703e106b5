/*
 * Pairs the recruiter's interview schedule page with its day by day logic.
 */
import { binding } from "@/core/layer";
import { InterviewWaitingLogic } from "./interview_waiting_logic";
import { InterviewWaitingPage } from "./interview_waiting_view";

export const InterviewWaitingBinding = binding(InterviewWaitingPage, InterviewWaitingLogic);
