/*
 * Lists the user's complaints as cards, each a button that opens its record through the logic. The
 * label on a card comes from the same check on status that toReportDetail uses to choose the page,
 * so what it promises and what opens agree.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { ReviewStatus } from "@/shared/codes";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { ComplaintHead } from "./complaint_head";
import { ReportRecordLogic } from "./report_record_logic";

/**
 * After a silent refresh, the label of a complaint that has been answered turns from 等待回复 to 查看回复
 * and loses its brand colour.
 */
export const ReportRecordPage = observer(() => {
  const logic = useLogic(ReportRecordLogic);
  return (
    <Page title="我的举报记录" isGrey scrolls={false}>
      <PagedListView list={logic.records} isLive>
        {(record) => (
          <div className="px-14 py-5">
            <button
              type="button"
              className="block w-full overflow-hidden rounded-8 bg-white px-25 pt-14 pb-12 text-left presses-row"
              onClick={() => logic.toReportDetail(record)}
            >
              <span
                className={`block text-right text-11 ${record.status === ReviewStatus.waits ? "text-brand" : "text-ink-soft"}`}
              >
                {record.status === ReviewStatus.waits ? "等待回复" : "查看回复"}
              </span>
              <ComplaintHead of={record} />
            </button>
          </div>
        )}
      </PagedListView>
    </Page>
  );
});

export const ReportRecordBinding = binding(ReportRecordPage, ReportRecordLogic);
