/*
 * Joins the search results page to its logic in one binding.
 */
import { binding } from "@/core/layer";
import { SearchViewLogic } from "./search_view_logic";
import { SearchViewPage } from "./search_view_view";

export const SearchViewBinding = binding(SearchViewPage, SearchViewLogic);
