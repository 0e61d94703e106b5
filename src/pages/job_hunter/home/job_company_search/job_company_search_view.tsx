import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { S } from "@/generated/l10n";
import { IconButton } from "@/widgets/icon_button";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";
import { JobCompanySearchLogic } from "./job_company_search_logic";
import { SuggestionList } from "./suggestion_list";

export const JobCompanySearchPage = observer(() => {
  const { suggestions, jumpSearchResult } = useLogic(JobCompanySearchLogic);
  const isSuggesting = suggestions.searchList.length > 0;
  return (
    <Page title={S.current.job_search} scrolls={false}>
      <div className="shrink-0 px-16 pt-6 pb-8">
        <VelmoraSearchBar
          autoFocus
          hintText={S.current.search_job_company}
          value={suggestions.text}
          onChange={suggestions.getSearchList}
          onSubmitted={jumpSearchResult}
        />
      </div>
      <div key={String(isSuggesting)} className="min-h-0 flex-1 scrolls-y px-16 pb-[env(safe-area-inset-bottom,0px)]">
        {isSuggesting ? (
          <SuggestionList suggestions={suggestions} onSearch={jumpSearchResult} />
        ) : (
          <div className="flex flex-col">
            <History />
            <HotPosts />
          </div>
        )}
      </div>
    </Page>
  );
});

const History = observer(() => {
  const { searchHistoryList, clearHistoryList, jumpSearchResult } = useLogic(JobCompanySearchLogic);
  if (searchHistoryList.length === 0) return null;
  return (
    <section className="pb-12">
      <h2 className="flex h-44 items-center justify-between text-16 font-bold">
        历史搜索
        <IconButton label="清空历史搜索" className="-mr-14" onTap={clearHistoryList}>
          <VelmoraImage source="assets/images/delete.svg" width={16} height={16} />
        </IconButton>
      </h2>
      <Keywords keywords={searchHistoryList} onTap={jumpSearchResult} />
    </section>
  );
});

const HotPosts = observer(() => {
  const { hotPosts, jumpSearchResult } = useLogic(JobCompanySearchLogic);
  return (
    <LoadedView of={hotPosts} isPart waiting={false}>
      {(posts) =>
        posts.length > 0 && (
          <section className="animate-rise pb-24">
            <h2 className="flex h-44 items-center">
              <VelmoraImage
                source="assets/images/search_hot_title.png"
                sourceType={SourceType.IMAGE}
                height={20}
                alt="热门搜索"
              />
            </h2>
            <Keywords keywords={posts.map(({ name }) => name ?? "")} onTap={jumpSearchResult} />
          </section>
        )
      }
    </LoadedView>
  );
});

interface KeywordsProps {
  keywords: readonly string[];
  onTap: (keyword: string) => void;
}

const Keywords = ({ keywords, onTap }: KeywordsProps) => (
  <div className="flex flex-wrap gap-12">
    {keywords.map((keyword, index) => (
      <button
        key={index}
        type="button"
        className="h-34 max-w-full min-w-106 truncate rounded-4 bg-ground px-10 text-12"
        onClick={() => onTap(keyword)}
      >
        {keyword}
      </button>
    ))}
  </div>
);
