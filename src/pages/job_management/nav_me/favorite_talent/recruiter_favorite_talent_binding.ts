/*
 * Joins the page of collected talents to its logic in one exported binding.
 */
import { binding } from "@/core/layer";
import { RecruiterFavoriteTalentLogic } from "./recruiter_favorite_talent_logic";
import { RecruiterFavoriteTalentPage } from "./recruiter_favorite_talent_view";

export const RecruiterFavoriteTalentBinding = binding(RecruiterFavoriteTalentPage, RecruiterFavoriteTalentLogic);
