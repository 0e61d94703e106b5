/*
 * Shows one complaint in two ways over the same logic: the result with its answer, or the steps
 * while it still waits. Whatever the list already knew is drawn at once from the record in the
 * page's arguments, and the rest follows when the model has loaded. A waiting complaint that gets
 * its answer while the page is open turns into the result page in place, without a navigation.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { ComplaintHead, Respondent } from "./complaint_head";
import { ReportRecordInfoLogic } from "./report_record_info_logic";

/** What came of a complaint. */
export const ReportRecordInfoPage = observer(() => {
  const { recordListModelRecords, model } = useLogic(ReportRecordInfoLogic);
  return (
    <Page title="我的举报记录" isGrey className="px-14 py-10">
      <section className="rounded-t-8 bg-white px-24 py-28">
        <ComplaintHead of={recordListModelRecords} />
      </section>
      <section className="mt-10 flex min-h-180 flex-col rounded-b-8 bg-white px-24 py-28">
        <h2 className="text-16 font-bold">审核结果：</h2>
        <LoadedView of={model} isPart>
          {({ auditResultDesc, updateTime }) => (
            <>
              <p className="mt-12 text-14 leading-21 text-ink-soft">{auditResultDesc}</p>
              <p className="mt-auto pt-46 text-right text-14 text-ink-soft">审核时间：{updateTime}</p>
            </>
          )}
        </LoadedView>
      </section>
    </Page>
  );
});

/** How far a complaint has come that still waits for its answer: the latest step first. */
export const ReportRecordSchedulePage = observer(() => {
  const { recordListModelRecords, model } = useLogic(ReportRecordInfoLogic);
  // Status 0 and a model that hasn't loaded are both falsy and stay with the steps; 1 or 2 shows
  // the result. useLogic has to stay above this return, as React needs the same hooks on each
  // draw.
  if (model.value?.status) return <ReportRecordInfoPage />; // answered since the list was read
  return (
    <Page title="举报详情" className="px-24 py-16">
      <Respondent of={recordListModelRecords} />
      <ol className="mt-32 pl-24 text-12 text-ink-soft">
        <Step title="等待受理" dot="bg-brand">
          您的举报已录入，等待受理中…
        </Step>
        <Step title="提交举报信息" dot="bg-[#FFAFAF]">
          <LoadedView of={model} isPart waiting={<span />}>
            {({ createTime }) => createTime}
          </LoadedView>
        </Step>
      </ol>
    </Page>
  );
});

/**
 * The line from one dot to the next is left off the last step. Callers pass the dot's class
 * written out in full, because Tailwind finds class names by scanning the source. The minimum
 * height keeps the step from jumping while its time is still loading.
 */
const Step = ({ title, dot, children }: { title: string; dot: string; children: ReactNode }) => (
  <li className="relative pb-32 not-last:before:absolute not-last:before:top-8 not-last:before:-bottom-8 not-last:before:-left-20 not-last:before:w-1 not-last:before:bg-brand">
    <span className={`absolute top-6 -left-24 size-9 rounded-full ${dot}`} />
    <h2 className="text-15 leading-21 font-bold text-ink">{title}</h2>
    <div className="mt-4 min-h-18">{children}</div>
  </li>
);

export const ReportRecordInfoBinding = binding(ReportRecordInfoPage, ReportRecordInfoLogic);

export const ReportRecordScheduleBinding = binding(ReportRecordSchedulePage, ReportRecordInfoLogic);
