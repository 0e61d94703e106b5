/*
 * Ties the category search page to the logic that drives it.
 */
import { binding } from "@/core/layer";
import { JobSearchLogic } from "./job_search_logic";
import { JobSearchPage } from "./job_search_view";

export const JobSearchBinding = binding(JobSearchPage, JobSearchLogic);
