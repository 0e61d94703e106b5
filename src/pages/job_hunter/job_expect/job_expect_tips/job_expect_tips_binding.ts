/*
 * Makes the page of explanations, which needs no logic, a binding.
 */
import { binding } from "@/core/layer";
import { JobExpectTips } from "./job_expect_tips_view";

export const JobExpectTipsBinding = binding(JobExpectTips);
