/*
 * Ties two pages to one logic class, which tells by the name of the open page which change it is
 * to request.
 */
import { binding } from "@/core/layer";
import { CompanyChangeLogic } from "./company_change_logic";
import { CompanyDeclarationView } from "./company_declaration_view";
import { JMEditCompanyLogoView } from "./edit_company_logo_view";

export const JMEditCompanyLogoBinding = binding(JMEditCompanyLogoView, CompanyChangeLogic);
/** For the industry and the short name. */
export const CompanyDeclarationBinding = binding(CompanyDeclarationView, CompanyChangeLogic);
