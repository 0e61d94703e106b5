/*
 * Pairs the page of a job seeker's refreshes with its logic.
 */
import { binding } from "@/core/layer";
import { MyPropLogic } from "./my_prop_logic";
import { MyPropPage } from "./my_prop_view";

export const MyPropBinding = binding(MyPropPage, MyPropLogic);
