/*
 * Pairs NotInterestedPage with NotInterestedLogic by means of the core's `binding`.
 */
import { binding } from "@/core/layer";
import { NotInterestedLogic } from "./not_interested_logic";
import { NotInterestedPage } from "./not_interested_view";

export const NotInterestedBinding = binding(NotInterestedPage, NotInterestedLogic);
