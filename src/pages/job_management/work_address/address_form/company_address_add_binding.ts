import { binding } from "@/core/layer";
import { AddressFormLogic } from "./address_form_logic";
import { CompanyAddressAddPage } from "./address_form_view";

export const CompanyAddressAddBinding = binding(CompanyAddressAddPage, AddressFormLogic);
