/*
 * Pairs the shared experience page with its logic for education entries.
 */
import { binding } from "@/core/layer";
import { ExperienceLogic } from "./experience_logic";
import { ExperiencePage } from "./experience_view";

export const EditEducateExperienceBinding = binding(ExperiencePage, ExperienceLogic);
