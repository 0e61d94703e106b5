/*
 * Pairs the page for the displayed post with its logic.
 */
import { binding } from "@/core/layer";
import { EditOutPostLogic } from "./edit_out_post_logic";
import { EditOutPostPage } from "./edit_out_post_view";

export const EditOutPostBinding = binding(EditOutPostPage, EditOutPostLogic);
