import { anyText, int, record } from "@/core/record";
import { listPage, recordsPage } from "./pages";
import { PostInfoModel } from "./post_info_model";

export class PostListModel extends record(listPage(() => PostInfoModel)) {}

/** Also the posts among a job seeker's records. */
export class CompanyPostModel extends record(recordsPage(() => PostInfoModel)) {}

/** A post category that many search for. */
export class HotPostModel extends record({
  id: int,
  name: anyText,
  parentId: int,
  type: int,
  level: int,
  sort: int,
  hot: int,
}) {}

export class HotPostListModel extends record(listPage(() => HotPostModel)) {}
