/*
 * Pairs the recharge page with its logic under one binding.
 */
import { binding } from "@/core/layer";
import { PropRechargeLogic } from "./prop_recharge_logic";
import { PropRechargePage } from "./prop_recharge_view";

export const PropRechargeBinding = binding(PropRechargePage, PropRechargeLogic);
