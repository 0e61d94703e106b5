/*
 * Joins the company page's view with its controller, and adds the ground colour or style exported
 * beside CompanyPage.
 */
import { binding } from "@/core/layer";
import { COMPANY_GROUND } from "@/widgets/companies/company_page";
import { JMCompanyDetailController } from "./jm_company_detail_controller";
import { JMCompanyDetailView } from "./jm_company_detail_view";

export const JMCompanyDetailBinding = {
  ...binding(JMCompanyDetailView, JMCompanyDetailController),
  ground: COMPANY_GROUND,
};
