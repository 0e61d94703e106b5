/*
 * Draws the job search page: a search bar, and below it either suggestions or the history with the
 * hot posts. Typing goes to getSearchList, which sets the text that the bar shows and asks for
 * suggestions. Submitting the field and tapping a suggestion, an earlier search or a hot post all
 * end in jumpSearchResult.
 */
import { observer } from "mobx-react-lite";
import { S } from "@/common/l10n";
import { binding, useLogic } from "@/core/navigator_hooks";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { Keywords, SearchHistory } from "@/widgets/search_history";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";
import { JobCompanySearchLogic } from "./job_company_search_logic";
import { SuggestionList } from "./suggestion_list";

export const JobCompanySearchPage = observer(() => {
  const { suggestions, searchHistoryList, jumpSearchResult, clearHistoryList } = useLogic(JobCompanySearchLogic);
  // The rows decide, not the text: a text without hits still shows the history. The value also
  // serves as the key of the scroll area, so a switch builds a new element that starts at the top.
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
      <div key={String(isSuggesting)} className="min-h-0 flex-1 scrolls-y px-16">
        {isSuggesting ? (
          <SuggestionList suggestions={suggestions} onSearch={jumpSearchResult} />
        ) : (
          <div className="flex flex-col">
            <SearchHistory keywords={searchHistoryList} onTap={jumpSearchResult} onClear={clearHistoryList} />
            <HotPosts />
          </div>
        )}
      </div>
    </Page>
  );
});

/**
 * The section is left out, title included, when the loaded list is empty. A post without a name
 * becomes an empty keyword.
 */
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

export const JobCompanySearchBinding = binding(JobCompanySearchPage, JobCompanySearchLogic);
