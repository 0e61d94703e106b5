import { anyText, id, int, record } from "@/core/record";
import { listPage, PageOrder, recordsPage } from "./pages";
import { PostInfoModel } from "./post_info_model";

export class PostListModel extends record({ ...listPage(() => PostInfoModel), notFound: anyText, leftOut: anyText }) {}

export class CompanyPostModel extends record(recordsPage(() => PostInfoModel)) {}
/** The same page among a job seeker's records, and the order of either. */
export { CompanyPostModel as PostInfosModel, PageOrder as CompanyPostModelOrders, PageOrder as PostInfosOrders };

/** A post category that many search for. */
export class HotPostModel extends record({
  id,
  name: anyText,
  parentId: id,
  type: int,
  level: int,
  sort: int,
  hot: int,
}) {}

export class HotPostListModel extends record(listPage(() => HotPostModel)) {}
