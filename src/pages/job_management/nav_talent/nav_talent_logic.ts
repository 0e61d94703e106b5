import { makeAutoObservable, observableRef, reaction, when } from "mobx";
import { UpdateOwnPostsEvent } from "@/common/event_model";
import { StorageManager } from "@/common/storage";
import { EventBusController } from "@/controller/event_bus_controller";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import type { ListByScoreModelList } from "@/model/recruit_talent/list_by_score_model";
import type { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";
import { SystemDictApi } from "@/net/apis/system_dict_api";
import { followResumes, followTalents } from "../talents/talent_actions";
import { TalentFeed } from "../talents/talent_feed";

/** The recruiter's first tab: the talents for each of their open posts, and the post that is looked at. */
export class NavTalentLogic implements Logic {
  page!: Layer;
  readonly posts = new Loaded(() => granted(PostApi.getListByUserIdSort()));
  /** In the order of the posts. */
  feeds: readonly TalentFeed[] = [];
  current: TalentFeed | null = null;
  /** What has been done about violations lately; empty when there is nothing, or nobody wants to know. */
  noticeText = "";

  constructor() {
    makeAutoObservable(this, { page: false, feeds: observableRef, current: observableRef }, { autoBind: true });
  }

  onInit() {
    const update = (change: (talent: ListByScoreModelList) => ListByScoreModelList | null) => {
      for (const { talents } of this.feeds) talents.update(change);
    };
    this.page.whileOpen(
      reaction(() => this.posts.value, this.follow),
      EventBusController.eventBus.on(UpdateOwnPostsEvent, this.posts.load),
      followTalents({ update }),
      followResumes(() => this.feeds.map(({ talents }) => talents)),
      when(
        () => !!this.current?.talents.rows.length,
        () => navigator.prepare("/job_management/talent/position_info"), // now it can be tapped
      ),
    );
    if (StorageManager.isShowNoticeViolation()) void this.getNoticeViolation();
  }

  /** Position of the chosen post. */
  get index(): number {
    return this.current ? this.feeds.indexOf(this.current) : 0;
  }
  set index(index: number) {
    this.current = this.feeds[index] ?? null;
  }

  closeMarqueeView() {
    this.noticeText = "";
    StorageManager.setShowNoticeViolation(false);
  }

  jumpToCityList = () => void navigator.open("/city_list", true);
  publish = () => void navigator.open("/job_management/publish_post", 2);

  /** A feed belongs to its post: it keeps its rows, order and filter wherever that one stands now, and goes with it. */
  private follow(posts: readonly ListByUserIdSort[] | null) {
    const { index } = this;
    this.feeds = (posts ?? []).map((post) => {
      const feed = this.feeds.find((known) => known.post.id === post.id) ?? new TalentFeed(post);
      feed.post = post;
      return feed;
    });
    if (!this.current || !this.feeds.includes(this.current)) this.index = Math.min(index, this.feeds.length - 1);
  }

  private async getNoticeViolation() {
    const reply = await SystemDictApi.getNoticeViolation().catch(() => null);
    this.noticeText = (reply?.responseData ?? [])
      .map(({ phone, reason, result }) => `尾号 ${phone ?? ""} 因 ${reason ?? ""} 被 ${result ?? ""}     `)
      .join("");
  }
}
