/*
 * Joins the page of awaited interviews to the logic it reads.
 */
import { binding } from "@/core/layer";
import { WaitInterviewLogic } from "./wait_interview_logic";
import { WaitInterviewPage } from "./wait_interview_view";

export const WaitInterviewBinding = binding(WaitInterviewPage, WaitInterviewLogic);
