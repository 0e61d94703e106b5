/*
 * Ties the blocked talents page to the logic behind its list.
 */
import { binding } from "@/core/layer";
import { BlockTalentLogic } from "./block_talent_logic";
import { BlockTalentPage } from "./block_talent_view";

export const BlockTalentBinding = binding(BlockTalentPage, BlockTalentLogic);
