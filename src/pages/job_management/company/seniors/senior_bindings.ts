/*
 * Pairs the executives' list and the editor each with its controller, so that a page can be opened
 * with the logic its view looks up.
 */
import { binding } from "@/core/layer";
import { JMEditCompanySeniorListController } from "./senior_list_logic";
import { JMEditCompanySeniorListView } from "./senior_list_view";
import { JMEditCompanySeniorController } from "./senior_logic";
import { JMEditCompanySeniorView } from "./senior_view";

export const JMEditCompanySeniorListBinding = binding(JMEditCompanySeniorListView, JMEditCompanySeniorListController);
export const JMEditCompanySeniorBinding = binding(JMEditCompanySeniorView, JMEditCompanySeniorController);
