import { makeAutoObservable } from "mobx";
import { EventBusController, JobListSelectEvent } from "@/common/event_model";
import type { Logic, PageOf } from "@/core/layer";
import { navigator } from "@/core/navigator";
import type { JobListSubListSubList } from "@/model/job_model";
import { SearchResultModel } from "@/model/search_result_model";
import { KindSearch } from "@/shared/kind_search";
import { JobListLogic } from "../job_list_logic";

/** For whoever was a soldier or had a business of their own: what they did has no category, and an experience needs one. */
const ANY_OTHER = "其他职位";

/** Finds post categories by what people call them, in the tree that the picker below has loaded. */
export class JobSearchLogic implements Logic {
  page!: PageOf<"/jobhunter/job_list/job_search">;
  keyword = "";

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  private get jobs(): KindSearch<JobListSubListSubList> {
    const groups = this.page.args.sourceJobList.flatMap(({ subList }) => subList ?? []);
    return new KindSearch(groups.flatMap(({ subList }) => subList ?? []));
  }

  search(keyword: string) {
    this.keyword = keyword;
  }

  /** A category that stands in several places is found in each. */
  get resultList(): SearchResultModel<JobListSubListSubList>[] {
    const { jobs } = this;
    const keyword = this.keyword.trim();
    const found = jobs.find(keyword);
    const offered = found.length > 0 || keyword === "" ? found : jobs.calledSo(ANY_OTHER);
    return offered.map((job) => SearchResultModel.from(job, keyword, job.name ?? ""));
  }

  /** Back to whoever opened the picker, which goes first, out of sight. */
  selectJob({ item }: SearchResultModel<JobListSubListSubList>) {
    EventBusController.eventBus.fire(new JobListSelectEvent(item));
    navigator.peek(JobListLogic)?.page.close();
    this.page.close();
  }
}
