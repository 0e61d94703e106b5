/*
 * Ties the page of collected posts and companies to the logic behind it.
 */
import { binding } from "@/core/layer";
import { CollectionRecordLogic } from "./collection_record_logic";
import { CollectionRecordPage } from "./collection_record_view";

export const CollectionRecordBinding = binding(CollectionRecordPage, CollectionRecordLogic);
