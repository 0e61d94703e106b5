/*
 * Ties the category picker's page to the logic that drives it.
 */
import { binding } from "@/core/layer";
import { JobListLogic } from "./job_list_logic";
import { JobListPage } from "./job_list_view";

export const JobListBinding = binding(JobListPage, JobListLogic);
