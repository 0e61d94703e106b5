/*
 * Pairs the job title page with the logic that searches for it.
 */
import { binding } from "@/core/layer";
import { TitleOfPositionLogic } from "./title_of_position_logic";
import { TitleOfPositionPage } from "./title_of_position_view";

export const TitleOfPositionBinding = binding(TitleOfPositionPage, TitleOfPositionLogic);
