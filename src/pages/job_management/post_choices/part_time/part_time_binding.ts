/*
 * Pairs the part-time hours page with the logic that holds its state.
 */
import { binding } from "@/core/layer";
import { PartTimeLogic } from "./part_time_logic";
import { PartTimePage } from "./part_time_view";

export const PartTimeBinding = binding(PartTimePage, PartTimeLogic);
