/*
 * Ties the search result page to the logic that its parts read.
 */
import { binding } from "@/core/layer";
import { PostSearchResultLogic } from "./post_search_result_logic";
import { PostSearchResultPage } from "./post_search_result_view";

export const PostSearchResultBinding = binding(PostSearchResultPage, PostSearchResultLogic);
