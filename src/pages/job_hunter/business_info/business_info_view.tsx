/*
 * Draws one company's register entry above its recruitment and salary charts. The sections take no
 * props: each finds the same BusinessInfoLogic through useLogic and, as an observer, redraws when
 * what it read there changes. The two upper cards share infoModel, the first one also showing its
 * failure and offering the retry. In the chart sections a tap on a tab sets an index in the logic,
 * which answers with other figures, and these go back into Analysis together with the function
 * that draws them.
 */
import { observer } from "mobx-react-lite";
import { navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { BusinessInfoModel } from "@/model/business_info_model";
import { BusinessRecruitEduPieView } from "@/widgets/charts/business_recruit_edu_pie_view";
import { BusinessRecruitExpBarView } from "@/widgets/charts/business_recruit_exp_bar_view";
import { BusinessRecruitTrendLineView } from "@/widgets/charts/business_recruit_trend_line_view";
import {
  BusinessSalaryBarView,
  BusinessSalaryEduBarView,
  BusinessSalaryWorkBarView,
} from "@/widgets/charts/business_salary_bar_view";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { Arrow } from "@/widgets/row";
import { Analysis } from "./analysis";
import { BusinessDetailView } from "./business_detail_view";
import { BusinessInfoLogic } from "./business_info_logic";

/**
 * Bound once at module level and without a logic: the page gets its model as the `info` argument
 * when it is opened.
 */
const BusinessDetail = binding(BusinessDetailView);

export const BusinessInfoPage = () => (
  <Page title="企业详情" isGrey className="px-14 pt-14 pb-[calc(30*var(--spacing)+env(safe-area-inset-bottom,0px))]">
    <CompanyInfo />
    <BusinessInfo />
    <RecruitAnalysis />
    <SalaryAnalysis />
  </Page>
);

const CompanyInfo = observer(() => {
  // The retry is the logic's own, so a tap on this card also asks again for charts that have
  // failed.
  const { infoModel, retry } = useLogic(BusinessInfoLogic);
  return (
    <section className="flex h-86 flex-col justify-center rounded-12 bg-white px-16">
      <LoadedView of={infoModel} isPart onRetry={retry}>
        {({ name, staffNumRange, industry, regStatus }) => (
          <>
            <h2 className="truncate text-18 font-semibold">{name}</h2>
            <div className="mt-6 flex items-center gap-8 text-13 text-ink-faint">
              <span className="truncate">{`${staffNumRange ?? ""} ${industry ?? ""}`}</span>
              <span className="shrink-0 rounded-4 bg-brand/10 px-6 text-11 leading-18 text-brand empty:hidden">
                {regStatus}
              </span>
            </div>
          </>
        )}
      </LoadedView>
    </section>
  );
});

const BusinessInfo = observer(() => {
  // Both are read here, as a missing value alone doesn't tell loading from failure.
  const { value: infoModel, state } = useLogic(BusinessInfoLogic).infoModel;
  if (!infoModel && state === "failed") return null; // the card above says so
  // The model has come but names no credit code, so there are no register facts to list or to
  // open.
  if (infoModel && !infoModel.creditCode) return <NoEntry licenceCheckedAt={infoModel.licenceCheckedAt} />;
  // While the model is on its way the values are undefined: the labels stand over blank lines,
  // whose fixed height keeps the row from jumping when the text comes.
  const facts = [
    ["法定代表人", infoModel?.legalPersonName],
    ["注册资本", infoModel?.regCapital],
    ["成立时间", infoModel?.fromTime],
  ];
  // Disabled until the model is there, so the detail page isn't opened with a null `info`.
  return (
    <button
      type="button"
      aria-label="工商信息"
      disabled={!infoModel}
      className="mt-14 flex w-full items-center gap-8 rounded-12 bg-white py-14 pr-8 pl-12 text-left presses-row"
      onClick={() => navigator.openPage(BusinessDetail, { info: infoModel })}
    >
      <Tag />
      <span className="grid min-w-0 flex-1 grid-cols-3 gap-8 self-stretch rounded-4 bg-brand/10 px-10">
        {facts.map(([label, value]) => (
          <span key={label} className="flex min-w-0 flex-col justify-center gap-6">
            <span className="truncate text-12 text-ink-faint">{label}</span>
            <span className="h-20 truncate text-13">{value}</span>
          </span>
        ))}
      </span>
      <Arrow />
    </button>
  );
});

/**
 * The width makes the text run downwards: 22 less a padding of 5 on either side leaves 12, room
 * for one character of size 12, so the four stand one below another.
 */
const Tag = () => (
  <span className="w-22 shrink-0 rounded-4 bg-brand/10 px-5 py-6 text-center text-12 leading-14 text-brand">
    工商信息
  </span>
);

/** The register wasn't asked: what the company has proven stands there instead. */
const NoEntry = ({ licenceCheckedAt }: Pick<BusinessInfoModel, "licenceCheckedAt">) => (
  <section className="mt-14 flex items-center gap-8 rounded-12 bg-white px-12 py-14">
    <Tag />
    <div className="flex min-w-0 flex-1 flex-col justify-center gap-6 self-stretch rounded-4 bg-brand/10 px-10 text-13">
      {licenceCheckedAt && <p>营业执照已审核（{licenceCheckedAt}）</p>}
      <p className="text-ink-faint">暂无工商登记信息</p>
    </div>
  </section>
);

const RecruitAnalysis = observer(() => {
  const { recruitSelectIndex, selectRecruit, recruitChart, recruitTrends } = useLogic(BusinessInfoLogic);
  // The last record of the trend, which the experience chart takes as well. It is null while the
  // trend hasn't loaded, when it is empty, or when that record has no value.
  const newPosts = recruitTrends.value?.at(-1)?.value ?? null;
  return (
    <Analysis
      title="招聘分析"
      note="基于当前企业在线活跃职位的统计，每周更新，仅供参考"
      charts={{
        // Same order as the array in recruitChart. Index 2 is 学历要求 in both, and the height below
        // counts on that too: 450 for the pie, 332 for the other two.
        招聘趋势: (records) => <BusinessRecruitTrendLineView chartDatas={records} />,
        经验要求: (records) => <BusinessRecruitExpBarView chartDatas={records} newPosts={newPosts} />,
        学历要求: (records) => <BusinessRecruitEduPieView chartDatas={records} />,
      }}
      selectIndex={recruitSelectIndex}
      onSelect={selectRecruit}
      figures={recruitChart}
      height={recruitSelectIndex === 2 ? 450 : 332}
    />
  );
});

const SalaryAnalysis = observer(() => {
  const { salarySelectIndex, selectSalary, salaryChart } = useLogic(BusinessInfoLogic);
  return (
    <Analysis
      title="薪资分析"
      note="基于当前企业在线活跃职位的统计，每周更新"
      charts={{
        // Same order as the array in salaryChart: index 1 draws salaryEdus and index 2 salaryWork.
        // A change to one order needs the same change in the other.
        薪酬分布: (records) => <BusinessSalaryBarView chartDatas={records} />,
        学历薪资: (records) => <BusinessSalaryEduBarView chartDatas={records} />,
        工作经验: (records) => <BusinessSalaryWorkBarView chartDatas={records} />,
      }}
      selectIndex={salarySelectIndex}
      onSelect={selectSalary}
      figures={salaryChart}
      height={298}
      className="pb-20"
    />
  );
});

export const BusinessInfoBinding = binding(BusinessInfoPage, BusinessInfoLogic);
