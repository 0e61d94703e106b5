/*
 * Pairs the job search page with the logic that it runs on.
 */
import { binding } from "@/core/layer";
import { JobCompanySearchLogic } from "./job_company_search_logic";
import { JobCompanySearchPage } from "./job_company_search_view";

export const JobCompanySearchBinding = binding(JobCompanySearchPage, JobCompanySearchLogic);
