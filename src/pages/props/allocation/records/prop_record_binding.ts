/*
 * Ties the page of handed-out cards to its logic.
 */
import { binding } from "@/core/layer";
import { PropRecordLogic } from "./prop_record_logic";
import { PropRecordPage } from "./prop_record_view";

export const PropRecordBinding = binding(PropRecordPage, PropRecordLogic);
