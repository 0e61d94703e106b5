import { binding } from "@/core/layer";
import { CompanyAddressPage } from "./company_address_view";

/** Opened with a place's `latitude`, `longitude`, `corporationName` and `address`. */
export const CompanyAddressBinding = binding(CompanyAddressPage);
