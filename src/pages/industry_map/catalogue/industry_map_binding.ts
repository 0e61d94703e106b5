/*
 * Joins the view of the industry catalogue to its controller as one binding.
 */
import { binding } from "@/core/layer";
import { IndustryMapController } from "./industry_map_controller";
import { IndustryMapView } from "./industry_map_view";

export const IndustryMapBinding = binding(IndustryMapView, IndustryMapController);
