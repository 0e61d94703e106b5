import { curveMonotoneX, line } from "d3-shape";
import type { ChartDataModel } from "@/model/chart_data_model";
import { NoFigures } from "./no_figures";
import { RecruitHeader } from "./recruit_header";
import { asDecimal, type Records } from "./scale";
import { ScaledStrip } from "./scaled_strip";

const STEP = 32;

/** A company's new posts, month by month. */
export function BusinessRecruitTrendLineView({ chartDatas }: { chartDatas: Records }) {
  if (chartDatas.length === 0) return <NoFigures />;
  return (
    <div className="flex h-full flex-col">
      <RecruitHeader newPosts={chartDatas.at(-1)!.value} />
      <div className="min-h-0 flex-1">
        <ScaledStrip
          title="招聘趋势"
          records={chartDatas}
          measures={{ unitAt: 10, top: 29.5, step: STEP, labelAt: 200, width: 46 * chartDatas.length + 108 }}
          unitLabel="（个）"
          label={(name) => `${name} 月`}
          tooltip={(name, value) => `${name}月环比上月${asDecimal(value)}`}
          tooltipGap={8}
          tooltipLook="rounded-4 border-brand py-5 text-center text-[#FF3133]"
        >
          {({ selected, x, y }) => {
            const trend = line<ChartDataModel>(
              (_, index) => x(index),
              ({ value }) => y(value),
            ).curve(curveMonotoneX);
            const [left, point] = [x(selected), y(chartDatas[selected]!.value)];
            const top = point - 0.6 * STEP;
            return (
              <>
                <rect x={left - 15} y={top} width={30} height={y(0) - top} fill="#F42F2F" fillOpacity={0.2} />
                <path
                  d={trend(chartDatas) ?? ""}
                  fill="none"
                  stroke="#FF3133"
                  strokeWidth={3}
                  strokeLinecap="round"
                  className="drop-shadow-[8px_8px_10px_rgb(244_47_47/0.3)]"
                />
                <circle cx={left} cy={point} r={5.5} fill="#F42F2F" stroke="white" strokeWidth={3} />
              </>
            );
          }}
        </ScaledStrip>
      </div>
    </div>
  );
}
