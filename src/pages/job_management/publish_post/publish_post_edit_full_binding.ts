/*
 * Joins PublishPostEditFullPage to PublishPostEditFullLogic as one exported binding.
 */
import { binding } from "@/core/layer";
import { PublishPostEditFullLogic } from "./post_edit_logic";
import { PublishPostEditFullPage } from "./post_edit_view";

export const PublishPostEditFullBinding = binding(PublishPostEditFullPage, PublishPostEditFullLogic);
