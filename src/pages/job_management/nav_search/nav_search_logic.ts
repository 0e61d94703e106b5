import { makeAutoObservable } from "mobx";
import { UpdateOwnPostsEvent } from "@/common/event_model";
import { EventBusController } from "@/controller/event_bus_controller";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import type { HotPostListModel } from "@/model/post_list_model";
import { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { granted } from "@/net/api_response";
import { DictionaryApi } from "@/net/apis/dictionary_api";
import { PostApi } from "@/net/apis/post_api";
import { followResumes, followTalents } from "../talents/talent_actions";
import { TalentFeed } from "../talents/talent_feed";

const anyPost = new ListByUserIdSort({ id: 0, postName: "不限职位" });

/** The recruiter's second tab: the way to the search for talents, and some of them for one post. */
export class NavSearchLogic implements Logic {
  page!: Layer;
  readonly feed = new TalentFeed(anyPost, { search: true });
  /** A page of keywords that many look for; each load brings the next one. */
  readonly hotPosts: Loaded<HotPostListModel | null> = new Loaded(() =>
    granted(DictionaryApi.getHotPost((this.hotPosts.value?.pageNum ?? 0) + 1)),
  );

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    this.page.whileOpen(
      followTalents(this.feed.talents),
      followResumes(() => [this.feed.talents]),
      EventBusController.eventBus.on(UpdateOwnPostsEvent, this.getPositionList),
    );
  }

  /** Whenever the tab comes to sight. */
  onShown() {
    void this.getPositionList();
  }

  /** The chosen post stays as long as it is open; then the first one takes its place. */
  private async getPositionList() {
    const reply = await PostApi.getListByUserIdSort().catch(() => null);
    const isSuccess = reply?.isSuccess ?? false;
    const { feed } = this;
    const posts = reply?.responseData ?? [];
    const post = posts.find(({ id }) => id === feed.post.id) ?? posts[0] ?? anyPost;
    if (feed.talents.state === "idle" || (isSuccess && post.id !== feed.post.id)) await feed.askFor(post);
    else if (isSuccess) feed.post = post;
  }

  search = (key = "") => {
    const { id: postId, postName } = this.feed.post;
    void navigator.open("/job_management/searchViewPage", { postId, postName, key });
  };
}
