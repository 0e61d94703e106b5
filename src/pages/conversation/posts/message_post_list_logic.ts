import { PagedList, type PageReply } from "@/core/paged_list";
import type { PostInfoModel } from "@/model/post_info_model";
import { AppNavigator } from "@/routes/app_navigator";
import type { InappropriateType } from "@/shared/codes";
import { inappropriatePost } from "@/widgets/posts/inappropriate_post";

/** Posts in the job seeker's message tab; each can be opened, and waved away for a reason. */
export class MessagePostListLogic {
  readonly posts: PagedList<PostInfoModel>;
  readonly showInappropriateDialog;

  constructor(
    load: (page: number) => Promise<PageReply<PostInfoModel>>,
    /** What is waved away: the post, or its recruiter. */
    type: InappropriateType,
    /** Every list that may hold the same posts. */
    lists?: Pick<PagedList<PostInfoModel>, "update">,
  ) {
    this.posts = new PagedList<PostInfoModel>(load, ({ id }) => id);
    this.showInappropriateDialog = inappropriatePost(type, lists ?? this.posts);
  }

  toPostDetail = (post: PostInfoModel) => void AppNavigator.toPostDetail(post);
}
