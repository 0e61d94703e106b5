/*
 * Joins PublishPostPartPage to PublishPostPartLogic, out of the same modules as the full variant.
 */
import { binding } from "@/core/layer";
import { PublishPostPartLogic } from "./post_requirements_logic";
import { PublishPostPartPage } from "./post_requirements_view";

export const PublishPostPartBinding = binding(PublishPostPartPage, PublishPostPartLogic);
