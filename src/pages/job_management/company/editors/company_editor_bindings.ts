/*
 * Pairs four company editor views with the logic class that each of them takes through useLogic.
 * The view modules export constants of the same names, but build them with the binding from
 * navigator_hooks, whereas these come from core/layer. The path of an import therefore decides
 * which of the two a caller gets.
 */
import { binding } from "@/core/layer";
import { CompanyCodeLogic } from "./company_code_logic";
import { CompanyCodeView } from "./company_code_view";
import { JMEditCompanyIntroController } from "./company_intro_logic";
import { JMEditCompanyIntroView } from "./company_intro_view";
import { JMEditCompanyWelfareController } from "./company_welfare_logic";
import { JMEditCompanyWelfareView } from "./company_welfare_view";
import { JMEditCompanyWorkTimeController } from "./company_work_time_logic";
import { JMEditCompanyWorktimeView } from "./company_work_time_view";

export const CompanyCodeBinding = binding(CompanyCodeView, CompanyCodeLogic);
export const JMEditCompanyIntroBinding = binding(JMEditCompanyIntroView, JMEditCompanyIntroController);
export const JMEditCompanyWelfareBinding = binding(JMEditCompanyWelfareView, JMEditCompanyWelfareController);
export const JMEditCompanyWorkTimeBinding = binding(JMEditCompanyWorktimeView, JMEditCompanyWorkTimeController);
