/*
 * Binds the explanation page alone, as it has no logic.
 */
import { binding } from "@/core/layer";
import { LanDouExplainPage } from "./lan_dou_explain_view";

export const LanDouExplainBinding = binding(LanDouExplainPage);
