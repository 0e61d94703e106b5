import { bool, record } from "@/core/record";

/** What has become of a post that was published or edited. */
export class PublishedPost extends record({
  isInReview: bool, // nobody sees what was written before it has passed
  wouldClose: bool, // the post would, until then: nothing has changed yet
}) {}
