/*
 * Pairs the recruiter's personal page with the logic that refreshes the profile and changes the
 * avatar.
 */
import { binding } from "@/core/layer";
import { RecruiterPersonalInfoLogic } from "./recruiter_personal_info_logic";
import { RecruiterPersonalInfoPage } from "./recruiter_personal_info_view";

export const RecruiterPersonalInfoBinding = binding(RecruiterPersonalInfoPage, RecruiterPersonalInfoLogic);
