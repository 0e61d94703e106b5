/*
 * Hands the monthly figures to a line chart and repeats the last one in the header above it.
 */
import { LineChart } from "./line_chart";
import { NoFigures } from "./no_figures";
import { RecruitHeader } from "./recruit_header";
import { asDecimal, type Records } from "./scale";

/** A company's new posts, month by month. */
export function BusinessRecruitTrendLineView({ chartDatas }: { chartDatas: Records }) {
  // Also guards the header below, which reads the last record without a check.
  if (chartDatas.length === 0) return <NoFigures />;
  // The strip grows by 46 with each month: eight months make it 46 * 8 + 108 = 476 wide.
  return (
    <div className="flex h-full flex-col">
      <RecruitHeader newPosts={chartDatas.at(-1)!.value} />
      <div className="min-h-0 flex-1">
        <LineChart
          title="招聘趋势"
          points={chartDatas}
          color="var(--color-brand)"
          measures={{ unitAt: 10, top: 29.5, step: 32, labelAt: 200, width: 46 * chartDatas.length + 108 }}
          unitLabel="（个）"
          label={(name) => `${name} 月`}
          tooltip={(name, value) => `${name}月环比上月${asDecimal(value)}`}
          tooltipLook="rounded-4 border-brand py-5 text-center text-[#FF3133]"
        />
      </div>
    </div>
  );
}
