/*
 * Pairs the industry page with the logic that holds its choice.
 */
import { binding } from "@/core/layer";
import { ProfessionDemandLogic } from "./profession_demand_logic";
import { ProfessionDemandPage } from "./profession_demand_view";

export const ProfessionDemandBinding = binding(ProfessionDemandPage, ProfessionDemandLogic);
