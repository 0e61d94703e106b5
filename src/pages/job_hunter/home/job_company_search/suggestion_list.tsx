/*
 * Draws the suggestions as rows with a badge, 职位 for type 1 and 公司 for every other type. While a
 * newer text is being asked for, isWaiting marks the rows as old instead of removing them.
 */
import { observer } from "mobx-react-lite";
import { Hits, SearchHits } from "@/widgets/search_hits";
import type { Suggestions } from "./suggestions";

interface Props {
  suggestions: Suggestions;
  onSearch: (keyword: string) => void;
}

/** A tap searches for the name of what is suggested. */
export const SuggestionList = observer(({ suggestions: { searchList, isWaiting }, onSearch }: Props) => (
  <Hits areOld={isWaiting}>
    <SearchHits
      hits={searchList}
      onTap={({ item }) => onSearch(item.name ?? "")}
      badge={({ type }) => (
        <span
          className={`shrink-0 rounded-3 border-[0.5px] px-5 text-10 leading-16 ${type === 1 ? "border-brand text-brand" : "border-[#2FCC28] text-[#2FCC28]"}`}
        >
          {type === 1 ? "职位" : "公司"}
        </span>
      )}
    />
  </Hits>
));
