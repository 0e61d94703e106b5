/*
 * Ties the post page to the logic that its components look up.
 */
import { binding } from "@/core/layer";
import { PostDetailLogic } from "./post_detail_logic";
import { PostDetailPage } from "./post_detail_view";

export const PostDetailBinding = binding(PostDetailPage, PostDetailLogic);
