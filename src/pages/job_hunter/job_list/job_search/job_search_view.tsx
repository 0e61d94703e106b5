import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { S } from "@/generated/l10n";
import { NoDataType, NoDataWidget } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { SearchHits } from "@/widgets/search_hits";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";
import { JobSearchLogic } from "./job_search_logic";

export const JobSearchPage = observer(() => {
  const { keyword, search, resultList, selectJob } = useLogic(JobSearchLogic);
  return (
    <Page title={S.current.search_job} scrolls={false}>
      <div className="shrink-0 px-16 pt-6 pb-12">
        <VelmoraSearchBar autoFocus hintText={S.current.search_job} value={keyword} onChange={search} />
      </div>
      <div key={keyword} className="min-h-0 flex-1 scrolls-y px-16 pb-[env(safe-area-inset-bottom,0px)]">
        <SearchHits hits={resultList} onTap={selectJob} />
        {keyword !== "" && resultList.length === 0 && (
          <NoDataWidget title="暂无数据" type={NoDataType.NO_SEAERCH_DATA} />
        )}
      </div>
    </Page>
  );
});
