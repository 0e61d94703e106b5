/*
 * Joins the resume score page to the logic that serves it.
 */
import { binding } from "@/core/layer";
import { ResumeScoreLogic } from "./resume_score_logic";
import { ResumeScorePage } from "./resume_score_view";

export const ResumeScoreBinding = binding(ResumeScorePage, ResumeScoreLogic);
