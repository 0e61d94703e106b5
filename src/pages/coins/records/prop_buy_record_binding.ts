/*
 * Pairs the page of recharges with the shared records logic.
 */
import { binding } from "@/core/layer";
import { CoinRecordsLogic } from "./coin_records_logic";
import { PropBuyRecordPage } from "./coin_records_view";

export const PropBuyRecordBinding = binding(PropBuyRecordPage, CoinRecordsLogic);
