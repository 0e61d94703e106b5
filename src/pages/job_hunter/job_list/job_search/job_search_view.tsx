/*
 * Draws the category search as a plain `SearchPage` without state of its own: what is typed goes
 * to `search`, the logic derives `resultList` from the keyword, and a tapped hit goes to
 * `selectJob`.
 */
import { observer } from "mobx-react-lite";
import { S } from "@/common/l10n";
import { binding, useLogic } from "@/core/navigator_hooks";
import { SearchPage } from "@/widgets/search_page";
import { JobSearchLogic } from "./job_search_logic";

export const JobSearchPage = observer(() => {
  const { keyword, search, resultList, selectJob } = useLogic(JobSearchLogic);
  return (
    <SearchPage title={S.current.search_job} keyword={keyword} onChange={search} hits={resultList} onTap={selectJob} />
  );
});

export const JobSearchBinding = binding(JobSearchPage, JobSearchLogic);
