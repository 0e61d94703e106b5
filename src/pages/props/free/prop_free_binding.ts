/*
 * Ties the friend's help page to its logic and ground colour.
 */
import { binding } from "@/core/layer";
import { PropFreeLogic } from "./prop_free_logic";
import { PropFreePage } from "./prop_free_view";

export const PropFreeBinding = { ...binding(PropFreePage, PropFreeLogic), ground: "#F5482F" };
