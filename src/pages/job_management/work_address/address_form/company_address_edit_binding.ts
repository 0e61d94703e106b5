import { binding } from "@/core/layer";
import { AddressFormLogic } from "./address_form_logic";
import { CompanyAddressEditPage } from "./address_form_view";

export const CompanyAddressEditBinding = binding(CompanyAddressEditPage, AddressFormLogic);
