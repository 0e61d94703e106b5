/*
 * Binds the page for unfinished features; it needs no logic.
 */
import { binding } from "@/core/layer";
import { NotYetPage } from "./not_yet_view";

export const NotYetBinding = binding(NotYetPage);
