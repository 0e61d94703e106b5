/*
 * Joins PublishPostFullPage to PublishPostFullLogic as one exported binding.
 */
import { binding } from "@/core/layer";
import { PublishPostFullLogic } from "./post_requirements_logic";
import { PublishPostFullPage } from "./post_requirements_view";

export const PublishPostFullBinding = binding(PublishPostFullPage, PublishPostFullLogic);
