/*
 * Draws a company's open posts in a panel that is pulled up over the page, with type chips and a
 * search above them. The components pass each other no props: each reads the same
 * CompanyDetailLogic, so a tap in the header changes the logic and the panel redraws from there.
 * showSearch both picks the header's first row and calls the panel up, and closing the panel ends
 * the search.
 */
import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import type { PostTypeModel } from "@/model/post_type_model";
import { AppNavigator } from "@/routes/app_navigator";
import { PullUpPanel } from "@/widgets/companies/pull_up_panel";
import { IconButton } from "@/widgets/icon_button";
import { LoadedView } from "@/widgets/loaded_view";
import { PagedListView } from "@/widgets/paged_list_view";
import { RecruitmentItem } from "@/widgets/posts/recruitment_item";
import { VelmoraStateButton } from "@/widgets/velmora_choice";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";
import { ALL, CompanyDetailLogic } from "./company_detail_logic";

/** The company's posts, in a panel over its page. */
export const PostsPanel = observer(() => {
  const { showSearch, closeSearch, posts } = useLogic(CompanyDetailLogic);
  // Both rows have the same height and top margin, so the chips below stay put when one replaces
  // the other.
  const header = (
    <>
      {showSearch ? <SearchRow /> : <TitleRow />}
      <PostTypes />
    </>
  );
  return (
    <PullUpPanel label="正在招聘职位" isCalled={showSearch} onClosed={closeSearch} header={header}>
      <PagedListView list={posts} canRefresh={false} className="bg-ground">
        {(post) => (
          <div className="px-12 pt-13">
            <RecruitmentItem post={post} showCompany={false} onTap={() => AppNavigator.toPostDetail(post)} />
          </div>
        )}
      </PagedListView>
    </PullUpPanel>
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

/**
 * Mounted anew each time the search is opened, which lets autoFocus put the cursor in the field
 * every time.
 */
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
  // chip(ALL) is worked out on every render, also once the types are there, so filter.category is
  // read here and a new choice redraws the row.
  return (
    <div className="flex h-57 items-center gap-10 scrolls-x px-20">
      <LoadedView of={postTypes} isPart waiting={chip(ALL)}>
        {(types) => types.map(chip)}
      </LoadedView>
    </div>
  );
});
