/*
 * Draws the search results page: a field with a back button, a row for order and filter, and the
 * talents found. The parts share one SearchViewLogic and its feed. Typing changes just the keyword
 * in the field; the list follows when it is submitted, so a new order still applies to the keyword
 * last asked for.
 */
import { ChevronLeft } from "lucide-react";
import { observer } from "mobx-react-lite";
import { navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { FilterButton } from "@/widgets/filter/filter_button";
import { IconButton } from "@/widgets/icon_button";
import { Page } from "@/widgets/page";
import { TalentList } from "../../talents/talent_list";
import { SearchHeader, TalentSearchBox } from "../talent_search_box";
import { SearchViewLogic } from "./search_view_logic";

/**
 * The logic has already asked for the first results when it was opened, so the list does not
 * refresh on start.
 */
export const SearchViewPage = observer(() => {
  const { feed } = useLogic(SearchViewLogic);
  return (
    <Page appBar={null} isGrey scrolls={false}>
      <SearchHeader>
        <h1 className="sr-only">搜索人才</h1>
        <Search />
        <Sifting />
      </SearchHeader>
      <TalentList of={feed} refreshOnStart={false} onClearFilter={() => feed.sift()} />
    </Page>
  );
});

/**
 * The field takes the focus only if the page was opened without a keyword; with one, such as
 * "java", the results are to be read first.
 */
const Search = observer(() => {
  const logic = useLogic(SearchViewLogic);
  return (
    <div className="flex items-center pt-6 pr-16">
      <IconButton label="返回" onTap={navigator.back}>
        <ChevronLeft className="size-28" strokeWidth={1.6} />
      </IconButton>
      <TalentSearchBox
        feed={logic.feed}
        autoFocus={logic.page.args.key === ""}
        value={logic.keyword}
        onChange={setter(logic, "keyword")}
        onSubmitted={logic.onSearch}
      />
    </div>
  );
});

/**
 * Only a "市" at the end of the city's name is cut off, so "北京市" reads "北京". The order button is
 * never lit, as its title already tells which order is used.
 */
const Sifting = observer(() => {
  const { feed, showSortPicker } = useLogic(SearchViewLogic);
  return (
    <div className="flex h-44 items-center pr-4 pl-16 text-14 text-ink-soft">
      {EnvConfig.current.defaultCity.name.replace(/市$/, "")}
      <span className="mr-auto ml-8">
        <FilterButton title={feed.wishes.activity ? "活跃排序" : "综合排序"} isOn={false} onTap={showSortPicker} />
      </span>
      <FilterButton
        title={feed.filterTitle}
        icon="assets/image_recruit/communication_history_filter.png"
        isOn={feed.isSifted}
        onTap={feed.showFilter}
      />
    </div>
  );
});

export const SearchViewBinding = binding(SearchViewPage, SearchViewLogic);
