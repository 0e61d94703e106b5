/*
 * Loads the active posts of the recruiter named by the post that the page was opened with, and
 * opens the one that is tapped. onInit starts following changes to posts before it asks for the
 * list.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import { PostInfoModel } from "@/model/post_info_model";
import { PostApi } from "@/net/apis/post_api";
import { wholeList } from "@/net/list_reply";
import { AppNavigator } from "@/routes/app_navigator";
import { followPosts } from "@/widgets/posts/follow_posts";

/** What else a recruiter is looking for people for. */
export class RecruiterOtherPostLogic implements Logic {
  page!: PageOf<"/RecruiterOtherPostPage">;
  /**
   * The callback reads postInfo at each load. Here in the initializer page isn't set yet, and
   * reading it would throw.
   */
  readonly postList = new PagedList<PostInfoModel>(
    () => wholeList(PostApi.getRecruiterActiveList(this.postInfo.belonger ?? 0)),
    (post) => post.id,
  );

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    this.page.whileOpen(followPosts(this.postList));
    void this.postList.refresh();
  }

  /** The post that was handed in: it names the recruiter. */
  get postInfo(): PostInfoModel {
    return this.page.args.postInfo ?? new PostInfoModel();
  }

  jumpPostDetail(post: PostInfoModel) {
    void AppNavigator.toPostDetail(post);
  }
}
