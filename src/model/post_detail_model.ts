import { anyText, bool, record } from "@/core/record";
import { recordOf } from "./fields";
import { PostInfoModel } from "./post_info_model";

/** A post and how active its recruiter is. */
export class PostDetailModel extends record({
  publishPostParam: recordOf(() => PostInfoModel),
  avatar: anyText,
  activation: anyText,
  online: bool,
}) {}
