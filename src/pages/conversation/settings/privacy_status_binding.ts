/*
 * Joins the privacy status page to its logic class in one binding.
 */
import { binding } from "@/core/layer";
import { PrivacyStatusLogic } from "./privacy_status_logic";
import { PrivacyStatusPage } from "./privacy_status_view";

export const PrivacyStatusBinding = binding(PrivacyStatusPage, PrivacyStatusLogic);
