import { plainText } from "@/core/json";
import { bool } from "@/core/record";
import { KeywordModel } from "@/model/keyword_model";
import { PostDetailModel } from "@/model/post_detail_model";
import type { PostDetails } from "@/model/post_details";
import { PostInfoModel } from "@/model/post_info_model";
import { CompanyPostModel, PostListModel } from "@/model/post_list_model";
import { PublishedPost } from "@/model/published_post";
import { RecruitInterviewPositionModel } from "@/model/recruit_interview_position_model";
import { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { PublishPostManagerListModel } from "@/model/recruit_talent/publish_post_manager_list_model";
import type { HomeListRequest, PostWishes } from "@/model/request_model/home_list_request";
import { PostStatus } from "@/shared/codes";
import { get, post, raw, read, readList, toastFailure } from "../operation";

export interface PostSearch extends PostWishes {
  areaId: number | null;
  key: string | null;
}

export const PostApi = {
  getListByHome: (request: HomeListRequest) =>
    post("/post/publishPost/getListByHome", request.toJson(), read(PostListModel)),
  /** The filter of a search has no groups for the two wishes that aren't sent. */
  getListBySearch: ({ settlementMethod, enterpriseNature, industryList, ...wishes }: PostSearch) =>
    post(
      "/post/publishPost/getListByHome",
      { ...wishes, industryList: industryList ?? [], latitude: null, longitude: null, search: true },
      read(PostListModel, { guard: "no more" }),
    ),
  /** Whoever opens a post looks at it; a chat only needs its facts. */
  getPublishPost: (bossUserId: string, postId: string, isLook = true) =>
    post(
      "/post/publishPost/getPublishPost",
      { bossUserId: plainText(bossUserId), postId: plainText(postId), ...(isLook ? null : { isLook }) },
      read(PostDetailModel),
    ),
  /** Category 0 means all. */
  getCompanyPostList: (page: { corporationId: number; pageNum: number; category: number; title: string | null }) => {
    const { corporationId, pageNum, category, title } = page;
    return get(
      "/post/publishPost/getPostCorporationList",
      { corporationId, pageNum, pageSize: 20, status: PostStatus.OPEN, title, ...(category === 0 ? {} : { category }) },
      read(CompanyPostModel),
    );
  },
  getRecruiterActiveList: (userId: number) =>
    get("/post/publishPost/getActiveListByUserId", { userId }, readList(PostInfoModel)),
  /** Whether there are newer posts of a category. */
  getLatestMark: (postId: number, sideline: boolean) =>
    get(
      "/post/publishPost/getLatestMark",
      { postId, sideline },
      read(bool, { from: "data.data", guard: "if present" }),
    ),

  /** What fits a post category, for a post of it to be found by. */
  getTagsList: (postCode: number) => get("/post/tags/list", { postCode }, read(KeywordModel, { from: "body" })),

  // The recruiter's own posts
  /** One's own; for an administrator also those of a colleague, or with 0 of the whole company. */
  getListByUserIdSort: (userId?: number) =>
    get("/post/publishPost/getListByUserIdSort", { userId }, readList(ListByUserIdSort)),
  savePostSort: (idList: number[]) => post("/post/publishPost/savePostSort", { idList }, raw),
  getPublistPostManagerList: (status: number | null, pageNum: number) =>
    get(
      "/post/publishPost/pc/manager/list",
      { status, pageNum, pageSize: 20, filterName: "", code: null },
      read(PublishPostManagerListModel, { from: "body" }),
      toastFailure,
    ),
  getPublishPostUser: (postId: number, jobUserId: number) =>
    get(
      "/post/publishPost/getPostUser",
      { postId, jobUserId },
      read(RecruitInterviewPositionModel, { from: "data.data" }),
      toastFailure,
    ),
  savePublishPost: (details: PostDetails) => post("/post/publishPost/save", details, read(PublishedPost), toastFailure),
  /** With `mayClose` false an open post isn't changed if it had to close until it is reviewed: the answer tells. */
  updatePublishPost: (details: PostDetails & { id: number | null; mayClose?: boolean }) =>
    post("/post/publishPost/update", details, read(PublishedPost), toastFailure),
  openPost: (bossUserId: number | null, postId: number | null) =>
    post("/post/publishPost/up", { bossUserId, postId }, raw, toastFailure),
  closePost: (bossUserId: number | null, postId: number | null) =>
    post("/post/publishPost/over", { bossUserId, postId }, raw, toastFailure),
};
