/*
 * Pairs the resume page with the logic it reads through useLogic.
 */
import { binding } from "@/core/layer";
import { PositionInfoLogic } from "./position_info_logic";
import { PositionInfoPage } from "./position_info_view";

export const PositionInfoBinding = binding(PositionInfoPage, PositionInfoLogic);
