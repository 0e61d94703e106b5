/*
 * Joins the view of an offer and its controller into one page.
 */
import { binding } from "@/core/layer";
import { ChatOfferDetailController } from "./chat_offer_detail_controller";
import { ChatOfferDetailView } from "./chat_offer_detail_view";

export const ChatOfferDetailBinding = binding(ChatOfferDetailView, ChatOfferDetailController);
