/*
 * Pairs the feedback form with its logic under the name FeedbackBinding.
 */
import { binding } from "@/core/layer";
import { FeedbackLogic } from "./feedback_logic";
import { FeedbackPage } from "./feedback_view";

export const FeedbackBinding = binding(FeedbackPage, FeedbackLogic);
