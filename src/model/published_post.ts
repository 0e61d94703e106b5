import { bool, record } from "@/core/record";

/** What has become of a post that was published or edited. */
export class PublishedPost extends record({
  isInReview: bool, // nobody sees it before it has passed
  wouldClose: bool, // until then, though it is open now: nothing has changed yet
}) {}
