/*
 * Draws the recruiter's talent search tab: a search box, the hot keywords and a list of talents
 * for one post. The box is read-only here; it, the button and the keywords all call the logic's
 * search, which opens the results page with the current post. The list and the box share one feed,
 * so a change of post shows in both.
 */
import { RefreshCw } from "lucide-react";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { HotPostModel } from "@/model/post_list_model";
import { LoadedView } from "@/widgets/loaded_view";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { TalentList } from "../talents/talent_list";
import { NavSearchLogic } from "./nav_search_logic";
import { SearchHeader, TalentSearchBox } from "./talent_search_box";

/** The recruiter's second tab. */
export const NavSearchPage = observer(() => {
  // The logic asks for the first talents itself once the own posts are known, so the list must not
  // refresh on start, or it would ask twice. The button calls search through an arrow function,
  // since the click event would otherwise be taken for the keyword; without an argument the
  // keyword is empty.
  const { feed, search } = useLogic(NavSearchLogic);
  return (
    <SystemStateBar color={SystemColor.black}>
      <div className="flex h-full flex-col bg-ground">
        <SearchHeader>
          <h2 className="px-16 pt-18 text-24 font-bold">人才库</h2>
          <div className="flex px-16 pt-12 pb-14">
            <TalentSearchBox
              feed={feed}
              readOnly
              onTapSearch={search}
              button={
                <button
                  type="button"
                  className="h-30 w-60 shrink-0 rounded-15 bg-linear-to-r from-[#F53333] to-[#FF7676] text-white"
                  onClick={() => search()}
                >
                  搜索
                </button>
              }
            />
          </div>
        </SearchHeader>
        <TalentList of={feed} refreshOnStart={false} header={<HotKeywords />} />
      </div>
    </SystemStateBar>
  );
});

/**
 * While the first page is awaited, Keywords without props keeps its heading and the full height,
 * so the talents below do not jump when the words arrive. An empty list draws nothing; the double
 * negation turns its length of 0 into false, which React does not print.
 */
const HotKeywords = observer(() => (
  <div className="flex flex-col">
    <LoadedView of={useLogic(NavSearchLogic).hotPosts} isPart waiting={<Keywords />}>
      {({ list, hasNextPage }) => !!list?.length && <Keywords list={list} hasMore={!!hasNextPage} />}
    </LoadedView>
  </div>
));

/**
 * Each tap on the refresh button loads the page after the current one, so page 1 is followed by
 * page 2, and on the last page the button is gone. The box is 70 high, which is two rows of 30 and
 * a gap of 10; further rows wrap below and are clipped.
 */
const Keywords = observer(({ list = [], hasMore = false }: { list?: readonly HotPostModel[]; hasMore?: boolean }) => {
  const { hotPosts, search } = useLogic(NavSearchLogic);
  return (
    <section className="px-17 pt-4">
      <div className="flex h-36 items-center justify-between">
        <h2 className="text-15 font-medium">热门关键词</h2>
        {hasMore && (
          <button
            type="button"
            className="relative flex items-center gap-4 text-12 text-ink-faint before:absolute before:-inset-x-10 before:-inset-y-14"
            onClick={hotPosts.load}
          >
            <RefreshCw className="size-12" />
            换一换
          </button>
        )}
      </div>
      {/* As many as two lines hold. */}
      <div className="flex h-70 flex-wrap content-start gap-10 overflow-clip">
        {list.map(({ id, name }) => (
          <button
            key={id}
            type="button"
            className="h-30 max-w-full truncate rounded-15 bg-white px-14 text-12"
            onClick={() => search(name ?? "")}
          >
            {name}
          </button>
        ))}
      </div>
    </section>
  );
});

export const NavSearchBinding = binding(NavSearchPage, NavSearchLogic);
