import { binding } from "@/core/layer";
import { SelectWorkAddressListLogic } from "./select_work_address_list_logic";
import { SelectWorkAddressListPage } from "./select_work_address_list_view";

export const SelectWorkAddressListBinding = binding(SelectWorkAddressListPage, SelectWorkAddressListLogic);
