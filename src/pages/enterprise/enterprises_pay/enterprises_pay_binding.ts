/*
 * Pairs the transfer page with its logic in one exported binding.
 */
import { binding } from "@/core/layer";
import { EnterprisesPayLogic } from "./enterprises_pay_logic";
import { EnterprisesPayPage } from "./enterprises_pay_view";

export const EnterprisesPayBinding = binding(EnterprisesPayPage, EnterprisesPayLogic);
