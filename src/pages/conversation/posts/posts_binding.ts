/*
 * Joins the pages for new posts, concern and check to their logic classes, one exported binding
 * for each pair.
 */
import { binding } from "@/core/layer";
import { CheckLogic, ConcernLogic } from "./interest_logic";
import { CheckPage, ConcernPage } from "./interest_view";
import { NewPostLogic } from "./new_post_logic";
import { NewPostPage } from "./new_post_view";

export const NewPostBinding = binding(NewPostPage, NewPostLogic);
export const ConcernBinding = binding(ConcernPage, ConcernLogic);
export const CheckBinding = binding(CheckPage, CheckLogic);
