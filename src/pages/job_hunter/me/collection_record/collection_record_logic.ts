import { EventBusController, UpdateCompanyCollectEvent, UpdatePostDetailActionEvent } from "@/common/event_model";
import type { Logic, PageOf } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import { CompanyModel } from "@/model/company_model";
import type { PostInfoModel } from "@/model/post_info_model";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { pageOf } from "@/net/list_reply";
import { imClient } from "@/platform/im/im_client";
import { ConversationsUpdated } from "@/platform/im/im_events";

/** The server does not say which page is the last: the one after it is empty. */
const upToEmpty = <T>(rows: readonly T[]) => ({ rows, last: rows.length === 0 });

/** The posts and companies that the job seeker has collected, the latest first. */
export class CollectionRecordLogic implements Logic {
  page!: PageOf<"/jobhunter/me/collection_record">;
  readonly posts = new PagedList<PostInfoModel>(
    (page) => pageOf(CorrelationApi.getCollectedPostList(page), upToEmpty),
    ({ id }) => id,
  );
  readonly companies = new PagedList<CompanyModel>(
    (page) => pageOf(CorrelationApi.getCollectedCorporationList(page), upToEmpty),
    ({ corporationId }) => corporationId,
  );

  onInit() {
    const { eventBus } = EventBusController;
    this.page.whileOpen(
      eventBus.on(UpdatePostDetailActionEvent, this.followPost),
      eventBus.on(UpdateCompanyCollectEvent, this.followCompany),
      imClient.events.on(ConversationsUpdated, ({ read }) => read === null && this.renew()),
    );
  }

  /** Another phone may have collected something. */
  private renew() {
    void this.posts.refreshSilently();
    void this.companies.refreshSilently();
  }

  /** What is given up goes at once, and what is collected, also on a page that was opened from here, comes. */
  private readonly followPost = ({ postId, change, postInfo }: UpdatePostDetailActionEvent) => {
    const isGone = change.collected === 0;
    this.posts.update((post) => (post.id !== postId ? post : isGone ? null : post.with(change)));
    if (change.collected === 1 && postInfo) this.posts.add(postInfo);
  };

  private readonly followCompany = ({ corporationId, collectStatus, companyDetail }: UpdateCompanyCollectEvent) => {
    if (collectStatus !== 1)
      return this.companies.update((company) => (company.corporationId === corporationId ? null : company));
    const { abbreviation: name, logo, scale, financeStage, tradeInfo } = companyDetail;
    this.companies.add(new CompanyModel({ corporationId, name, logo, scale, financeStage, tradeInfo }));
  };
}
