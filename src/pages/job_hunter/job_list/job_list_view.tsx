import { observer } from "mobx-react-lite";
import { useLayoutEffect, useRef } from "react";
import { useLogic } from "@/core/navigator_view";
import { S } from "@/generated/l10n";
import { GroupGridView } from "@/widgets/group_grid_view";
import { EmptyList, FailedList } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";
import { JobListLogic } from "./job_list_logic";

export const JobListPage = observer(() => {
  const { jobList, selSortIndex, getJobList, onTapSearch } = useLogic(JobListLogic);
  return (
    <Page title={S.current.job_sort} scrolls={false}>
      <div className="shrink-0 border-b-[0.5px] border-line px-16 pt-6 pb-12">
        <VelmoraSearchBar readOnly hintText={S.current.search_job} onTapSearch={onTapSearch} />
      </div>
      {jobList.state === "ready" && (
        <div className="flex min-h-0 flex-1">
          <Sorts />
          <Jobs key={selSortIndex} />
        </div>
      )}
      {jobList.state === "empty" && <EmptyList />}
      {jobList.state === "failed" && <FailedList message={jobList.message} onRetry={getJobList} />}
    </Page>
  );
});

const Sorts = observer(() => {
  const { jobList, selSortIndex, switchJobSort } = useLogic(JobListLogic);
  const column = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => showChosen(column.current!, "[aria-selected=true]"), []);
  return (
    <div
      ref={column}
      role="tablist"
      aria-orientation="vertical"
      className="relative w-140 shrink-0 scrolls-y border-r-[0.5px] border-line pb-[env(safe-area-inset-bottom,0px)]"
    >
      {jobList.rows.map(({ name }, index) => (
        <button
          key={index}
          type="button"
          role="tab"
          aria-selected={index === selSortIndex}
          className="flex min-h-50 w-full items-center px-16 py-8 text-left text-14 presses-row aria-selected:text-brand"
          onClick={() => switchJobSort(index)}
        >
          {name}
        </button>
      ))}
    </div>
  );
});

const Jobs = observer(() => {
  const { shownJob, selJobModel, switchJob } = useLogic(JobListLogic);
  const groups = shownJob.subList ?? [];
  const grid = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => showChosen(grid.current!, "[aria-pressed=true]"), []);
  return (
    <GroupGridView
      ref={grid}
      className="relative min-w-0 flex-1 px-16 pb-24"
      gridDelegate={{ columns: 2, spacing: 16, aspectRatio: 2.2 }}
      sectionCount={groups.length}
      headerOfSection={(section) => <h2 className="pt-16 pb-12 text-15 font-bold">{groups[section]?.name}</h2>}
      itemCountOfSection={(section) => groups[section]?.subList?.length ?? 0}
      itemBuilder={({ section, index }) => {
        const job = groups[section]!.subList![index]!;
        return (
          <button
            type="button"
            aria-pressed={!!selJobModel && selJobModel.code === job.code}
            className="flex items-center justify-center rounded-4 border border-ground bg-ground px-2 text-center text-12 leading-tight text-balance aria-pressed:border-[#F53939] aria-pressed:bg-brand/10 aria-pressed:text-brand"
            onClick={() => switchJob(job)}
          >
            <span className="line-clamp-2">{job.name}</span>
          </button>
        );
      }}
    />
  );
});

/** Brings what was chosen before to the middle of its column. */
function showChosen(column: HTMLElement, selector: string) {
  const chosen = column.querySelector<HTMLElement>(selector);
  if (chosen) column.scrollTop = chosen.offsetTop - (column.clientHeight - chosen.offsetHeight) / 2;
}
