import { binding } from "@/core/layer";
import { CompanyCodeLogic } from "./company_code_logic";
import { CompanyCodeView } from "./company_code_view";
import { CompanyIntroLogic } from "./company_intro_logic";
import { CompanyIntroView } from "./company_intro_view";
import { CompanyWelfareLogic } from "./company_welfare_logic";
import { CompanyWelfareView } from "./company_welfare_view";
import { CompanyWorkTimeLogic } from "./company_work_time_logic";
import { CompanyWorkTimeView } from "./company_work_time_view";

export const CompanyCodeBinding = binding(CompanyCodeView, CompanyCodeLogic);
export const CompanyIntroBinding = binding(CompanyIntroView, CompanyIntroLogic);
export const CompanyWelfareBinding = binding(CompanyWelfareView, CompanyWelfareLogic);
export const CompanyWorkTimeBinding = binding(CompanyWorkTimeView, CompanyWorkTimeLogic);
