/*
 * Joins the first page of the app with its logic.
 */
import { binding } from "@/core/layer";
import { SplashLogic } from "./splash_logic";
import { SplashPage } from "./splash_view";

export const SplashBinding = binding(SplashPage, SplashLogic);
