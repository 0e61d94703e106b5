/*
 * Joins the interview page to its logic through `binding`.
 */
import { binding } from "@/core/layer";
import { InterviewLogic } from "./interview_logic";
import { InterviewPage } from "./interview_view";

export const InterviewBinding = binding(InterviewPage, InterviewLogic);
