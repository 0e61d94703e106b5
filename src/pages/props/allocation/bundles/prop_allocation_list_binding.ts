/*
 * Ties the page that lists the cards to hand out to its logic.
 */
import { binding } from "@/core/layer";
import { PropAllocationListLogic } from "./prop_allocation_list_logic";
import { PropAllocationListPage } from "./prop_allocation_list_view";

export const PropAllocationListBinding = binding(PropAllocationListPage, PropAllocationListLogic);
