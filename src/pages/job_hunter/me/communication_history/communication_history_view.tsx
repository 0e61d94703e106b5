/*
 * Shows the job seeker's records on four tabs, the third of which holds tabs of its own for what
 * was exchanged. The lists come from the logic. `Posts` and the interviews tab both go through
 * `Records`, which wraps a paged list and puts a heading above the first row of each run of rows
 * with the same day.
 */
import { observer } from "mobx-react-lite";
import { type ReactNode, useState } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { PagedList } from "@/core/paged_list";
import { TownTime } from "@/core/town_time";
import type { PostInfoModel } from "@/model/post_info_model";
import { AppNavigator } from "@/routes/app_navigator";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { RecruitmentItem } from "@/widgets/posts/recruitment_item";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { InterviewRecordWidget } from "../interview_record_widget";
import { CommunicationHistoryLogic } from "./communication_history_logic";

/**
 * In the order of the children of `TabPages` below, and of the numbers that openers pass as
 * `type`.
 */
const TITLES = ["我看过", "沟通过", "交换过", "全部面试"];

export const CommunicationHistoryPage = observer(() => {
  const { page, watched, talkedAbout, exchanged, interviews } = useLogic(CommunicationHistoryLogic);
  // A `type` without a title falls back to the first tab: 3 opens "全部面试", while 4 finds nothing in
  // `TITLES` and gives 0. The argument only sets the start; after that the tabs move the index.
  const [index, setIndex] = useState(TITLES[page.args.type] ? page.args.type : 0);
  return (
    <Page title="求职记录" isGrey appBar={{ bgColor: "white" }} scrolls={false}>
      <Tabs index={index} onChanged={setIndex}>
        <TabRow titles={TITLES} isStretched hasBar className="bg-white" />
        <TabPages swipes>
          {/* A post that is opened here becomes the latest one: that does not move the rows that somebody is reading. */}
          <Posts list={watched} isLive={false} />
          <Posts list={talkedAbout} />
          <Tabs>
            <TabRow titles={Object.keys(exchanged)} look="chips" fontSize={13} className="bg-white px-12" />
            <TabPages>
              {Object.entries(exchanged).map(([title, list]) => (
                <Posts key={title} list={list} />
              ))}
            </TabPages>
          </Tabs>
          <Records list={interviews} timeOf={({ interviewTime }) => interviewTime}>
            {(interview, isFirst) => <InterviewRecordWidget interview={interview} hasLine={!isFirst} />}
          </Records>
        </TabPages>
      </Tabs>
    </Page>
  );
});

/**
 * A post stands under the day of its `createTime`; `updateTime` steps in only where that is null
 * or undefined.
 */
const Posts = ({ list, isLive }: { list: PagedList<PostInfoModel>; isLive?: boolean }) => (
  <Records list={list} isLive={isLive} timeOf={({ createTime, updateTime }) => createTime ?? updateTime}>
    {(post) => (
      <div className="px-12 pb-12">
        <RecruitmentItem post={post} onTap={() => void AppNavigator.toPostDetail(post)} />
      </div>
    )}
  </Records>
);

interface RecordsProps<T> {
  list: PagedList<T>;
  /** When it happened. */
  timeOf: (row: T) => string | null;
  /**
   * Passed on to the list view; true unless the caller says otherwise.
   */
  isLive?: boolean;
  /**
   * The second argument lets a row leave out its upper line when a heading stands right above it.
   */
  children: (row: T, isFirstOfDay: boolean) => ReactNode;
}

/** Rows under the days on which they happened. */
function Records<T>({ list, timeOf, isLive = true, children }: RecordsProps<T>) {
  // No row gives undefined, which equals no day. A row whose time yields no text is put under
  // today.
  const dayOf = (row: T | undefined) =>
    row && (DateTimeUtils.getMMdd(timeOf(row)) || TownTime.now().format("MM月DD日"));
  return (
    <PagedListView list={list} isLive={isLive}>
      {(row, index) => {
        const day = dayOf(row);
        // Compares with the row before, so the list must come sorted by time, or a day would get
        // several headings. With the days 05月02日, 05月02日, 05月01日 the headings stand at 0 and 2. At
        // index 0 there is no `rows[-1]`, so the first row gets one too.
        const isFirst = day !== dayOf(list.rows[index - 1]);
        return (
          <>
            {isFirst && <h2 className="px-24 pt-14 pb-8 text-13 font-medium text-ink-soft">{day}</h2>}
            {children(row, isFirst)}
          </>
        );
      }}
    </PagedListView>
  );
}

export const CommunicationHistoryBinding = binding(CommunicationHistoryPage, CommunicationHistoryLogic);
