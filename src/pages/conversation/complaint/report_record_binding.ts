/*
 * Ties the page of complaints already made to the logic that loads them.
 */
import { binding } from "@/core/layer";
import { ReportRecordLogic } from "./report_record_logic";
import { ReportRecordPage } from "./report_record_view";

export const ReportRecordBinding = binding(ReportRecordPage, ReportRecordLogic);
