/*
 * Ties the page of a recruiter's posts to the logic that loads them.
 */
import { binding } from "@/core/layer";
import { RecruiterOtherPostLogic } from "./recruiter_other_post_logic";
import { RecruiterOtherPostPage } from "./recruiter_other_post_view";

export const RecruiterOtherPostBinding = binding(RecruiterOtherPostPage, RecruiterOtherPostLogic);
