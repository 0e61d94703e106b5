import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { S } from "@/generated/l10n";
import { FailedList, NoDataWidget } from "@/widgets/no_data_widget";
import { FeedPager } from "./feed_pager";
import { RecruitmentListHeader } from "./recruitment_list_header";
import { RecruitmentListLogic } from "./recruitment_list_logic";

/** The job seeker's first tab. */
export const RecruitmentListPage = observer(() => {
  const logic = useLogic(RecruitmentListLogic);
  return (
    <div className="flex h-full flex-col bg-ground">
      <RecruitmentListHeader />
      {logic.feeds.length > 0 ? (
        <FeedPager />
      ) : logic.state === "failed" ? (
        <FailedList message="" onRetry={logic.loadExpectations} />
      ) : (
        logic.state === "ready" && <NoExpectation onAdd={logic.jumpToJobExpManager} />
      )}
    </div>
  );
});

const NoExpectation = ({ onAdd }: { onAdd: () => void }) => (
  <div className="pt-50">
    <NoDataWidget title={S.current.add_job_expect_tips} titleSize={13} titleColor="#666666">
      <button
        type="button"
        className="mt-6 h-34 rounded-34 border border-brand px-24 text-13 text-brand active:opacity-70"
        onClick={onAdd}
      >
        {S.current.add_job_expect}
      </button>
    </NoDataWidget>
  </div>
);
