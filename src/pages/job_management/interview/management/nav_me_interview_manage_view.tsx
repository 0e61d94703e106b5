/*
 * Shows a recruiter's interviews under four tabs and connects the cards with the logic's actions.
 * Each tab gives one of the logic's lists to Interviews, together with a function that picks the
 * card for a row. The open tab lives in the logic, so the page's argument can select it and both
 * taps and swipes write it back. Rows change when the logic reloads its lists.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { PagedList } from "@/core/paged_list";
import { setter } from "@/core/setter";
import { TownTime } from "@/core/town_time";
import type { RecruiterInterviewManageModelData as Interview } from "@/model/interview/recruiter_interview_manage_model";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import {
  InterviewAllCardWidget,
  InterviewCardWidget,
  InterviewDoneCardWidget,
  InterviewFeedbackCardWidget,
} from "./interview_cards";
import { NavMeInterviewManageLogic } from "./nav_me_interview_manage_logic";

/**
 * The pages have to stand in the same order as tabTitles, since they are matched by position;
 * moving one means moving its title and the index that callers pass. In the list of all interviews
 * the result picks the card: null gives the plain one with its state, anything else the one with
 * the result but without buttons.
 */
export const NavMeInterviewManagePage = observer(() => {
  const logic = useLogic(NavMeInterviewManageLogic);
  return (
    <Page title="面试管理" isGrey appBar={{ bgColor: "white" }} scrolls={false}>
      <Tabs index={logic.index} onChanged={setter(logic, "index")}>
        <TabRow titles={logic.tabTitles} look="red" fontSize={16} className="bg-white px-4" />
        <TabPages swipes>
          <Interviews list={logic.toFeedback}>
            {(interview) => (
              <InterviewFeedbackCardWidget
                interview={interview}
                onAdmit={() => logic.admit.run(interview)}
                onResult={(result) => logic.sendInterviewResult.run(interview, result)}
              />
            )}
          </Interviews>
          <Interviews list={logic.feedback}>
            {(interview) => (
              <InterviewDoneCardWidget
                interview={interview}
                onResult={(result) => logic.sendInterviewResult.run(interview, result)}
              />
            )}
          </Interviews>
          <Interviews list={logic.signIn} hasDays>
            {(interview) => (
              <InterviewCardWidget
                interview={interview}
                onConfirm={() => logic.onConfirmSignIn.run(interview)}
                onReport={() => logic.report(interview)}
              />
            )}
          </Interviews>
          <Interviews list={logic.all} hasDays>
            {(interview) =>
              interview.interviewResult === null ? (
                <InterviewAllCardWidget interview={interview} />
              ) : (
                <InterviewDoneCardWidget interview={interview} />
              )
            }
          </Interviews>
        </TabPages>
      </Tabs>
    </Page>
  );
});

interface ListProps {
  list: PagedList<Interview>;
  /** The day stands over the first interview of each. */
  hasDays?: boolean;
  /**
   * Called once for each row; the spacing and the day above it are drawn around what it returns.
   */
  children: (interview: Interview) => ReactNode;
}

const Interviews = observer(({ list, hasDays = false, children }: ListProps) => (
  <PagedListView list={list}>
    {(interview, index) => {
      const day = dayOf(interview);
      // For the first row this reads index -1 and gives undefined, so a heading is drawn. After
      // that one appears where the day differs from the row before: 05月20日, 05月20日, 05月21日 gives
      // headings over the first and third. Rows of one day must therefore lie next to each other,
      // or the day is repeated.
      const before = list.rows[index - 1];
      return (
        <div className="px-12 pt-10">
          {hasDays && (!before || dayOf(before) !== day) && <h2 className="pt-6 pb-10 font-medium">{day}</h2>}
          {children(interview)}
        </div>
      );
    }}
  </PagedListView>
));

/**
 * The end time decides the day, and the start time stands in where there is no end. If no day
 * comes out of either, the row is put under today.
 */
const dayOf = ({ interviewEndTime, interviewTime }: Interview) =>
  DateTimeUtils.getMMdd(interviewEndTime ?? interviewTime) || TownTime.now().format("MM月DD日");

export const NavMeInterviewManageBinding = binding(NavMeInterviewManagePage, NavMeInterviewManageLogic);
