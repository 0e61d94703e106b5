import { makeAutoObservable, observableRef, reaction, when } from "mobx";
import { StorageManager } from "@/common/storage";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import { answerOf } from "@/core/prefetch";
import { PostFilterSelectModel } from "@/model/post_filter_select_model";
import type { ListByScoreModelList } from "@/model/recruit_talent/list_by_score_model";
import type { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";
import { SystemDictApi } from "@/net/apis/system_dict_api";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { PostStatus } from "@/shared/codes";
import { OwnPosts } from "../talents/own_posts";
import { followResumes, followTalents } from "../talents/talent_actions";
import { chooseFilter, TalentFeed } from "../talents/talent_feed";

/** The recruiter's first tab: the talents for each of their open posts, and the post that is looked at. */
export class NavTalentLogic implements Logic {
  page!: Layer;
  /** In the order of the posts. */
  feeds: readonly TalentFeed[] = [];
  current: TalentFeed | null = null;
  /** Where no post is open: whether some are only paused. */
  readonly hasPaused = new Loaded(async () => {
    const { rows } = await granted(PostApi.getPublistPostManagerList(PostStatus.CLOSED, 1));
    return rows?.some(({ isPaused }) => isPaused) ?? false;
  });
  /** One for all posts. */
  filter = new PostFilterSelectModel();
  /** What has been done about violations lately; empty when there is nothing, or nobody wants to know. */
  noticeText = "";

  constructor() {
    makeAutoObservable(
      this,
      {
        page: false,
        posts: false,
        hasPaused: false,
        feeds: observableRef,
        current: observableRef,
        filter: observableRef,
      },
      { autoBind: true },
    );
  }

  onInit() {
    const update = (change: (talent: ListByScoreModelList) => ListByScoreModelList | null) => {
      for (const { talents } of this.feeds) talents.update(change);
    };
    this.page.whileOpen(
      reaction(() => this.posts.value, this.follow, { fireImmediately: true }),
      followTalents({ update }),
      followResumes(() => this.feeds.map(({ talents }) => talents)),
      when(
        () => !!this.current?.talents.rows.length,
        () => navigator.preload("/job_management/talent/position_info"), // now it can be tapped
      ),
    );
    if (this.posts.state === "idle") void this.posts.load();
    if (StorageManager.isShowNoticeViolation()) void this.getNoticeViolation();
  }

  get posts() {
    return this.page.use(OwnPosts).list;
  }

  /** Position of the chosen post. Another one begins with its talents in the usual order, and by the filter of now. */
  get index(): number {
    return this.current ? this.feeds.indexOf(this.current) : 0;
  }
  set index(index: number) {
    const feed = this.feeds[index] ?? null;
    if (feed === this.current) return;
    this.current = feed;
    if (!feed) return;
    if (feed.wishes.latest || feed.filter !== this.filter) {
      feed.filter = this.filter;
      void feed.ask({ latest: false });
    } else if (feed.talents.state === "idle") void feed.talents.refresh();
  }

  async showFilter() {
    const filter = await chooseFilter(this.filter);
    if (filter) await this.sift(filter);
  }

  async sift(filter = new PostFilterSelectModel()) {
    this.filter = filter;
    await this.current?.sift(filter);
  }

  /** The new order begins with its first post. */
  async sortPosts() {
    const sorted = await RecruiterNavigator.toTalentPositionSort();
    if (!sorted?.isRefreshTabData) return;
    await when(() => this.posts.state !== "loading");
    this.index = 0;
  }

  closeMarqueeView() {
    this.noticeText = "";
    StorageManager.setShowNoticeViolation(false);
  }

  jumpToCityList = () => void navigator.open("/city_list", true);
  publish = () => void navigator.open("/job_management/publish_post", 2);

  /** A feed belongs to its post: it keeps its rows and order wherever that one stands now, and goes with it. */
  private follow(posts: readonly ListByUserIdSort[] | null) {
    if (posts?.length === 0) void this.hasPaused.restart();
    const { index } = this;
    this.feeds = (posts ?? []).map((post) => {
      const feed = this.feeds.find((known) => known.post.id === post.id) ?? new TalentFeed(post, {}, this.filter);
      feed.post = post;
      return feed;
    });
    if (!this.current || !this.feeds.includes(this.current)) this.index = Math.min(index, this.feeds.length - 1);
  }

  private async getNoticeViolation() {
    const reply = await answerOf(SystemDictApi.getNoticeViolation).catch(() => null);
    this.noticeText = (reply?.responseData ?? [])
      .map(({ phone, reason, result }) => `尾号 ${phone ?? ""} 因 ${reason ?? ""} 被 ${result ?? ""}     `)
      .join("");
  }
}
