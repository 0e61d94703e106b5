/*
 * Holds the state of a search: the keyword, the filter, the chosen tab and one list each for posts
 * and companies. A keyword from the page's arguments or the search bar goes through show, which
 * empties both lists and loads the one in sight; the other waits until its tab is chosen. A new
 * filter or area restarts the posts alone, since companies are searched by the keyword only. Both
 * lists read the fields at the moment they ask, so a field has to be set before its list is
 * loaded.
 */
import { makeAutoObservable, reaction } from "mobx";
import { EventBusController, UpdateSearchHistoryEvent } from "@/common/event_model";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import type { CompanyModel } from "@/model/company_model";
import { PostFilterSelectModel } from "@/model/post_filter_select_model";
import type { PostInfoModel } from "@/model/post_info_model";
import { CompanyApi } from "@/net/apis/company_api";
import { PostApi } from "@/net/apis/post_api";
import { listIn, pageOf, wholeList } from "@/net/list_reply";
import { AppNavigator } from "@/routes/app_navigator";
import { countOf, filterTitle, postGroups } from "@/widgets/filter/filter_choices";
import { JobFilterDialog } from "@/widgets/filter/job_filter";
import { followAvoided, followPosts } from "@/widgets/posts/follow_posts";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { Suggestions } from "../job_company_search/suggestions";

/** The posts and the companies that a keyword finds. */
export class PostSearchResultLogic implements Logic {
  /**
   * Set from outside after construction, so the constructor cannot use it; onInit is the first to
   * need it.
   */
  page!: PageOf<"/jobhunter/home/post_search_result">;
  readonly tabs = ["职位", "公司"];
  readonly suggestions = new Suggestions();
  /** What the results were asked for with; the field may hold something newer. */
  key = "";
  filter = new PostFilterSelectModel();
  /** A search answers with all that it has found. */
  readonly postList = new PagedList<PostInfoModel>(
    () => pageOf(PostApi.getListBySearch(this.request), (page) => ({ ...listIn(page), last: true })),
    ({ id }) => id,
  );
  /**
   * A company without an id stands for itself as its own key, so that two such companies are not
   * taken for one.
   */
  readonly companyList = new PagedList<CompanyModel>(
    () => wholeList(CompanyApi.searchByPost(this.key)),
    (company) => company.corporationId ?? company,
  );
  private index = 0;

  /**
   * autoBind lets the view pass search or showFilter on as bare functions. The request is left out
   * of mobx and is put together anew each time it is read.
   */
  constructor() {
    makeAutoObservable<this, "request">(this, { page: false, request: false }, { autoBind: true });
  }

  onInit() {
    // The reaction does not run for the area that is there at the start, so the first load comes
    // from show below.
    this.page.whileOpen(
      followPosts(this.postList),
      followAvoided(() => void this.postList.refreshSilently()),
      reaction(() => this.areaId, this.postList.restart),
    );
    this.show(this.page.args.key ?? "");
  }

  get tabIndex(): number {
    return this.index;
  }
  /** A tab is loaded anew when it comes to sight; what it showed stays meanwhile. */
  set tabIndex(index: number) {
    // A tap on the open tab, say 0 while index is 0, loads nothing.
    if (index === this.index) return;
    this.index = index;
    void this.refresh();
  }

  search(keyword: string) {
    this.show(keyword);
    EventBusController.eventBus.fire(new UpdateSearchHistoryEvent(keyword));
  }

  async showFilter() {
    // A sheet that is dismissed gives null, and the old filter and rows stay.
    const filter = await JobFilterDialog.show(this.filter);
    if (filter) await this.sift(filter);
  }

  async sift(filter = new PostFilterSelectModel()) {
    this.filter = filter;
    await this.postList.restart();
  }

  get isSifted(): boolean {
    return countOf(this.filter, postGroups()) > 0;
  }

  get filterTitle(): string {
    return filterTitle(this.filter, postGroups());
  }

  jumpToCityList = () => void navigator.open("/city_list");
  jumpPostDetail = (post: PostInfoModel) => void AppNavigator.toPostDetail(post);
  jumpCompanyDetail = (company: CompanyModel) => void AppNavigator.toCompanyDetail(company.corporationId ?? 0, company);

  /**
   * The key is set before refresh, as the lists read it when they ask. Both lists are emptied, or
   * the hidden tab would still hold rows of the old keyword when it is opened.
   */
  private show(keyword: string) {
    this.suggestions.clear();
    this.suggestions.text = keyword;
    this.key = keyword;
    this.postList.clear();
    this.companyList.clear();
    void this.refresh();
  }

  private async refresh() {
    // The list is picked before the wait, so a change of tab meanwhile does not mix up whose
    // message is told.
    const list = this.index === 0 ? this.postList : this.companyList;
    await list.refresh();
    // With no rows the list's own view has room for the failure; with rows kept, a toast has to
    // tell it.
    if (list.rows.length > 0 && list.message) VelmoraToast.show(list.message);
  }

  /** The smallest area that the city picker holds. */
  private get areaId(): number | null {
    // With no area chosen, at(-1) gives undefined, which is sent as null.
    return find(ProfileController).homeSelectArea.at(-1)?.id ?? null;
  }

  private get request() {
    // The area and the key stand last, so they win over wishes of the same name.
    return { ...this.filter.postWishes, areaId: this.areaId, key: this.key };
  }
}
