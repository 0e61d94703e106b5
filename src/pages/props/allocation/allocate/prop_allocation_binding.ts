/*
 * Binds the allocation page together with the logic that it uses.
 */
import { binding } from "@/core/layer";
import { PropAllocationLogic } from "./prop_allocation_logic";
import { PropAllocationPage } from "./prop_allocation_view";

export const PropAllocationBinding = binding(PropAllocationPage, PropAllocationLogic);
