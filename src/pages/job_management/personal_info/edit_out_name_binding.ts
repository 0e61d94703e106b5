/*
 * Pairs the page for the displayed name with its logic.
 */
import { binding } from "@/core/layer";
import { EditOutNameLogic } from "./edit_out_name_logic";
import { EditOutNamePage } from "./edit_out_name_view";

export const EditOutNameBinding = binding(EditOutNamePage, EditOutNameLogic);
