/*
 * Puts two pages on one logic: the result of a complaint, and the steps of one still waiting.
 */
import { binding } from "@/core/layer";
import { ReportRecordInfoLogic } from "./report_record_info_logic";
import { ReportRecordInfoPage, ReportRecordSchedulePage } from "./report_record_info_view";

export const ReportRecordInfoBinding = binding(ReportRecordInfoPage, ReportRecordInfoLogic);
export const ReportRecordScheduleBinding = binding(ReportRecordSchedulePage, ReportRecordInfoLogic);
