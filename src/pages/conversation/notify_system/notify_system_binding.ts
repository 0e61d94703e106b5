/*
 * Pairs NotifySystemPage with NotifySystemLogic by means of the core's `binding`.
 */
import { binding } from "@/core/layer";
import { NotifySystemLogic } from "./notify_system_logic";
import { NotifySystemPage } from "./notify_system_view";

export const NotifySystemBinding = binding(NotifySystemPage, NotifySystemLogic);
