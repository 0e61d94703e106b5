/*
 * Binds the page listing the privacy documents, without any logic.
 */
import { binding } from "@/core/layer";
import { PrivacyPage } from "./privacy_view";

export const PrivacyBinding = binding(PrivacyPage);
