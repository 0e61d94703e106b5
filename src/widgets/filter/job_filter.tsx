import { navigator } from "@/core/navigator";
import { PostFilterSelectModel } from "@/model/post_filter_select_model";
import type { FilterField } from "./filter_choices";

export const JobFilterDialog = {
  /** The filter of the post lists; `sideline` 1 is a part-time one. Null unless it is confirmed. */
  show: (filter: PostFilterSelectModel | null, { sideline = 0 } = {}) =>
    showFilter(filter, [
      ...(sideline === 1 ? (["settlementMethod"] as const) : []),
      "salary",
      "industryList",
      "experience",
      "scale",
      "financeStage",
      "education",
    ]),
};

/** A filter of any groups, in the order in which they are shown. */
export const showFilter = (filter: PostFilterSelectModel | null, groups: FilterField[]) =>
  navigator.openSheet<PostFilterSelectModel>(
    import("./job_filter_view").then(({ JobFilterView }) => (
      <JobFilterView filter={filter ?? new PostFilterSelectModel()} groups={groups} />
    )),
  );
