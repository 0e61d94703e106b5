/*
 * Joins PublishPostEditPartPage to PublishPostEditPartLogic, out of the same modules as the full
 * variant.
 */
import { binding } from "@/core/layer";
import { PublishPostEditPartLogic } from "./post_edit_logic";
import { PublishPostEditPartPage } from "./post_edit_view";

export const PublishPostEditPartBinding = binding(PublishPostEditPartPage, PublishPostEditPartLogic);
