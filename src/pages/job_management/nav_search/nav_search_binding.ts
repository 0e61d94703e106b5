/*
 * Joins the talent search tab to its logic in one binding.
 */
import { binding } from "@/core/layer";
import { NavSearchLogic } from "./nav_search_logic";
import { NavSearchPage } from "./nav_search_view";

export const NavSearchBinding = binding(NavSearchPage, NavSearchLogic);
