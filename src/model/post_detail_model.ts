import { anyText, bool, int, record, sometimes } from "@/core/record";
import { recordOf } from "./fields";
import { PostInfoModel } from "./post_info_model";

/** A post and how active its recruiter is; for its own company also how many people it has reached. */
export class PostDetailModel extends record({
  publishPostParam: recordOf(() => PostInfoModel),
  amended: recordOf(() => PostInfoModel), // waits for its review or was refused, while others read what has passed
  avatar: anyText,
  activation: anyText,
  online: bool,
  tellsTerms: bool, // also once it is closed: the user was invited for it
  isInReview: sometimes(bool), // as its row in the recruiter's list tells
  isPaused: sometimes(bool),
  refusedFor: sometimes(anyText), // in its reviewers' words: the post or, while that goes on, what is amended
  lacksCoins: sometimes(bool),
  lookCount: sometimes(int),
  interactCount: sometimes(int),
  interestedCount: sometimes(int),
}) {
  /** As its recruiters have last written it. */
  get lastWritten() {
    return this.amended ?? this.publishPostParam;
  }
}
