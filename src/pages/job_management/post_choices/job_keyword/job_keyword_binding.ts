/*
 * Pairs the keyword page with the logic that holds its state.
 */
import { binding } from "@/core/layer";
import { JobKeywordLogic } from "./job_keyword_logic";
import { JobKeywordPage } from "./job_keyword_view";

export const JobKeywordBinding = binding(JobKeywordPage, JobKeywordLogic);
