/*
 * Makes the about page's binding with `binding` from `core/layer`.
 */
import { binding } from "@/core/layer";
import { AboutPage } from "./about_view";

export const AboutBinding = binding(AboutPage);
