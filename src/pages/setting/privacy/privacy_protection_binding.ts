/*
 * Ties the privacy page to the logic that holds its hidden switch.
 */
import { binding } from "@/core/layer";
import { PrivacyProtectionLogic } from "./privacy_protection_logic";
import { PrivacyProtectionPage } from "./privacy_protection_view";

export const PrivacyProtectionBinding = binding(PrivacyProtectionPage, PrivacyProtectionLogic);
