import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useRef } from "react";
import { useBackStep, useLogic } from "@/core/navigator_view";
import { setter } from "@/core/setter";
import type { PostTypeModel } from "@/model/post_type_model";
import { AppNavigator } from "@/routes/app_navigator";
import { IconButton } from "@/widgets/icon_button";
import { LoadedView } from "@/widgets/loaded_view";
import { PagedListView } from "@/widgets/paged_list_view";
import { RecruitmentItem } from "@/widgets/posts/recruitment_item";
import { VelmoraStateButton } from "@/widgets/velmora_choice";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";
import { ALL, CompanyDetailLogic } from "./company_detail_logic";

/** What stands in sight of the closed panel. */
const CLOSED = "calc(126 * var(--spacing) + env(safe-area-inset-bottom, 0px))";

/**
 * The company's posts, in a panel that the browser itself scrolls up over the page: it rests closed or open, and a list
 * that is at its top hands the finger on to the panel.
 */
export const PostsPanel = observer(() => {
  const logic = useLogic(CompanyDetailLogic);
  const { showSearch, closeSearch, posts } = logic;
  const frame = useRef<HTMLDivElement>(null);
  const isOpen = useRef(false);

  useEffect(() => {
    if (showSearch) frame.current!.scrollTo({ top: frame.current!.scrollHeight, behavior: "smooth" });
  }, [showSearch]);

  useBackStep(
    useCallback(() => {
      if (!isOpen.current) return false;
      frame.current!.scrollTo({ top: 0, behavior: "smooth" });
      return true;
    }, []),
  );

  const follow = () => {
    const { scrollTop, clientHeight } = frame.current!;
    if (scrollTop > clientHeight / 4) isOpen.current = true;
    else if (scrollTop < 1 && clientHeight > 0 && isOpen.current) {
      isOpen.current = false;
      if (showSearch) closeSearch();
    }
  };
  return (
    <div
      ref={frame}
      className="pointer-events-none absolute inset-0 z-20 snap-y snap-mandatory scrolls-y pb-0"
      onScroll={follow}
    >
      <div className="snap-start" style={{ height: `calc(100% - ${CLOSED})` }} />
      <section
        className="pointer-events-auto flex snap-end flex-col overflow-hidden rounded-t-20 bg-white"
        style={{ height: "calc(60 * var(--seen) + 126 * var(--spacing))" }}
        aria-label="正在招聘职位"
      >
        <header className="h-126 shrink-0">
          <div className="mx-auto mt-8 h-4 w-36 rounded-4 bg-[#E3E3E3]" />
          {showSearch ? <SearchRow /> : <TitleRow />}
          <PostTypes />
        </header>
        <PagedListView list={posts} canRefresh={false} className="bg-ground">
          {(post) => (
            <div className="px-12 pt-13">
              <RecruitmentItem post={post} showCompany={false} onTap={() => AppNavigator.toPostDetail(post)} />
            </div>
          )}
        </PagedListView>
      </section>
    </div>
  );
});

const TitleRow = observer(() => {
  const { postNum, toggleShowSearch } = useLogic(CompanyDetailLogic);
  return (
    <div className="mt-12 flex h-34 items-center pl-20">
      <h2 className="text-16 font-medium">正在招聘职位</h2>
      <span className="ml-8 text-14 text-ink-faint">{postNum}</span>
      <IconButton label="搜索职位" className="ml-auto" onTap={toggleShowSearch}>
        <VelmoraImage source="assets/images/search.svg" width={18} height={18} />
      </IconButton>
    </div>
  );
});

const SearchRow = observer(() => {
  const logic = useLogic(CompanyDetailLogic);
  return (
    <div className="mt-12 flex h-34 items-center pl-20">
      <VelmoraSearchBar
        hintText="搜索职位"
        autoFocus
        value={logic.searchText}
        onChange={setter(logic, "searchText")}
        onSubmitted={logic.onSubmitted}
      />
      <button type="button" className="h-44 shrink-0 px-16 text-14 text-ink-soft" onClick={logic.toggleShowSearch}>
        取消
      </button>
    </div>
  );
});

const PostTypes = observer(() => {
  const { postTypes, filter, selectType } = useLogic(CompanyDetailLogic);
  const chip = ({ id, name }: PostTypeModel) => (
    <VelmoraStateButton
      key={id}
      title={name ?? ""}
      selected={id === filter.category}
      value={id ?? 0}
      onTap={selectType}
    />
  );
  return (
    <div className="flex h-57 items-center gap-10 scrolls-x px-20">
      <LoadedView of={postTypes} isPart waiting={chip(ALL)}>
        {(types) => types.map(chip)}
      </LoadedView>
    </div>
  );
});
