/*
 * Lists the interviews that WaitInterviewLogic has loaded and opens one when it is tapped. If
 * there are none, it offers a button that leads to the posts.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { AppNavigator } from "@/routes/app_navigator";
import { NoDataWidget } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { InterviewRecordWidget } from "../interview_record_widget";
import { WaitInterviewLogic } from "./wait_interview_logic";

/**
 * The line above a row is left out for the first one, where index is 0. A record without an id is
 * opened as 0.
 */
export const WaitInterviewPage = observer(() => {
  const { interviews } = useLogic(WaitInterviewLogic);
  return (
    <Page title="待面试" isGrey scrolls={false}>
      <PagedListView list={interviews} isLive emptyWidget={<NoInterviews />}>
        {(interview, index) => (
          <InterviewRecordWidget
            interview={interview}
            onTap={() => void AppNavigator.toInterview(interview.interviewRecordId ?? 0)}
            showDay
            hasLine={index > 0}
            bgColor="transparent"
          />
        )}
      </PagedListView>
    </Page>
  );
});

/**
 * Fetches the logic itself, so the page need not hand toPosts down.
 */
const NoInterviews = observer(() => {
  const { toPosts } = useLogic(WaitInterviewLogic);
  return (
    <div className="pt-150">
      <NoDataWidget title="暂无面试记录" titleSize={13} titleColor="var(--color-ink-soft)">
        <VelmoraLongButton title="去逛逛机会" className="mt-62 w-220" onPressed={toPosts} />
      </NoDataWidget>
    </div>
  );
});

export const WaitInterviewBinding = binding(WaitInterviewPage, WaitInterviewLogic);
