/*
 * Offers the privacy page without a logic, as it keeps no state.
 */
import { binding } from "@/core/layer";
import { PrivacyProtectionPage } from "./job_seeker_privacy_view";

export const JobSeekerPrivacyBinding = binding(PrivacyProtectionPage);
