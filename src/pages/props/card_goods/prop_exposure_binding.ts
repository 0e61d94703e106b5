/*
 * Joins the shop page for cards to the logic behind it.
 */
import { binding } from "@/core/layer";
import { CardGoodsLogic } from "./card_goods_logic";
import { CardGoodsPage } from "./card_goods_view";

export const PropExposureBinding = binding(CardGoodsPage, CardGoodsLogic);
