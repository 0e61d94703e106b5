/*
 * Pairs the success page with its logic under one export.
 */
import { binding } from "@/core/layer";
import { PropUseSuccessLogic } from "./prop_use_success_logic";
import { PropUseSuccessPage } from "./prop_use_success_view";

export const PropUseSuccessBinding = binding(PropUseSuccessPage, PropUseSuccessLogic);
