/*
 * Ties the home page to its logic for the navigator.
 */
import { binding } from "@/core/layer";
import { HomeLogic } from "./home_logic";
import { HomePage } from "./home_view";

export const HomeBinding = binding(HomePage, HomeLogic);
