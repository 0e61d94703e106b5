import { binding } from "@/core/layer";
import { CompanyDetailLogic } from "./company_detail_logic";
import { CompanyDetailPage } from "./company_detail_view";

export const CompanyDetailBinding = { ...binding(CompanyDetailPage, CompanyDetailLogic), ground: "#2B2C45" };
