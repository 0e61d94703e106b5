/*
 * Draws two filter buttons above the conversations and connects them to TabMessageLogic. The
 * buttons light up by the logic's getters, and the list reports taps on special rows back to it.
 */
import { observer } from "mobx-react-lite";
import { S } from "@/common/l10n";
import { useLogic } from "@/core/navigator_hooks";
import { ConversationListView } from "@/pages/conversation/message/conversation_list_view";
import { FilterButton } from "@/widgets/filter/filter_button";
import { NoneLeft } from "@/widgets/filter/left_out";
import { TabMessageLogic } from "./tab_message_logic";

/** The recruiter's conversations. */
export const TabMessagePage = observer(() => {
  const logic = useLogic(TabMessageLogic);
  // The offer to clear appears for an empty list just when something is sifted out. It passes {}
  // and so drops the post and both labels at once.
  return (
    <>
      <div className="flex shrink-0 px-8">
        <FilterButton title="职位" isOn={logic.isPostChosen} onTap={logic.showPositionFilter.run} />
        <FilterButton title={S.current.filter} isOn={logic.isSifted} onTap={logic.showScreenFilter.run} />
      </div>
      <ConversationListView
        of={logic.list}
        onSpecial={logic.openSpecial}
        emptyWidget={
          logic.isPostChosen || logic.isSifted ? <NoneLeft onClear={() => logic.list.sift({})} /> : undefined
        }
      />
    </>
  );
});
