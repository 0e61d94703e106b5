/*
 * Keeps one `RecruitmentListWidgetLogic` for each job expectation and knows which is chosen. The
 * list of expectations belongs to `ResumeController`; when it changes, `follow` matches the feeds
 * to it and, where needed, `choose` picks one, which loads its first posts. Events from outside,
 * such as a found location, changed posts or shielded companies, are wired up in `onInit` and
 * handed on to the feeds. `page` has to be set before `onInit` runs.
 */
import { makeAutoObservable, observableRef, reaction, when } from "mobx";
import { AMapService } from "@/controller/amap_service";
import { followOwnRecord } from "@/controller/follow_own_record";
import { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find, navigator } from "@/core/navigator";
import type { JobExpectationModel } from "@/model/job_expectation_model";
import type { PostInfoModel } from "@/model/post_info_model";
import { ApiResponse, NotGranted } from "@/net/api_response";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { device } from "@/platform/device/device";
import { AppNavigator } from "@/routes/app_navigator";
import { InappropriateType } from "@/shared/codes";
import { JobFilterDialog } from "@/widgets/filter/job_filter";
import { followAvoided, followPosts } from "@/widgets/posts/follow_posts";
import { inappropriatePost } from "@/widgets/posts/inappropriate_post";
import { HomeFilterTabType, RecruitmentListWidgetLogic } from "./recruitment_list_widget_logic";

/** The job seeker's first tab: one feed for each job expectation, and the one that is looked at. */
export class RecruitmentListLogic implements Logic {
  page!: Layer;
  /**
   * The order must match `HomeFilterTabType`, since the index of a label is passed on as the type.
   */
  readonly subFilterTabs = ["全部", "附近", "最新", "红包岗"];
  /** In the order of the expectations. */
  feeds: readonly RecruitmentListWidgetLogic[] = [];
  /**
   * Either null or one of `feeds`; `follow` restores this after the list has changed.
   */
  current: RecruitmentListWidgetLogic | null = null;
  /** What arrives is taken over by `follow`. */
  readonly expectations = new Loaded<readonly JobExpectationModel[]>(async () => {
    // The loader yields no list of its own: it ends in `NotGranted` even after a request that went
    // well, so a value gets in through `expectations.set` in `follow`.
    await find(ResumeController).getJobExpectationList();
    throw new NotGranted(new ApiResponse());
  });

  constructor() {
    // `feeds` is observed by reference, so it must be replaced as a whole; a push into the array
    // would go unnoticed. `autoBind` lets methods such as `follow` and `switchSubFilterTab` be
    // passed on bare.
    makeAutoObservable(this, { page: false, feeds: observableRef }, { autoBind: true });
  }

  onInit() {
    const profile = find(ProfileController);
    const own = find(ResumeController);
    // These reactions wait for a change and don't run on being set up, which is why a list that is
    // already there is taken over by hand below. The location is watched as known or unknown, so
    // mere movement doesn't call `locate`.
    this.page.whileOpen(
      reaction(() => own.jobExpectationList, this.follow),
      reaction(
        () => profile.location !== null,
        () => {
          for (const feed of this.feeds) feed.locate();
        },
      ),
      device.onInSight(() => void find(AMapService).renew()),
      followPosts({ update: this.updatePosts }),
      followAvoided(() => {
        for (const { posts } of this.feeds) void posts.refreshSilently();
      }),
      followOwnRecord(this.leaveOutShielded),
      when(
        () => !!this.current?.posts.rows.length,
        () => navigator.preload("/PostDetailPage"), // now it can be tapped
      ),
    );
    if (own.jobExpectationList.length > 0) this.follow(own.jobExpectationList);
    else void this.expectations.load();
  }

  /** Position of the chosen expectation. */
  get currentJobExpIndex(): number {
    return this.current ? this.feeds.indexOf(this.current) : 0;
  }
  /**
   * An index without a feed chooses none: with two feeds, 2 gives null.
   */
  set currentJobExpIndex(index: number) {
    this.choose(this.feeds[index] ?? null);
  }

  /** Another tap on "nearby" asks what is near now. */
  async switchSubFilterTab(type: number) {
    // With NEWEST chosen, a second tap on it stops here, while one on NEAR goes through and
    // restarts the list.
    if (type !== this.current?.filterType || type === HomeFilterTabType.NEAR)
      await this.current?.switchFilterType(type);
  }

  async showFilter() {
    // Held across the wait for the dialog, so that the filter reaches the feed it was opened for
    // even if another has been chosen meanwhile.
    const feed = this.current;
    if (!feed) return;
    const filter = await JobFilterDialog.show(feed.jobFilterSelectModel, { sideline: feed.expectation.jobType ?? 0 });
    if (filter) await feed.switchFilter(filter);
  }

  /**
   * Field initialisers run before the constructor body binds the methods, so the arrow looks up
   * `updatePosts` at the time of the call.
   */
  readonly showInappropriateDialog = inappropriatePost(InappropriateType.post, {
    update: (change) => this.updatePosts(change),
  });

  toPostDetail = (post: PostInfoModel) => void AppNavigator.toPostDetail(post);
  jumpToSearch = () => void navigator.open("/jobhunter/home/job_company_search");
  jumpToJobExpManager = () => void navigator.open("/jobhunter/job_expect/job_expect_manager");
  jumpToCityList = () => void navigator.open("/city_list");

  /** A feed belongs to its expectation: it keeps its sub-tab and filter wherever that one stands now, and goes with it. */
  private follow(expectations: JobExpectationModel[]) {
    if (!find(ProfileController).isLogin) return; // signed out: the page leaves as it is
    this.expectations.set(expectations);
    // Feeds are matched by expectation id. Going from ids 1, 2 to 2, 3 keeps the feed of 2 with
    // its posts, creates one for 3 and drops that of 1. A new feed loads nothing until it is
    // chosen.
    this.feeds = expectations.map((expectation) => {
      const feed = this.feeds.find((known) => known.expectation.id === expectation.id);
      feed?.follow(expectation);
      return feed ?? new RecruitmentListWidgetLogic(expectation);
    });
    // A mere change of order keeps the choice, as the feed object is the same. If the chosen one
    // is gone, the first takes its place, or null when none are left.
    if (!this.current || !this.feeds.includes(this.current)) this.choose(this.feeds[0] ?? null);
  }

  /** Another phone of the user's may have shielded companies. */
  private async leaveOutShielded() {
    const { responseData } = await CorrelationApi.getShieldCorporationList();
    // A reply without data gives an empty set, and then no post is left out.
    const shielded = new Set(responseData?.map(({ corporationId }) => corporationId));
    this.updatePosts((post) => (post.corporationId !== null && shielded.has(post.corporationId) ? null : post));
  }

  /**
   * Choosing the same feed again does nothing. Otherwise `show` loads posts just for a feed that
   * is still idle, while the new-post status is asked for at each change.
   */
  private choose(feed: RecruitmentListWidgetLogic | null) {
    if (feed === this.current) return;
    this.current = feed;
    feed?.show();
    void feed?.updateNewStatus();
  }

  /** One post can stand in several feeds. */
  private updatePosts(change: (post: PostInfoModel) => PostInfoModel | null) {
    for (const feed of this.feeds) feed.posts.update(change);
  }
}
