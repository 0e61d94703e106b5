/*
 * Sets a search field above a scrolling list of hits. It keeps no state: typing goes out through
 * onChange, and the owner hands back the new keyword and hits.
 */
import type { SearchResultModel } from "@/model/search_result_model";
import { NoDataType, NoDataWidget } from "./no_data_widget";
import { Page } from "./page";
import { SearchHits } from "./search_hits";
import { VelmoraSearchBar } from "./velmora_search_bar";

interface Props<T> {
  /** What is looked for; also the field's hint. */
  title: string;
  /**
   * Also the key of the list, so a changed keyword builds the list anew, scrolled to its top.
   * While it is "", an empty list brings no 暂无数据 notice.
   */
  keyword: string;
  onChange: (keyword: string) => void;
  hits: readonly SearchResultModel<T>[];
  onTap: (hit: SearchResultModel<T>) => void;
}

/** Finds, while somebody types, what a picker below has loaded already. */
export const SearchPage = <T,>({ title, keyword, onChange, hits, onTap }: Props<T>) => (
  <Page title={title} scrolls={false}>
    <div className="shrink-0 px-16 pt-6 pb-12">
      <VelmoraSearchBar autoFocus hintText={title} value={keyword} onChange={onChange} />
    </div>
    <div key={keyword} className="min-h-0 flex-1 scrolls-y px-16">
      <SearchHits hits={hits} onTap={onTap} />
      {keyword !== "" && hits.length === 0 && <NoDataWidget title="暂无数据" type={NoDataType.NO_SEAERCH_DATA} />}
    </div>
  </Page>
);
