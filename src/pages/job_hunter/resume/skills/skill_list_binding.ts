/*
 * Pairs the skill picker's page with the logic behind it.
 */
import { binding } from "@/core/layer";
import { SkillListLogic } from "./skill_list_logic";
import { SkillListPage } from "./skill_list_view";

export const SkillListBinding = binding(SkillListPage, SkillListLogic);
