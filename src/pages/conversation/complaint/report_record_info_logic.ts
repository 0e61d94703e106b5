import { followNotices } from "@/controller/follow_notices";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import type { ReportRecordListModelRecords } from "@/model/message/report_record_model";
import { granted } from "@/net/api_response";
import { MessageApi } from "@/net/apis/message_api";

/** One complaint, answered or not: first as the list knows it, then in full. */
export class ReportRecordInfoLogic implements Logic {
  page!: PageOf<"/jobhunter/conversation/report_record_info">;
  readonly model = new Loaded(() => granted(MessageApi.getReportRecordInfo(this.recordListModelRecords.id ?? 0)));

  /** The answer may come while somebody waits for it here. */
  onInit() {
    this.page.whileOpen(followNotices(this.model.load));
  }

  get recordListModelRecords(): ReportRecordListModelRecords {
    return this.page.args.data;
  }
}
