import dayjs, { type Dayjs } from "dayjs";
import { makeAutoObservable } from "mobx";
import type { Logic } from "@/core/layer";
import type { PageOf } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import { serverNow } from "@/core/server_time";
import { taskSigns } from "@/core/task";
import type { RecruiterInterviewScheduleModelRecord } from "@/model/interview/recruiter_interview_manage_model";
import { RecruiterInterviewManageApi as Api } from "@/net/apis/interview_api";
import { recordsPageOf } from "@/net/list_reply";
import { DateTimeUtils } from "@/utils/date_time_utils";
import { followInterviews } from "@/widgets/interviews/follow_interviews";
import { steps } from "@/widgets/wheels/steps";

/** Days before and after today. */
const REACH = 30;

const monthOf = (day: Dayjs) => DateTimeUtils.getYYYYM(day.toDate());
const keyOf = (day: Dayjs) => `${monthOf(day)}-${day.date()}`;

/** A recruiter's interviews, day by day. */
export class InterviewWaitingLogic implements Logic {
  page!: PageOf<"/job_management/me/wait_interview">;
  readonly days = steps(-REACH, REACH).map((away) => dayjs(serverNow()).startOf("day").add(away, "day"));
  /** The chosen day's place among them. */
  index = REACH;
  /** The days with interviews, as far as they are known. */
  private scheduledDays: ReadonlySet<string> = new Set();

  readonly interviews = new PagedList<RecruiterInterviewScheduleModelRecord>(
    (page) => recordsPageOf(Api.getInterviewSchedule(String(this.day.date()), monthOf(this.day), page)),
    ({ interviewRecordId }) => interviewRecordId,
  );

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    const follow = () => {
      this.loadMonths();
      void this.interviews.renew();
    };
    this.page.whileOpen(...followInterviews(follow));
    this.loadMonths();
  }

  onUncovered() {
    this.loadMonths();
  }

  /** Up to four: thirty days may reach beyond February. */
  private loadMonths() {
    for (const month of new Set(this.days.map(monthOf))) this.loadMonth(month).catch(taskSigns.failed);
  }

  /** A month that does not come keeps its marks. */
  private async loadMonth(month: string) {
    const { responseData } = await Api.getInterviewMonthCount(month);
    if (!responseData) return;
    const others = [...this.scheduledDays].filter((day) => !day.startsWith(`${month}-`));
    const days = responseData.map(({ year, month, day }) => `${year}-${month}-${day}`);
    this.scheduledDays = new Set([...others, ...days]);
  }

  get day(): Dayjs {
    return this.days[this.index]!;
  }

  hasScheduled(day: Dayjs): boolean {
    return this.scheduledDays.has(keyOf(day));
  }

  setDate(index: number) {
    this.index = index;
    void this.interviews.restart();
  }
}
