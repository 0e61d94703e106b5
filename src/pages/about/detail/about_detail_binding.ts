import { binding } from "@/core/layer";
import { AboutDetailPage } from "./about_detail_view";

export const AboutDetailBinding = binding(AboutDetailPage);
