/*
 * Pairs the page of today's recruiting figures with the logic that loads them.
 */
import { binding } from "@/core/layer";
import { RecruiterStatisticLogic } from "./recruiter_statistic_logic";
import { RecruiterStatisticPage } from "./recruiter_statistic_view";

export const RecruiterStatisticBinding = binding(RecruiterStatisticPage, RecruiterStatisticLogic);
