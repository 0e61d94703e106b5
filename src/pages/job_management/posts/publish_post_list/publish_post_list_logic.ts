/*
 * Keeps the recruiter's posts in four paged lists, one for each tab, and renews them when
 * something changes. Events from this app and notices from the backend both lead to the same
 * silent refresh. Reopening a post changes no list directly: it fires the event, and the refresh
 * brings the new state.
 */
import { makeAutoObservable } from "mobx";
import { EventBusController, UpdateOwnPostsEvent } from "@/common/event_model";
import { followNotices } from "@/controller/follow_notices";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import type { PublishPostManagerListModelRows } from "@/model/recruit_talent/publish_post_manager_list_model";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";
import { pageOf } from "@/net/list_reply";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { PostStatus } from "@/shared/codes";

/**
 * The request doesn't carry this size, so it has to match the number of rows the backend puts on a
 * page.
 */
const PAGE_SIZE = 20;

/**
 * A null status asks for posts in any state. Pages count from 1: with a total of 45, page 2
 * reaches 40 and more follows, while page 3 reaches 60 and is the last. Without a total the first
 * page is the last.
 */
const postsIn = (status: PostStatus | null) =>
  new PagedList<PublishPostManagerListModelRows>(
    (page) =>
      pageOf(PostApi.getPublistPostManagerList(status, page), ({ rows, total }) => ({
        rows,
        last: page * PAGE_SIZE >= (total ?? 0),
      })),
    ({ id }) => id,
  );

/** The recruiter's own posts, by their state. */
export class PublishPostListLogic implements Logic {
  page!: PageOf<"/job_management/talent/publish_post_list">;
  index = 0;
  readonly tabs = [
    { title: "全部", posts: postsIn(null) },
    { title: "开放中", posts: postsIn(PostStatus.OPEN) },
    { title: "审核失败", posts: postsIn(PostStatus.REVIE_FAILD) },
    { title: "已关闭", posts: postsIn(PostStatus.CLOSED) },
  ] as const;

  constructor() {
    makeAutoObservable(this, { page: false, tabs: false, reopen: false }, { autoBind: true });
  }

  onInit() {
    const renew = () => {
      // A change of status moves a post from one tab to another, so the lists are renewed
      // together, not just the visible one.
      for (const { posts } of this.tabs) void posts.refreshSilently();
    };
    this.page.whileOpen(
      EventBusController.eventBus.on(UpdateOwnPostsEvent, renew),
      // The reviewers say in a notice what they have refused.
      followNotices(renew),
    );
  }

  /** Whoever has published a post finds it on top. */
  onUncovered(news: unknown) {
    // The news is what the page above left behind; other results leave tab and lists alone.
    if (news !== "published") return;
    this.index = 0;
    void this.tabs[0].posts.restart();
  }

  /** Opens a paused post again. */
  readonly reopen = new Task(
    async (ask, { id }: PublishPostManagerListModelRows) => {
      await ask(granted(PostApi.openPost(find(ProfileController).userInfo?.userId ?? null, id)));
      // Fired after the grant, so a refused call that throws renews nothing.
      EventBusController.eventBus.fire(new UpdateOwnPostsEvent());
    },
    { busy: "" },
  );

  toPublishPostInfo = (post: PublishPostManagerListModelRows) => void RecruiterNavigator.toTalentPublishPostInfo(post);
  toPublishPostAdd = () => void navigator.open("/job_management/publish_post", 1);
}
