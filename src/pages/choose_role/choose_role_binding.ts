import { binding } from "@/core/layer";
import { ChooseRoleLogic } from "./choose_role_logic";
import { ChooseRolePage } from "./choose_role_view";

export const ChooseRoleBinding = binding(ChooseRolePage, ChooseRoleLogic);
