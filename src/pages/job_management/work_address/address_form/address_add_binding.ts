import { binding } from "@/core/layer";
import { AddressFormLogic } from "./address_form_logic";
import { AddressAddPage } from "./address_form_view";

export const AddressAddBinding = binding(AddressAddPage, AddressFormLogic);
