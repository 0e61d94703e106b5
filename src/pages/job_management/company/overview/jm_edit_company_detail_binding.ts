/*
 * Ties the view that lists the company's editable details to the controller that loads them.
 */
import { binding } from "@/core/layer";
import { JMEditCompanyDetailController } from "./jm_edit_company_detail_controller";
import { JMEditCompanyDetailView } from "./jm_edit_company_detail_view";

export const JMEditCompanyDetailBinding = binding(JMEditCompanyDetailView, JMEditCompanyDetailController);
