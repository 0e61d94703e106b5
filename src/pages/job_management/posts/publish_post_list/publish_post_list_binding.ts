/*
 * Pairs the list of the recruiter's posts with the logic behind it.
 */
import { binding } from "@/core/layer";
import { PublishPostListLogic } from "./publish_post_list_logic";
import { PublishPostListPage } from "./publish_post_list_view";

export const PublishPostListBinding = binding(PublishPostListPage, PublishPostListLogic);
