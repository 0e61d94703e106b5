/*
 * Joins the view of one industry's figures to its controller as one binding.
 */
import { binding } from "@/core/layer";
import { IndustryMapDetailController } from "./industry_map_detail_controller";
import { IndustryMapDetailView } from "./industry_map_detail_view";

export const IndustryMapDetailBinding = binding(IndustryMapDetailView, IndustryMapDetailController);
