/*
 * Loads one company, its post types and its posts, and keeps them in step with what the user picks
 * and with events from other pages. The posts depend on `filter`: picking a type, submitting a
 * title or closing a search replaces it and restarts the list. Collecting takes a detour: the
 * server is told first, then an event goes out, and each open page of that company, this one
 * included, updates itself from it. onInit sets up the listeners before it starts the loads.
 */
import { makeAutoObservable, observableRef } from "mobx";
import { EventBusController, UpdateCompanyCollectEvent } from "@/common/event_model";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import type { CompanyDetailModel } from "@/model/company_detail_model";
import type { PostInfoModel } from "@/model/post_info_model";
import { PostTypeModel } from "@/model/post_type_model";
import { granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { PostApi } from "@/net/apis/post_api";
import { pageOf } from "@/net/list_reply";
import { CollectType } from "@/shared/codes";
import { followPosts } from "@/widgets/posts/follow_posts";

/**
 * Id 0 is also the category `filter` starts with, so this entry stands for the unsifted list.
 */
export const ALL = new PostTypeModel({ id: 0, name: "全部" });

/** One company and its open posts. */
export class CompanyDetailLogic implements Logic {
  page!: PageOf<"/CompanyDetailPage">;
  readonly company = new Loaded(() => granted(CompanyApi.getCompanyInfo(this.corporationId)));
  /** What the posts can be sifted by. */
  readonly postTypes = new Loaded(async () => [
    ALL,
    ...(await granted(CompanyApi.getPostTypeList(this.corporationId))),
  ]);
  /** What the posts are asked for by. */
  filter = { category: 0, title: "" };
  /** How many posts match it; null until a first page has come. */
  postNum: number | null = null;
  showSearch = false;
  searchText = "";

  readonly posts = new PagedList<PostInfoModel>(
    (page) => this.getPosts(page),
    (post) => post.id,
  );

  /** What the server has taken counts, also when the page has closed meanwhile. */
  readonly onTapColl = new Task(async () => {
    const { corporationId, detailModel } = this;
    // Without the model the present status is unknown, so there is nothing to turn round.
    if (!detailModel) return;
    const status = detailModel.collectStatus ? 0 : 1;
    // A refusal ends the task here, so no event goes out and the pages keep their old status.
    await granted(CorrelationApi.saveCollected(status, CollectType.company, { corporationId }));
    EventBusController.eventBus.fire(new UpdateCompanyCollectEvent(corporationId, status, detailModel));
    void find(ProfileController).getMyPageInfo();
  });

  constructor() {
    // `filter` is held by reference and replaced whole, never changed in place; getPosts tells an
    // old request from the present one by that.
    makeAutoObservable(this, { page: false, filter: observableRef }, { autoBind: true });
  }

  onInit() {
    // The same company may stand open twice.
    const followCompany = EventBusController.eventBus.on(UpdateCompanyCollectEvent, (event) => {
      const { detailModel } = this;
      // Events for other companies are passed over, as are those that come before this company has
      // loaded.
      if (detailModel && event.corporationId === this.corporationId)
        this.company.set(detailModel.with({ collectStatus: event.collectStatus }));
    });
    this.page.whileOpen(followCompany, followPosts(this.posts));
    void this.company.load();
    void this.postTypes.load();
    void this.posts.refresh();
  }

  get corporationId(): number {
    return this.page.args.corporationId ?? 0;
  }

  get detailModel(): CompanyDetailModel | null {
    return this.company.value;
  }

  selectType(category: number) {
    void this.postTypes.load();
    this.ask({ ...this.filter, category });
  }

  toggleShowSearch() {
    if (this.showSearch) this.closeSearch();
    else this.showSearch = true;
  }

  /** The title that was searched for goes with the search. */
  closeSearch() {
    this.showSearch = false;
    this.searchText = "";
    // Text that was typed but never submitted hasn't changed the list, so closing then costs no
    // request.
    if (this.filter.title !== "") this.ask({ ...this.filter, title: "" });
  }

  onSubmitted(title: string) {
    this.ask({ ...this.filter, title });
  }

  private ask(filter: typeof this.filter) {
    // Must come before the restart, because getPosts reads the filter when it is called.
    this.filter = filter;
    void this.posts.restart();
  }

  private getPosts(pageNum: number) {
    // Remembers the filter this request was made with. If another has replaced it by the time the
    // reply comes, the count is left alone.
    const { filter, corporationId } = this;
    return pageOf(PostApi.getCompanyPostList({ corporationId, pageNum, ...filter }), ({ records, total, size }) => {
      if (filter === this.filter) this.postNum = total ?? 0;
      // With 45 posts in pages of 20, page 2 gives 40 >= 45, so there is more; page 3 gives 60 and
      // is the last. Without a total the first page is the last.
      return { rows: records, last: pageNum * (size ?? 0) >= (total ?? 0), total };
    });
  }
}
