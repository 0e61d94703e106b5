/*
 * Draws three bar charts of salaries through one shared component, which fixes colour and measures
 * and shows a substitute when there are no records. The charts differ in their title, texts and
 * the shape of the tooltip.
 */
import { BarChart } from "./bar_chart";
import { NoFigures } from "./no_figures";
import { asDecimal, type Records } from "./scale";

interface SalaryBarsProps {
  title: string;
  chartDatas: Records;
  unitLabel: string;
  markUnit?: string;
  tooltip: (name: string, value: number) => string;
  /**
   * Classes added to the look that all tooltips here share.
   */
  tooltipLook: string;
}

/**
 * `texts` gathers the title, units and tooltip text, which pass to the chart unchanged.
 */
function SalaryBars({ chartDatas, tooltipLook, ...texts }: SalaryBarsProps) {
  if (chartDatas.length === 0) return <NoFigures />;
  // Every bar gets 66 of width, so five bands make a strip of 330.
  return (
    <BarChart
      {...texts}
      points={chartDatas}
      color="#5CDAC7"
      measures={{ unitAt: 34.5, top: 57, step: 31, labelAt: 220, width: 66 * chartDatas.length }}
      label={(name) => name}
      tooltipLook={`border-[#5CDAC7] py-2.5 text-[#5CDAC7] ${tooltipLook}`}
    />
  );
}

/** How a company's posts spread over the salary bands. */
export const BusinessSalaryBarView = ({ chartDatas }: { chartDatas: Records }) => (
  <SalaryBars
    title="薪酬分布"
    chartDatas={chartDatas}
    unitLabel="(百分比)"
    tooltip={(name, value) => `${name}占比：${asDecimal(value)}%`}
    tooltipLook="rounded-15 text-center"
  />
);

/**
 * Shared by both charts of average salaries, so a change here reaches the two of them.
 */
const averages = {
  unitLabel: "（¥）",
  markUnit: "K",
  tooltip: (name: string, value: number) => `${name}\n平均薪资：${value}K`,
  tooltipLook: "rounded-30",
};

export const BusinessSalaryEduBarView = ({ chartDatas }: { chartDatas: Records }) => (
  <SalaryBars title="学历薪资" chartDatas={chartDatas} {...averages} />
);

export const BusinessSalaryWorkBarView = ({ chartDatas }: { chartDatas: Records }) => (
  <SalaryBars title="工作经验" chartDatas={chartDatas} {...averages} />
);
