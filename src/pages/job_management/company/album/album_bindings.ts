/*
 * Pairs the album page and the video list with their controllers. Each page has its own, so the
 * two share no state through these bindings.
 */
import { binding } from "@/core/layer";
import { JMEditCompanyPicController } from "./album_logic";
import { JMEditCompanyPicView } from "./album_view";
import { JMEditCompanyVideoListController } from "./video_list_logic";
import { JMEditCompanyVideoListView } from "./video_list_view";

export const JMEditCompanyPicBinding = binding(JMEditCompanyPicView, JMEditCompanyPicController);
export const JMEditCompanyVideoListBinding = binding(JMEditCompanyVideoListView, JMEditCompanyVideoListController);
