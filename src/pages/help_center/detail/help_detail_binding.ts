/*
 * Binds the help detail page, which has no logic.
 */
import { binding } from "@/core/layer";
import { HelpDetailPage } from "./help_detail_view";

export const HelpDetailBinding = binding(HelpDetailPage);
