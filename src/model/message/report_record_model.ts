/*
 * Shapes complaints twice, as short rows inside a page and as one full record. The row has details
 * and remark, the full record has reasons, pictures and the result's description, so neither can
 * stand in for the other. Both carry id and status.
 */
import { anyText, id, int, record, sometimes } from "@/core/record";
import { recordsPage } from "../pages";

/** A complaint in the list of one's own. */
export class ReportRecordListModelRecords extends record({
  auditResultName: anyText,
  corporationName: anyText,
  createTime: anyText,
  details: anyText,
  id,
  outPost: anyText,
  remark: anyText,
  respondentAvatar: anyText,
  respondentId: id,
  respondentName: anyText,
  respondentPhone: sometimes(anyText),
  status: int, // `ReviewStatus`
  typeName: anyText,
}) {}

export class ReportRecordListModel extends record(recordsPage(() => ReportRecordListModelRecords)) {}

/** A complaint in full. */
export class ReportRecordInfoModel extends record({
  auditResultDesc: anyText,
  auditResultName: anyText,
  createTime: anyText,
  id,
  imgUrls: anyText, // "[a, b]"
  reasonContent: anyText,
  reasonNames: anyText,
  respondentAvatar: anyText,
  respondentName: anyText,
  status: int,
  typeName: anyText,
  updateTime: anyText,
}) {}
