/*
 * Pairs the page of coin movements with the shared records logic.
 */
import { binding } from "@/core/layer";
import { CoinRecordsLogic } from "./coin_records_logic";
import { PropBuyConsumePage } from "./coin_records_view";

export const PropBuyConsumeBinding = binding(PropBuyConsumePage, CoinRecordsLogic);
