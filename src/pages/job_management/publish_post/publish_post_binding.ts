/*
 * Pairs the page of a post's first step with its logic.
 */
import { binding } from "@/core/layer";
import { PublishPostLogic } from "./publish_post_logic";
import { PublishPostPage } from "./publish_post_view";

export const PublishPostBinding = binding(PublishPostPage, PublishPostLogic);
