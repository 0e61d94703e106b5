import { binding } from "@/core/layer";
import { SelectWorkAddressLogic } from "./select_work_address_logic";
import { SelectWorkAddressPage } from "./select_work_address_view";

export const SelectWorkAddressBinding = binding(SelectWorkAddressPage, SelectWorkAddressLogic);
