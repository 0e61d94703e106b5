/*
 * Joins the resume refresh page to the logic behind it.
 */
import { binding } from "@/core/layer";
import { PropUsedLogic } from "./prop_used_logic";
import { PropUsedPage } from "./prop_used_view";

export const PropUsedBinding = binding(PropUsedPage, PropUsedLogic);
