/*
 * Pairs the list of sent feedback with its logic.
 */
import { binding } from "@/core/layer";
import { MyFeedbackLogic } from "./my_feedback_logic";
import { MyFeedbackPage } from "./my_feedback_view";

export const MyFeedbackBinding = binding(MyFeedbackPage, MyFeedbackLogic);
