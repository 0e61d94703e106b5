import { ChevronDown } from "lucide-react";
import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { S } from "@/generated/l10n";
import { ConversationListView } from "@/pages/job_hunter/conversation/message/conversation_list_view";
import { TabMessageLogic } from "./tab_message_logic";

/** The recruiter's conversations. */
export const TabMessagePage = observer(() => {
  const logic = useLogic(TabMessageLogic);
  return (
    <>
      <div className="flex shrink-0 px-8">
        <FilterButton title="职位" isOn={logic.isPostChosen} onTap={logic.showPositionFilter.run} />
        <FilterButton title={S.current.filter} isOn={logic.isSifted} onTap={logic.showScreenFilter.run} />
      </div>
      <ConversationListView of={logic.list} onSpecial={logic.openSpecial} />
    </>
  );
});

/** Red while it keeps something out of the list. */
const FilterButton = ({ title, isOn, onTap }: { title: string; isOn: boolean; onTap: () => void }) => (
  <button
    type="button"
    className={`flex h-44 items-center gap-4 px-12 text-14 ${isOn ? "text-brand" : "text-ink-soft"}`}
    onClick={() => onTap()}
  >
    {title}
    <ChevronDown className="size-14" />
  </button>
);
