/*
 * Pairs the sorting page with the logic that keeps the order.
 */
import { binding } from "@/core/layer";
import { PositionSortLogic } from "./position_sort_logic";
import { PositionSortPage } from "./position_sort_view";

export const PositionSortBinding = binding(PositionSortPage, PositionSortLogic);
