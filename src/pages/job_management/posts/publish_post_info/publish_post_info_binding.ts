/*
 * Pairs the page of a single post with the logic behind it.
 */
import { binding } from "@/core/layer";
import { PublishPostInfoLogic } from "./publish_post_info_logic";
import { PublishPostInfoPage } from "./publish_post_info_view";

export const PublishPostInfoBinding = binding(PublishPostInfoPage, PublishPostInfoLogic);
