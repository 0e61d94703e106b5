/*
 * Joins the expectation form's page and its logic into one binding.
 */
import { binding } from "@/core/layer";
import { JobExpectLogic } from "./job_expect_logic";
import { JobExpectPage } from "./job_expect_view";

export const JobExpectBinding = binding(JobExpectPage, JobExpectLogic);
