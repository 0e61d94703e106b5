import { makeAutoObservable, observableRef } from "mobx";
import { isElsewhere } from "@/actions/distance";
import { AMapService, PLACE_UNKNOWN } from "@/controller/amap_service";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { PagedList, type PageReply } from "@/core/paged_list";
import { answerOf } from "@/core/prefetch";
import type { AMapLocationModel } from "@/model/amap_location_model";
import type { JobExpectationModel } from "@/model/job_expectation_model";
import { PostFilterSelectModel } from "@/model/post_filter_select_model";
import type { PostInfoModel } from "@/model/post_info_model";
import { HomeListRequest } from "@/model/request_model/home_list_request";
import { PostApi } from "@/net/apis/post_api";
import { listPageOf } from "@/net/list_reply";
import { countOf, filterTitle, postGroups } from "@/widgets/filter/filter_choices";
import { NewPostStatusLogic } from "@/widgets/posts/new_post_status";

/** The sub-tabs, in their order. */
export enum HomeFilterTabType {
  ALL,
  NEAR,
  NEWEST,
  RED,
}

const PAGE_SIZE = 10;

/** The feed of one job expectation: its posts, and the sub-tab and filter that they were asked for with. */
export class RecruitmentListWidgetLogic {
  filterType = HomeFilterTabType.ALL;
  jobFilterSelectModel = new PostFilterSelectModel();
  readonly posts = new PagedList<PostInfoModel>(
    (page) => this.load(page),
    (post) => post.id,
  );
  readonly newPosts = new NewPostStatusLogic();
  /** Where the phone was when the first of these posts were asked for. */
  private askedFrom: AMapLocationModel | null = null;

  constructor(public expectation: JobExpectationModel) {
    makeAutoObservable<this, "askedFrom">(this, { askedFrom: observableRef }, { autoBind: true });
  }

  get postId(): number {
    return this.expectation.postId ?? 0;
  }

  get isSifted(): boolean {
    return countOf(this.jobFilterSelectModel, this.groups) > 0;
  }

  get filterTitle(): string {
    return filterTitle(this.jobFilterSelectModel, this.groups);
  }

  private get groups() {
    return postGroups(this.expectation.jobType);
  }

  /** Loads the first posts when the feed first comes into sight. */
  show() {
    if (this.posts.state === "idle") void this.posts.refresh();
  }

  async switchFilterType(type: HomeFilterTabType) {
    this.filterType = type;
    this.askWhere();
    await this.restart();
  }

  /** Near posts are those of now: the known place serves until the phone has found the new one. */
  askWhere() {
    if (this.filterType === HomeFilterTabType.NEAR) find(AMapService).wanted();
  }

  /** The user has moved on, and the nearest posts are others. */
  get isOutdated(): boolean {
    return this.filterType === HomeFilterTabType.NEAR && isElsewhere(find(ProfileController).location, this.askedFrom);
  }

  async switchFilter(filter = new PostFilterSelectModel()) {
    this.jobFilterSelectModel = filter;
    await this.restart();
  }

  /** The expectations have been loaded again. Whoever has read on in an unchanged one keeps their place. */
  follow(expectation: JobExpectationModel) {
    const before = this.expectation;
    this.expectation = expectation;
    const { state, isRefreshing, rows, refresh } = this.posts;
    if (expectation === before || state === "idle") return;
    if (JSON.stringify(expectation) !== JSON.stringify(before)) void this.restart();
    else if (state !== "failed" && !isRefreshing && rows.length <= PAGE_SIZE) void refresh();
  }

  /** The phone has found out where it is after all. */
  locate() {
    if (this.filterType === HomeFilterTabType.NEAR && this.posts.state === "failed") void this.restart();
  }

  updateNewStatus(): Promise<void> {
    return this.newPosts.getNewStatus(this.postId, this.expectation.isPartTime);
  }

  private async restart() {
    await this.posts.restart();
    await this.updateNewStatus();
  }

  /** Near posts wait until the phone knows where it is. */
  private async load(page: number): Promise<PageReply<PostInfoModel>> {
    const needsPlace = this.filterType === HomeFilterTabType.NEAR;
    if (needsPlace && !(await find(AMapService).lastKnown())) return { failed: PLACE_UNKNOWN };
    return listPageOf(answerOf(PostApi.getListByHome, this.request(page)));
  }

  request(pageNum: number): HomeListRequest {
    if (pageNum === 1) this.askedFrom = find(ProfileController).location;
    const location = this.askedFrom;
    const wishes = this.jobFilterSelectModel.postWishes;
    return new HomeListRequest({
      ...wishes,
      latest: this.filterType === HomeFilterTabType.NEWEST,
      latitude: location?.latitude,
      longitude: location?.longitude,
      nearBy: this.filterType === HomeFilterTabType.NEAR,
      pageNum,
      pageSize: PAGE_SIZE,
      postId: this.postId,
      red: this.filterType === HomeFilterTabType.RED,
      search: false,
      settlementMethod: this.expectation.isPartTime ? wishes.settlementMethod : null, // else nobody could take it back
      sideline: this.expectation.isPartTime,
    });
  }
}
