/*
 * Holds the paged list of the job seeker's interviews and refreshes it silently on interview news
 * while the page is open.
 */
import { EventBusController, HomeTabEvent } from "@/common/event_model";
import type { Logic, PageOf } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import type { InterviewRecordItem } from "@/model/interview/interview_record_model";
import { InterViewApi } from "@/net/apis/interview_api";
import { recordsPageOf } from "@/net/list_reply";
import { followInterviews } from "@/widgets/interviews/follow_interviews";

/** The interviews to which the job seeker has agreed, the next one first. */
export class WaitInterviewLogic implements Logic {
  page!: PageOf<"/jobhunter/me/wait_interview">;
  readonly interviews = new PagedList<InterviewRecordItem>(
    (page) => recordsPageOf(InterViewApi.getInterviewRecords(page)),
    ({ interviewRecordId }) => interviewRecordId,
  );

  onInit() {
    this.page.whileOpen(...followInterviews(() => void this.interviews.refreshSilently()));
  }

  /**
   * An arrow function, because the view takes it out of the logic. The page closes first, then the
   * event asks for home tab 0.
   */
  readonly toPosts = () => {
    this.page.close();
    EventBusController.eventBus.fire(new HomeTabEvent(0));
  };
}
