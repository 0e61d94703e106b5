/*
 * Joins the greeting page with its logic.
 */
import { binding } from "@/core/layer";
import { GreetingLogic } from "./greeting_logic";
import { GreetingPage } from "./greeting_view";

export const GreetingBinding = binding(GreetingPage, GreetingLogic);
