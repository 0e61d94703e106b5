/*
 * Ties the map page to its logic, so that both open together.
 */
import { binding } from "@/core/layer";
import { RecruitmentMapLogic } from "./recruitment_map_logic";
import { RecruitmentMapPage } from "./recruitment_map_view";

export const RecruitmentMapBinding = binding(RecruitmentMapPage, RecruitmentMapLogic);
