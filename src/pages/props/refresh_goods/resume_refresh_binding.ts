/*
 * Pairs the package page with its logic and adds a gradient ground, dark at the top.
 */
import { binding } from "@/core/layer";
import { ResumeRefreshLogic } from "./resume_refresh_logic";
import { ResumeRefreshPage } from "./resume_refresh_view";

export const ResumeRefreshBinding = {
  ...binding(ResumeRefreshPage, ResumeRefreshLogic),
  ground: "linear-gradient(#180303, #F5F5F5 75%)",
};
