/*
 * Joins the online resume page to the logic that serves it.
 */
import { binding } from "@/core/layer";
import { RsumeOnlineLogic } from "./rsume_online_logic";
import { RsumeOnlinePage } from "./rsume_online_view";

export const RsumeOnlineBinding = binding(RsumeOnlinePage, RsumeOnlineLogic);
