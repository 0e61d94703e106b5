/*
 * Pairs the posts and addresses page with its logic for `@/core/layer`.
 */
import { binding } from "@/core/layer";
import { PostCorrelationLogic } from "./post_correlation_logic";
import { PostCorrelationPage } from "./post_correlation_view";

export const PostCorrelationBinding = binding(PostCorrelationPage, PostCorrelationLogic);
