/*
 * Binds the message tab page without a logic class; its tabs look up their own.
 */
import { binding } from "@/core/layer";
import { NavMessagePage } from "./nav_message_view";

export const NavMessageBinding = binding(NavMessagePage);
