import { binding } from "@/core/layer";
import { EditMyAddressLogic } from "./edit_my_address_logic";
import { EditMyAddressPage } from "./edit_my_address_view";

/** Opened with the text of a place ("longitude,latitude"), or an empty one for where the user is. */
export const EditMyAddressBinding = binding(EditMyAddressPage, EditMyAddressLogic);
