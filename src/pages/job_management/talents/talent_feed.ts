import { makeAutoObservable, observableRef } from "mobx";
import { PagedList } from "@/core/paged_list";
import { answerOf } from "@/core/prefetch";
import { Task } from "@/core/task";
import { PostFilterSelectModel } from "@/model/post_filter_select_model";
import type { ListByScoreModelList } from "@/model/recruit_talent/list_by_score_model";
import type { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { ListByScoreRequest } from "@/model/request_model/list_by_score_request";
import { ResumeApi } from "@/net/apis/resume_api";
import { listPageOf } from "@/net/list_reply";
import { countOf, type FilterField, filterTitle } from "@/widgets/filter/filter_choices";
import { showFilter } from "@/widgets/filter/job_filter";
import { PostListBottomSheet } from "@/widgets/posts/choose_own_post";

const GROUPS: FilterField[] = ["experience", "education", "salary", "jobWantedStatus"];

/** What talents are sifted by; null when nothing was chosen. */
export const chooseFilter = (filter: PostFilterSelectModel) => showFilter(filter, GROUPS);

type Wishes = Partial<Pick<ListByScoreRequest, "search" | "key" | "latest" | "activity">>;

/**
 * The talents found for one of the recruiter's posts, and what they were asked for with; `TalentList` is its view. The talent tab
 * has one for each open post, the search has one of its own.
 */
export class TalentFeed {
  readonly talents = new PagedList<ListByScoreModelList>(
    (page) => listPageOf(answerOf(ResumeApi.getListByScore, this.request(page))),
    ({ id }) => id,
  );

  constructor(
    public post: ListByUserIdSort,
    public wishes: Wishes = {},
    public filter = new PostFilterSelectModel(),
  ) {
    makeAutoObservable(
      this,
      { post: observableRef, wishes: observableRef, filter: observableRef, request: false },
      { autoBind: true },
    );
  }

  /** Another order or keyword. */
  async ask(wishes: Wishes) {
    this.wishes = { ...this.wishes, ...wishes };
    await this.talents.restart();
  }

  async askFor(post: ListByUserIdSort) {
    this.post = post;
    await this.talents.restart();
  }

  readonly choosePost = new Task(async (ask) => {
    const post = await ask(PostListBottomSheet.show(this.post.id));
    if (post) await this.askFor(post);
  });

  /** Whoever a search finds may not be recognised before a chat with them has begun, or was paid for. */
  isMasked({ isFirstChat }: ListByScoreModelList): boolean {
    return this.wishes.search === true && isFirstChat === true;
  }

  get isSifted(): boolean {
    return countOf(this.filter, GROUPS) > 0;
  }

  get filterTitle(): string {
    return filterTitle(this.filter, GROUPS);
  }

  async showFilter() {
    const filter = await chooseFilter(this.filter);
    if (filter) await this.sift(filter);
  }

  async sift(filter = new PostFilterSelectModel()) {
    this.filter = filter;
    await this.talents.restart();
  }

  request(pageNum: number) {
    return new ListByScoreRequest({
      ...this.wishes,
      ...this.filter.talentWishes,
      postId: this.post.id ?? 0,
      pageNum,
    });
  }
}
