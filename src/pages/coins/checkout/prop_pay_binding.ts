/*
 * Ties the checkout's view to the logic that drives it.
 */
import { binding } from "@/core/layer";
import { PropPayLogic } from "./prop_pay_logic";
import { PropPayPage } from "./prop_pay_view";

export const PropPayBinding = binding(PropPayPage, PropPayLogic);
