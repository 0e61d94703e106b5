/*
 * Draws the coloured top of the seeker's home and passes taps on to `RecruitmentListLogic`. The
 * bars hold no state: as observers they read the logic's feeds and its `current` one, so a choice
 * made in one bar shows in the others once the logic has changed. The row of expectations has no
 * `Tabs` of its own and works with the one that `RecruitmentListPage` puts around header and
 * pages, so the header has to be rendered inside it. The sub-tabs bring their own `Tabs`, which
 * keeps the two choices apart.
 */
import { Plus } from "lucide-react";
import { observer } from "mobx-react-lite";
import { S } from "@/common/l10n";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { useLogic } from "@/core/navigator_hooks";
import { Drawing } from "@/widgets/drawing";
import { IconButton } from "@/widgets/icon_button";
import { NewPostStatusComponent } from "@/widgets/posts/new_post_status";
import { TabRow, Tabs } from "@/widgets/tabs/tabs";
import { VelmoraImage } from "@/widgets/velmora_image";
import { postOf } from "../../job_expect/expectation_texts";
import { RecruitmentListLogic } from "./recruitment_list_logic";
import { HomeFilterTabType } from "./recruitment_list_widget_logic";

/** Home city and search, the expectations, and how the posts of the chosen one are sifted. */
export const RecruitmentListHeader = () => (
  <header className="relative isolate flex min-h-191 shrink-0 flex-col justify-end px-16 pt-[env(safe-area-inset-top,0px)] pb-16 text-white">
    <Drawing source="assets/images/home_header_bg.png" className="absolute inset-0 -z-1" />
    <SearchBar />
    <ExpectationTabs />
    <SubTabs />
  </header>
);

/**
 * The city comes from `ProfileController`, not from the page's logic. The last entry of
 * `homeSelectArea` gives the name; with an empty list the label stays blank and the button still
 * opens the city list.
 */
const SearchBar = observer(() => {
  const logic = useLogic(RecruitmentListLogic);
  return (
    <div className="flex h-34 shrink-0 items-center rounded-34 bg-white/20 text-13">
      <button type="button" className="flex h-full items-center gap-4 pr-12 pl-16" onClick={logic.jumpToCityList}>
        <span className="max-w-100 truncate">{find(ProfileController).homeSelectArea.at(-1)?.name}</span>
        <VelmoraImage source="assets/images/arrow_down.svg" width={12} height={12} color="white" />
      </button>
      <span className="h-14 w-px bg-white/50" />
      <button
        type="button"
        className="flex h-full min-w-0 flex-1 items-center gap-8 pl-12 text-white/80"
        onClick={logic.jumpToSearch}
      >
        <VelmoraImage source="assets/images/search_white.svg" width={14} height={14} />
        {S.current.search_job_company}
      </button>
    </div>
  );
});

/**
 * Titles follow the order of `feeds`, so the position of a tab is the index that
 * `currentJobExpIndex` takes: the second title stands for `feeds[1]`.
 */
const ExpectationTabs = observer(() => {
  const logic = useLogic(RecruitmentListLogic);
  return (
    <div className="mt-14 flex h-44 shrink-0 items-center">
      <TabRow
        titles={logic.feeds.map(({ expectation }) => postOf(expectation))}
        look="heading"
        className="-ml-10 min-w-0 flex-1 mask-r-from-94% pr-10"
      />
      <IconButton label={S.current.add_job_expect} className="-mr-10" onTap={logic.jumpToJobExpManager}>
        <Plus className="size-22" strokeWidth={1.8} />
      </IconButton>
    </div>
  );
});

/**
 * The position of a label doubles as its `HomeFilterTabType`: 2 is NEWEST, and that label alone
 * carries the new-post status, as long as it isn't the chosen one. Both taps lead to
 * `switchSubFilterTab`, which decides whether a repeated tap does anything.
 */
const SubTabs = observer(() => {
  const logic = useLogic(RecruitmentListLogic);
  // Before there is a feed, the first sub-tab counts as chosen.
  const selected = logic.current?.filterType ?? HomeFilterTabType.ALL;
  return (
    <div className="mt-6 flex h-36 shrink-0 items-center justify-between">
      <Tabs index={selected} onChanged={logic.switchSubFilterTab}>
        <TabRow
          titles={logic.subFilterTabs.map((label, type) => (
            <span key={label} className="relative">
              {label}
              {type === HomeFilterTabType.NEWEST && type !== selected && logic.current && (
                <span className="absolute top-0 left-full">
                  <NewPostStatusComponent logic={logic.current.newPosts} />
                </span>
              )}
            </span>
          ))}
          onTapAgain={logic.switchSubFilterTab}
          look="white"
          fontSize={13}
          className="-ml-12"
        />
      </Tabs>
      <button
        type="button"
        className="relative h-24 shrink-0 rounded-24 bg-[#FFE9E9] px-12 text-12 text-brand before:absolute before:-inset-10"
        aria-pressed={logic.current?.isSifted}
        onClick={logic.showFilter}
      >
        {logic.current?.filterTitle ?? S.current.filter}
      </button>
    </div>
  );
});
