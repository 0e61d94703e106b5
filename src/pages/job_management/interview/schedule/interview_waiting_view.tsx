/*
 * Shows a recruiter's interviews for one day under a strip of days to choose from. The strip and
 * the list share one logic: a tap goes to setDate, which changes the index and restarts the list.
 * Each record is then drawn as a card with its time and state. A button in the bar leads on to the
 * management of interviews.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { TownTime } from "@/core/town_time";
import type { RecruiterInterviewScheduleModelRecord } from "@/model/interview/recruiter_interview_manage_model";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { InterviewStatus } from "@/shared/codes";
import { quote } from "@/shared/sentence";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { InterviewCard, TimeAndState } from "@/widgets/interviews/interview_card";
import { interviewLabels } from "@/widgets/interviews/interview_texts";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { TabRow, Tabs } from "@/widgets/tabs/tabs";
import { BarButton } from "@/widgets/velmora_app_bar";
import { InterviewWaitingLogic } from "./interview_waiting_logic";

export const InterviewWaitingPage = observer(() => {
  // setDate can be taken off the logic and passed on because the logic binds its methods to
  // itself.
  const { index, setDate, interviews } = useLogic(InterviewWaitingLogic);
  return (
    <Page
      title="面试日程"
      isGrey
      appBar={{
        bgColor: "white",
        actions: <BarButton title="面试管理" onTap={() => RecruiterNavigator.toRedPackage(0)} />,
      }}
      scrolls={false}
    >
      <Tabs index={index} onChanged={setDate}>
        <DayStrip />
      </Tabs>
      <PagedListView list={interviews} isLive>
        {(interview) => (
          <div className="px-12 pt-10">
            <InterviewScheduleCardWidget interview={interview} />
          </div>
        )}
      </PagedListView>
    </Page>
  );
});

/**
 * Draws one tab for each day, in the order of the logic's days, since a tab's position is passed
 * to setDate as the index. Weekdays count from Sunday: 0 picks 日 and 6 picks 六. Tapping the chosen
 * day again also calls setDate, which reloads its list.
 */
const DayStrip = observer(() => {
  const { days, day: chosen, hasScheduled, setDate } = useLogic(InterviewWaitingLogic);
  return (
    <TabRow
      className="bg-white"
      fontSize={13}
      onTapAgain={setDate}
      titles={days.map((day) => {
        // Compared by date, since now() is a different object from the one in the strip; the
        // chosen day comes from the strip itself, so identity is enough there.
        const isToday = day.isSame("day", TownTime.now());
        return (
          <span key={day.at} className="flex w-28 flex-col items-center gap-4 py-8">
            <span className="text-ink">{"日一二三四五六"[day.weekday]}</span>
            <span className={isToday || day === chosen ? "text-brand" : "text-ink-faint"}>
              {isToday ? "今天" : day.day}
            </span>
            <span className="size-4">
              {hasScheduled(day) && (
                <span className="block size-4 rounded-full bg-brand" role="img" aria-label="有面试" />
              )}
            </span>
          </span>
        );
      })}
    />
  );
});

/**
 * A record without a status takes the label under 0, and a status without a label shows an empty
 * text instead of breaking the card.
 */
const InterviewScheduleCardWidget = ({ interview }: { interview: RecruiterInterviewScheduleModelRecord }) => (
  <InterviewCard
    standing={
      <TimeAndState
        time={DateTimeUtils.getHHss(interview.interviewTime)}
        state={interviewLabels[interview.interviewStatus ?? 0] ?? ""}
      />
    }
    isAwaited={interview.interviewStatus === InterviewStatus.WAITE_INTERVIEW}
    avatar={interview.avatar}
    title={`与${quote(interview.nickName ?? "")}的面试`}
    lines={[interview.postName ?? ""]}
  />
);

export const InterviewWaitingBinding = binding(InterviewWaitingPage, InterviewWaitingLogic);
