/*
 * Joins the page of a job seeker's switches with its logic.
 */
import { binding } from "@/core/layer";
import { BossWatchAuthLogic } from "./boss_watch_auth_logic";
import { BossWatchAuthPage } from "./boss_watch_auth_view";

export const BossWatchAuthBinding = binding(BossWatchAuthPage, BossWatchAuthLogic);
