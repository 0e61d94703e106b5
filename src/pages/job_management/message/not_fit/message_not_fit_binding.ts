/*
 * Pairs the page of unsuitable talents with the logic that holds its rows.
 */
import { binding } from "@/core/layer";
import { MessageNotFitLogic } from "./message_not_fit_logic";
import { MessageNotFitPage } from "./message_not_fit_view";

export const MessageNotFitBinding = binding(MessageNotFitPage, MessageNotFitLogic);
