import { makeAutoObservable, observableRef } from "mobx";
import { AMapService } from "@/controller/amap_service";
import { ResumeController } from "@/controller/resume_controller";
import { find } from "@/core/navigator";
import type { DefaultModel } from "@/model/default_model";
import type { JobExpectationModel } from "@/model/job_expectation_model";
import { PostFilterSelectModel } from "@/model/post_filter_select_model";
import type { HomeListRequest } from "@/model/request_model/home_list_request";
import { filterTitle, type SingleChoice } from "@/widgets/filter/filter_choices";

/** The groups of the third panel, in their order. */
export const MORE_FILTERS = [
  "salary",
  "experience",
  "scale",
  "financeStage",
  "education",
  "enterpriseNature",
] as const satisfies SingleChoice[];

export type FilterPanel = "distance" | "expectation" | "more";

/** What the map's posts are chosen by. */
export class FilterDialogLogic {
  openPanel: FilterPanel | null = null;
  distance: DefaultModel | null = null;
  expectation: JobExpectationModel | null = null;
  /** What is ticked; it counts once it has been confirmed. */
  ticked = new PostFilterSelectModel();
  private confirmed = this.ticked;

  constructor(private readonly onChanged: () => void) {
    makeAutoObservable<this, "onChanged" | "confirmed">(
      this,
      {
        distance: observableRef,
        expectation: observableRef,
        ticked: observableRef,
        confirmed: observableRef,
        onChanged: false,
      },
      { autoBind: true },
    );
  }

  /** Opens a panel in place of the one that is open, or closes it. Expectations are loaded again if they are missing. */
  toggle(panel: FilterPanel) {
    this.openPanel = this.openPanel === panel ? null : panel;
    const own = find(ResumeController);
    if (panel === "expectation" && own.jobExpectationList.length === 0) void own.getJobExpectationList();
  }

  hideAllDialog() {
    this.openPanel = null;
  }

  chooseDistance(distance: DefaultModel) {
    this.distance = distance;
    if (distance.code) find(AMapService).wanted();
    this.apply();
  }

  chooseExpectation(expectation: JobExpectationModel) {
    this.expectation = expectation;
    this.apply();
  }

  selectMoreItem(group: SingleChoice, item: DefaultModel) {
    this.ticked = this.ticked.with({ [group]: item });
  }

  filterReset() {
    this.ticked = this.ticked.clear();
  }

  confirmMore() {
    this.confirmed = this.ticked;
    this.apply();
  }

  /** Takes back all but the expectation. */
  clear() {
    this.distance = null;
    this.filterReset();
    this.confirmMore();
  }

  get moreTitle(): string {
    return filterTitle(this.confirmed, MORE_FILTERS, "更多筛选");
  }

  /** The expectations have been loaded or changed. The chosen one stays chosen; when it has gone, the first one follows. */
  follow(expectations: JobExpectationModel[]) {
    const before = this.expectation;
    const next = expectations.find(({ id }) => id === before?.id) ?? expectations[0];
    if (!next) return;
    this.expectation = next;
    if (next.postId !== before?.postId || next.jobType !== before?.jobType) this.onChanged();
  }

  /** As the server is asked. */
  get wishes(): Partial<HomeListRequest> {
    return {
      ...this.confirmed.postWishes,
      distance: this.distance?.code ?? null,
      postId: this.expectation?.postId ?? null,
      sideline: this.expectation?.isPartTime ?? null,
    };
  }

  private apply() {
    this.hideAllDialog();
    this.onChanged();
  }
}
