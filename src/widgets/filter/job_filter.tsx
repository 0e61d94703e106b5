import { navigator } from "@/core/navigator";
import { PostFilterSelectModel } from "@/model/post_filter_select_model";
import { PostType } from "@/shared/codes";
import { type FilterField, postGroups } from "./filter_choices";

export const JobFilterDialog = {
  /** The filter of the post lists; `sideline` is a `PostType`. Null unless it is confirmed. */
  show: (filter: PostFilterSelectModel | null, { sideline = PostType.fullTime as number } = {}) =>
    showFilter(filter, postGroups(sideline)),
};

/** A filter of any groups, in the order in which they are shown. */
export const showFilter = (filter: PostFilterSelectModel | null, groups: FilterField[]) =>
  navigator.openSheet<PostFilterSelectModel>(
    import("./job_filter_view").then(({ JobFilterView }) => (
      <JobFilterView filter={filter ?? new PostFilterSelectModel()} groups={groups} />
    )),
  );
