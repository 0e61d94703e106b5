/*
 * Pairs the description page with the logic that holds its text.
 */
import { binding } from "@/core/layer";
import { JobDescriptionLogic } from "./job_description_logic";
import { JobDescriptionPage } from "./job_description_view";

export const JobDescriptionBinding = binding(JobDescriptionPage, JobDescriptionLogic);
