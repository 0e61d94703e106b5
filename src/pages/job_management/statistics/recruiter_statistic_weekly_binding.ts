/*
 * Pairs the page of the weekly figures with the logic that loads and compares them.
 */
import { binding } from "@/core/layer";
import { RecruiterStatisticWeeklyLogic } from "./recruiter_statistic_weekly_logic";
import { RecruiterStatisticWeeklyPage } from "./recruiter_statistic_weekly_view";

export const RecruiterStatisticWeeklyBinding = binding(RecruiterStatisticWeeklyPage, RecruiterStatisticWeeklyLogic);
