/*
 * Pairs the page of a recruiter's cards with its logic.
 */
import { binding } from "@/core/layer";
import { MyCardsLogic } from "./my_cards_logic";
import { MyCardsPage } from "./my_cards_view";

export const PropListBinding = binding(MyCardsPage, MyCardsLogic);
