/*
 * Joins the page that manages the expectations and its logic into one binding.
 */
import { binding } from "@/core/layer";
import { JobExpectManagerLogic } from "./job_expect_manager_logic";
import { JobExpectManagerPage } from "./job_expect_manager_view";

export const JobExpectManagerBinding = binding(JobExpectManagerPage, JobExpectManagerLogic);
