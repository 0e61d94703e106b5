/*
 * Shows the talents the recruiter has chatted with as a paged list under a search box and two
 * filter buttons, and joins the page to its logic. The page and the search box take the same logic
 * class through useLogic, so the typed name, the filters and the rows are kept there and not in
 * the components. The filter buttons and the empty-list widget read the same two flags, so
 * clearing is offered when a lit button may be the cause of the empty list.
 */
import { observer } from "mobx-react-lite";
import { S } from "@/common/l10n";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { FilterButton } from "@/widgets/filter/filter_button";
import { NoneLeft } from "@/widgets/filter/left_out";
import { PagedListView } from "@/widgets/paged_list_view";
import { KnownTalentCard } from "@/widgets/talents/talent_card";
import { VelmoraImage } from "@/widgets/velmora_image";
import { TextInput } from "@/widgets/velmora_text_field";
import { TalentsPage } from "../talents_page";
import { RecruiterCommunicationHistoryLogic } from "./recruiter_communication_history_logic";

/**
 * The card gets a talent whose missing nickname is filled with a placeholder, while onTap passes
 * the list's own talent, so the placeholder never reaches the navigation.
 */
export const RecruiterCommunicationHistoryPage = observer(() => {
  const logic = useLogic(RecruiterCommunicationHistoryLogic);
  return (
    <TalentsPage
      title="沟通过的人才"
      header={
        <>
          <SearchBox />
          <div className="flex justify-between px-5">
            <FilterButton title="职位" isOn={logic.isPostChosen} onTap={logic.choosePost.run} />
            <FilterButton
              title={S.current.filter}
              icon="assets/image_recruit/communication_history_filter.png"
              isOn={logic.isSifted}
              onTap={logic.filter.run}
            />
          </div>
        </>
      }
    >
      <PagedListView
        list={logic.talents}
        isLive
        emptyWidget={logic.isPostChosen || logic.isSifted ? <NoneLeft onClear={logic.clearFilter} /> : undefined}
      >
        {(talent) => (
          <div className="px-17 pb-12">
            <KnownTalentCard
              talent={talent.with({ nickName: talent.nickName ?? "姓名" })}
              onTap={() => logic.toTalentPositionInfo(talent)}
            />
          </div>
        )}
      </PagedListView>
    </TalentsPage>
  );
});

/**
 * The field is controlled by logic.typed, so the text must be written there before logic.search
 * can use it; no text is handed over as an argument here.
 */
const SearchBox = observer(() => {
  const logic = useLogic(RecruiterCommunicationHistoryLogic);
  return (
    <search className="mx-17 mt-4 flex h-36 items-center rounded-18 bg-white pl-14">
      <VelmoraImage source="assets/images/search.svg" width={14} height={14} />
      <TextInput
        enterKeyHint="done"
        autoComplete="off"
        maxLength={50}
        placeholder="搜索牛人姓名"
        aria-label="搜索牛人姓名"
        className="h-full min-w-0 flex-1 bg-transparent px-8 text-13"
        value={logic.typed}
        onChange={setter(logic, "typed")}
      />
      <button type="button" className="h-44 px-16 text-14 font-medium text-brand" onClick={logic.search}>
        搜索
      </button>
    </search>
  );
});

export const RecruiterCommunicationHistoryBinding = binding(
  RecruiterCommunicationHistoryPage,
  RecruiterCommunicationHistoryLogic,
);
