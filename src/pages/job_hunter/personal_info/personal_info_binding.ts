/*
 * Pairs the personal info page with the logic behind it.
 */
import { binding } from "@/core/layer";
import { PersonalInfoLogic } from "./personal_info_logic";
import { PersonalInfoPage } from "./personal_info_view";

export const PersonalInfoBinding = binding(PersonalInfoPage, PersonalInfoLogic);
