/*
 * Keeps a paged list for each kind of record that the job seeker has left behind, and brings them
 * up to date while the page is open. `recordsOf` builds them all on one request, and `postsOf`
 * narrows it to the kinds whose rows are posts. `onInit` then ties the lists to the events that
 * concern them, until the page closes.
 */
import { EventBusController, UnreadMsgNumEvent } from "@/common/event_model";
import type { Logic, PageOf } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import {
  type InterviewRecordItem,
  type JobSeekerRecordModel,
  JobSeekerJobRecordTab as Kind,
} from "@/model/interview/interview_record_model";
import type { PostInfoModel } from "@/model/post_info_model";
import { InterViewApi } from "@/net/apis/interview_api";
import { pageOf, type RecordsPage, recordsIn } from "@/net/list_reply";
import { followInterviews } from "@/widgets/interviews/follow_interviews";
import { followPosts } from "@/widgets/posts/follow_posts";

/**
 * The same request serves each kind, and its reply has separate parts for posts and interviews.
 * `read` picks the part that belongs to `kind`, so the two must match; `keyOf` names what
 * identifies a row.
 */
const recordsOf = <T>(
  kind: Kind,
  read: (reply: JobSeekerRecordModel) => RecordsPage<T> | null,
  keyOf: (row: T) => unknown,
) =>
  new PagedList<T>(
    (page) => pageOf(InterViewApi.getJobSeekerJobRecord(page, kind), (reply) => recordsIn(read(reply))),
    keyOf,
  );

const postsOf = (kind: Kind) =>
  recordsOf<PostInfoModel>(
    kind,
    ({ postInfos }) => postInfos,
    ({ id }) => id,
  );

/** What the job seeker has done so far, the latest first. */
export class CommunicationHistoryLogic implements Logic {
  page!: PageOf<"/jobhunter/me/communication_history">;
  readonly watched = postsOf(Kind.WATCHED);
  readonly talkedAbout = postsOf(Kind.CHATED);
  readonly exchanged = {
    简历: postsOf(Kind.EXCHANGE_RESUME),
    微信: postsOf(Kind.EXCHANGE_WECHAT),
    电话: postsOf(Kind.EXCHANGE_PHONE),
  };
  readonly interviews = recordsOf<InterviewRecordItem>(
    Kind.INTERVIEW,
    ({ interviewRecords }) => interviewRecords,
    ({ interviewRecordId }) => interviewRecordId,
  );

  onInit() {
    // Four lists: the talks and the three exchanges. `watched` and `interviews` stay out, so an
    // unread event does not fetch them again.
    const fromChats = [this.talkedAbout, ...Object.values(this.exchanged)];
    this.page.whileOpen(
      ...[this.watched, ...fromChats].map(followPosts),
      ...followInterviews(() => void this.interviews.refreshSilently()),
      EventBusController.eventBus.on(UnreadMsgNumEvent, () => {
        for (const list of fromChats) void list.refreshSilently(1);
      }),
    );
  }
}
