/*
 * Ties the two interest pages to InteractionLogic, from which both read their lists.
 */
import { binding } from "@/core/layer";
import { InteractionLogic } from "./interaction_logic";
import { HaveSeeYouPage, InterestedPage } from "./interaction_view";

export const InterestedBinding = binding(InterestedPage, InteractionLogic);
export const HaveSeeYouBinding = binding(HaveSeeYouPage, InteractionLogic);
