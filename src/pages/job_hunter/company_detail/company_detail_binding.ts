/*
 * Pairs the company page with its logic and adds the ground it shares with CompanyPage.
 */
import { binding } from "@/core/layer";
import { COMPANY_GROUND } from "@/widgets/companies/company_page";
import { CompanyDetailLogic } from "./company_detail_logic";
import { CompanyDetailPage } from "./company_detail_view";

export const CompanyDetailBinding = { ...binding(CompanyDetailPage, CompanyDetailLogic), ground: COMPANY_GROUND };
