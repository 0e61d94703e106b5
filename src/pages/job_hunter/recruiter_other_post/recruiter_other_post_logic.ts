import { makeAutoObservable } from "mobx";
import type { Layer, Logic } from "@/core/layer";
import { PagedList, type PageReply } from "@/core/paged_list";
import { PostInfoModel } from "@/model/post_info_model";
import { PostApi } from "@/net/apis/post_api";
import { AppNavigator } from "@/routes/app_navigator";
import { followPosts } from "@/widgets/posts/follow_posts";

/** What else a recruiter is looking for people for. */
export class RecruiterOtherPostLogic implements Logic {
  page!: Layer;
  readonly postList = new PagedList<PostInfoModel>(
    () => this.getPostList(),
    (post) => post.id,
  );
  private endFollowing = () => {};

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    this.endFollowing = followPosts(this.postList);
    void this.postList.refresh();
  }

  onClose() {
    this.endFollowing();
  }

  /** The post that was handed in: it names the recruiter. */
  get postInfo(): PostInfoModel {
    return this.page.argument<PostInfoModel>("postInfo") ?? new PostInfoModel();
  }

  private async getPostList(): Promise<PageReply<PostInfoModel>> {
    const reply = await PostApi.getRecruiterActiveList(this.postInfo.belonger ?? 0);
    return reply.isSuccess ? { rows: reply.responseData ?? [], last: true } : { failed: reply.msg ?? "" };
  }

  jumpPostDetail(post: PostInfoModel) {
    void AppNavigator.toPostDetail(post);
  }
}
