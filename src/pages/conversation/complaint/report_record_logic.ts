/*
 * Keeps the paged list of the user's complaints and picks the page that a tapped one opens. While
 * the list is open, notices make it load again, so an answer shows without a pull or a tap.
 */
import { followNotices } from "@/controller/follow_notices";
import type { Layer, Logic } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import type { ReportRecordListModelRecords } from "@/model/message/report_record_model";
import { MessageApi } from "@/net/apis/message_api";
import { recordsPageOf } from "@/net/list_reply";
import { AppNavigator } from "@/routes/app_navigator";
import { ReviewStatus } from "@/shared/codes";

/** The complaints that somebody has made. */
export class ReportRecordLogic implements Logic {
  page!: Layer;
  readonly records = new PagedList<ReportRecordListModelRecords>(
    (page) => recordsPageOf(MessageApi.getReportRecordList(page)),
    ({ id }) => id,
  );

  onInit() {
    this.page.whileOpen(followNotices(() => this.records.refreshSilently()));
  }

  toReportDetail(record: ReportRecordListModelRecords) {
    // Status 0 waits and leads to the schedule; 1 and 2 lead to the result.
    if (record.status === ReviewStatus.waits) void AppNavigator.toReportRecordSchedule(record);
    else void AppNavigator.toReportRecordInfo(record);
  }
}
