/*
 * Pairs the company's recruiting statistics page with its logic as one exported binding.
 */
import { binding } from "@/core/layer";
import { CompanyRecruitStatisticLogic } from "./company_recruit_statistic_logic";
import { CompanyRecruitStatisticPage } from "./company_recruit_statistic_view";

export const CompanyRecruitStatisticBinding = binding(CompanyRecruitStatisticPage, CompanyRecruitStatisticLogic);
