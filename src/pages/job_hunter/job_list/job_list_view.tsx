/*
 * Draws the category picker: a read-only search bar that leads on to the search page, and below
 * it, by the state of `jobList`, the columns, an empty notice or a failure with a retry. A
 * first-level entry picked in the columns goes to `switchJobSort`, and the grid then shows that
 * entry's groups as sections. A tap on a chip ends in `switchJob`, which tells the opener and
 * closes the page or takes the choice back.
 */
import { observer } from "mobx-react-lite";
import { useLayoutEffect, useRef } from "react";
import { S } from "@/common/l10n";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Chip } from "@/widgets/chip";
import { GroupGridView } from "@/widgets/group_grid_view";
import { CategoryColumns } from "@/widgets/groups/category_columns";
import { EmptyList, FailedList } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { showChosen } from "@/widgets/show_chosen";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";
import { JobListLogic } from "./job_list_logic";

export const JobListPage = observer(() => {
  // The methods can be taken off the logic and handed on as they are because `autoBind` ties them
  // to it.
  const { jobList, selSortIndex, switchJobSort, getJobList, onTapSearch } = useLogic(JobListLogic);
  return (
    <Page title={S.current.job_sort} scrolls={false}>
      <div className="shrink-0 border-b-[0.5px] border-line px-16 pt-6 pb-12">
        <VelmoraSearchBar readOnly hintText={S.current.search_job} onTapSearch={onTapSearch} />
      </div>
      {jobList.state === "ready" && (
        <CategoryColumns categories={jobList.rows} index={selSortIndex} onChanged={switchJobSort}>
          <Jobs key={selSortIndex} />
        </CategoryColumns>
      )}
      {jobList.state === "empty" && <EmptyList />}
      {jobList.state === "failed" && <FailedList message={jobList.message} onRetry={getJobList} />}
    </Page>
  );
});

/**
 * Mounted anew for each first-level entry, since its parent keys it by `selSortIndex`. That is
 * what lets the effect below run again despite its empty dependency list.
 */
const Jobs = observer(() => {
  const { shownJob, selJobModel, switchJob } = useLogic(JobListLogic);
  const groups = shownJob.subList ?? [];
  const grid = useRef<HTMLDivElement>(null);
  // A layout effect runs once the grid is in the DOM and before the browser paints, so
  // `grid.current` is set here.
  useLayoutEffect(() => showChosen(grid.current!), []);
  return (
    <GroupGridView
      ref={grid}
      className="relative min-w-0 flex-1 px-16 pb-24"
      gridDelegate={{ columns: 2, spacing: 16, aspectRatio: 2.2 }}
      sectionCount={groups.length}
      headerOfSection={(section) => <h2 className="pt-16 pb-12 text-15 font-bold">{groups[section]?.name}</h2>}
      itemCountOfSection={(section) => groups[section]?.subList?.length ?? 0}
      itemBuilder={({ section, index }) => {
        // The `!` marks rely on the grid staying within the counts given above, where a group
        // without a `subList` counts 0 items.
        const job = groups[section]!.subList![index]!;
        return (
          <Chip
            text={<span className="line-clamp-2">{job.name}</span>}
            isChosen={!!selJobModel && selJobModel.code === job.code}
            onTap={() => switchJob(job)}
            className="flex items-center justify-center px-2 text-center text-12 leading-normal text-balance"
          />
        );
      }}
    />
  );
});

export const JobListBinding = binding(JobListPage, JobListLogic);
