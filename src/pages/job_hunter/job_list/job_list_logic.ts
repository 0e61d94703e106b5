import { makeAutoObservable, observableRef } from "mobx";
import { EventBusController, JobListSelectEvent } from "@/common/event_model";
import type { Logic, PageOf } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import { type JobListSubListSubList, JobModel } from "@/model/job_model";
import { SystemDictApi } from "@/net/apis/system_dict_api";
import { wholeList } from "@/net/list_reply";
import { VelmoraLoading } from "@/widgets/velmora_loading";

/** Chooses one post category out of three levels. The choice goes out as a `JobListSelectEvent`. */
export class JobListLogic implements Logic {
  page!: PageOf<"/jobhunter/job_list">;
  /** The whole tree comes at once. */
  readonly jobList = new PagedList<JobModel>(async () => {
    const reply = await wholeList(SystemDictApi.getDictPosts());
    if ("rows" in reply) this.configLastSelData(reply.rows);
    return reply;
  });
  /** The entry of the first level whose categories are shown. */
  selSortIndex = 0;
  selJobModel: JobListSubListSubList | null = null;

  constructor() {
    makeAutoObservable(this, { page: false, selJobModel: observableRef }, { autoBind: true });
  }

  onInit() {
    void this.getJobList();
  }

  getJobList() {
    return VelmoraLoading.during(this.jobList.refresh(), "", { dismissOnTap: true });
  }

  get shownJob(): JobModel {
    return this.jobList.rows[this.selSortIndex] ?? new JobModel();
  }

  switchJobSort(index: number) {
    this.selSortIndex = index;
    this.selJobModel = null;
  }

  /** A second tap on the chosen category takes the choice back, and the page stays for another one. */
  switchJob(job: JobListSubListSubList) {
    const isTakenBack = job === this.selJobModel;
    this.selJobModel = isTakenBack ? null : job;
    EventBusController.eventBus.fire(new JobListSelectEvent(this.selJobModel ?? { code: null, name: null }));
    if (!isTakenBack) this.page.close();
  }

  /** Without the tree there is nothing to search in: it is asked for again. */
  onTapSearch() {
    const sourceJobList = this.jobList.rows;
    if (sourceJobList.length === 0) void this.getJobList();
    else void navigator.open("/jobhunter/job_list/job_search", { sourceJobList });
  }

  /** Shows what the opener holds; the first one when a category stands in several places. */
  private configLastSelData(jobs: readonly JobModel[]) {
    const lastSelPostId = this.page.args.lastSelPostId;
    if (lastSelPostId === undefined) return;
    for (const [index, { subList }] of jobs.entries()) {
      const job = subList?.flatMap((group) => group.subList ?? []).find(({ code }) => code === lastSelPostId);
      if (!job) continue;
      this.selSortIndex = index;
      this.selJobModel = job;
      return;
    }
  }
}
