/*
 * Ties the real name page to its logic.
 */
import { binding } from "@/core/layer";
import { RealNameLogic } from "./real_name_logic";
import { RealNamePage } from "./real_name_view";

export const RealNameBinding = binding(RealNamePage, RealNameLogic);
