/*
 * Holds a strip of days around today, the chosen index in it, and the list of interviews for that
 * day. Changing the index restarts the list, whose request reads the day at that moment. Marks for
 * days with interviews are fetched by month and kept as text keys. News of interviews and the
 * start of a new day both refresh this state while the page is open.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import { taskFeedback } from "@/core/task";
import { onNewDay, TownTime } from "@/core/town_time";
import type { RecruiterInterviewScheduleModelRecord } from "@/model/interview/recruiter_interview_manage_model";
import { RecruiterInterviewManageApi as Api } from "@/net/apis/interview_api";
import { recordsPageOf } from "@/net/list_reply";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { followInterviews } from "@/widgets/interviews/follow_interviews";
import { steps } from "@/widgets/wheels/steps";

/** Days before and after today. */
const REACH = 30;

const monthOf = (day: TownTime) => DateTimeUtils.getYYYYM(day);
/**
 * Must have the same form as the keys built in loadMonth, or a day's mark is never found.
 */
const keyOf = (day: TownTime) => `${monthOf(day)}-${day.day}`;

/**
 * With a reach of 30 the strip has 61 days, today at index 30.
 */
const daysAround = () => steps(-REACH, REACH).map((away) => TownTime.now().add(away, "day"));

/** A recruiter's interviews, day by day. */
export class InterviewWaitingLogic implements Logic {
  page!: PageOf<"/job_management/me/wait_interview">;
  days = daysAround();
  /** The chosen day's place among them. */
  index = REACH;
  /** The days with interviews, as far as they are known. */
  private scheduledDays: ReadonlySet<string> = new Set();

  readonly interviews = new PagedList<RecruiterInterviewScheduleModelRecord>(
    (page) => recordsPageOf(Api.getInterviewSchedule(String(this.day.day), monthOf(this.day), page)),
    ({ interviewRecordId }) => interviewRecordId,
  );

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    const follow = () => {
      this.loadMonths();
      void this.interviews.refreshSilently();
    };
    this.page.whileOpen(...followInterviews(follow), onNewDay(this.goOn));
    this.loadMonths();
  }

  /** Whoever looked at today sees the day that has begun. */
  private goOn() {
    // Read before the strip is replaced, as the day is looked up in it by index.
    const { day, index } = this;
    this.days = daysAround();
    this.loadMonths();
    // A day other than today keeps its date, not its index: tomorrow at 31 moves to 30. One that
    // has dropped off the strip gives -1 and becomes 0.
    const kept = index === REACH ? REACH : this.days.findIndex((one) => one.isSame("day", day));
    this.setDate(Math.max(0, kept));
  }

  onUncovered() {
    this.loadMonths();
  }

  /** Up to four: thirty days may reach beyond February. */
  private loadMonths() {
    for (const month of new Set(this.days.map(monthOf))) this.loadMonth(month).catch(taskFeedback.failed);
  }

  /** A month that does not come keeps its marks. */
  private async loadMonth(month: string) {
    const { responseData } = await Api.getInterviewMonthCount(month);
    if (!responseData) return;
    // The closing dash keeps month "2024-1" from also taking the days of "2024-12".
    const others = [...this.scheduledDays].filter((day) => !day.startsWith(`${month}-`));
    const days = responseData.map(({ year, month, day }) => `${year}-${month}-${day}`);
    this.scheduledDays = new Set([...others, ...days]);
  }

  get day(): TownTime {
    return this.days[this.index]!;
  }

  hasScheduled(day: TownTime): boolean {
    return this.scheduledDays.has(keyOf(day));
  }

  setDate(index: number) {
    this.index = index;
    // Also runs when the index is unchanged, so choosing the same day again loads it afresh.
    void this.interviews.restart();
  }
}
