import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { S } from "@/generated/l10n";
import { FailedList, ListNotice } from "@/widgets/no_data_widget";
import { SwipePages } from "@/widgets/swipe_pages";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { RecruitmentListHeader } from "./recruitment_list_header";
import { RecruitmentListLogic } from "./recruitment_list_logic";
import { RecruitmentListWidget } from "./recruitment_list_widget";

/** The job seeker's first tab. */
export const RecruitmentListPage = observer(() => {
  const logic = useLogic(RecruitmentListLogic);
  return (
    <SystemStateBar color={SystemColor.white}>
      <div className="flex h-full flex-col bg-ground">
        <RecruitmentListHeader />
        {logic.feeds.length > 0 ? (
          <SwipePages
            index={logic.currentJobExpIndex}
            onChanged={(index) => {
              logic.currentJobExpIndex = index;
            }}
            onSeen={(index) => logic.feeds[index]?.show()}
          >
            {logic.feeds.map((feed) => (
              <RecruitmentListWidget key={feed.expectation.id} feed={feed} />
            ))}
          </SwipePages>
        ) : logic.state === "failed" ? (
          <FailedList onRetry={logic.loadExpectations} />
        ) : (
          logic.state === "ready" && (
            <ListNotice
              title={S.current.add_job_expect_tips}
              button={S.current.add_job_expect}
              onTap={logic.jumpToJobExpManager}
            />
          )
        )}
      </div>
    </SystemStateBar>
  );
});
