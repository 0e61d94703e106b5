/*
 * Pairs the page with both lists with their logic.
 */
import { binding } from "@/core/layer";
import { CoinRecordsLogic } from "./coin_records_logic";
import { PropBuyListPage } from "./coin_records_view";

export const PropBuyListBinding = binding(PropBuyListPage, CoinRecordsLogic);
