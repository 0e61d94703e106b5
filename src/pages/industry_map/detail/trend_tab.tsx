/*
 * Draws the monthly change in an industry's posts as a line that a month can be chosen from.
 * TrendTab loads the months, and Trend keeps the choice and has periodOf name the two months that
 * are compared.
 */
import { useState } from "react";
import { Loaded } from "@/core/loaded";
import type { IndustryMapChainModel } from "@/model/industry_map_model";
import { granted } from "@/net/api_response";
import { IndustryApi } from "@/net/apis/industry_api";
import { LineChart } from "@/widgets/charts/line_chart";
import { LoadedView } from "@/widgets/loaded_view";
import { ChartCard, lineMeasures } from "./chart_card";
import { NoRecords } from "./figures";

/** How many more or fewer posts each month has brought than the one before. */
export function TrendTab({ industryCode }: { industryCode: number }) {
  const [months] = useState(() => new Loaded(() => granted(IndustryApi.getIndustryDetailTrend(industryCode))));
  return (
    <div className="flex min-h-0 flex-1 flex-col scrolls-y p-20">
      <LoadedView of={months}>{(months) => <Trend months={months} />}</LoadedView>
    </div>
  );
}

function Trend({ months }: { months: readonly IndustryMapChainModel[] }) {
  // The third month is chosen at first. With fewer months the lookup gives undefined, and the
  // period is empty until one is tapped.
  const [selected, select] = useState(2);
  // This return has to stay below useState, since React needs the same hooks in each render.
  if (months.length === 0) return <NoRecords />;
  return (
    <ChartCard title="招聘数量环比变化" chosen={periodOf(months[selected])}>
      <LineChart
        title="招聘数量环比变化"
        points={months.map(({ month, chain }) => ({ name: String(month ?? ""), value: chain }))}
        selected={selected}
        onSelect={select}
        color="var(--color-brand)"
        measures={lineMeasures(46 * months.length + 108)}
        label={(month) => month && `${month} 月`}
        labelLook="block min-w-46 rounded-13 bg-white py-6 group-aria-pressed:bg-brand group-aria-pressed:text-white"
        tooltip={(month, chain) => `${month && `${month}月`}环比上月${chain}`}
        tooltipLook="rounded-4 border-brand py-5 text-brand"
      />
    </ChartCard>
  );
}

/** The month before, and the chosen one that is compared with it. */
function periodOf(chosen?: IndustryMapChainModel): string {
  // A point without a month has no period to name.
  if (!chosen?.month) return "";
  const { year, month } = chosen;
  // January is compared with December of the year before: year 2020 and month 1 give "2019 年12 月-1
  // 月", while month 5 gives "2020 年4 月-5 月". Without a year only the months are shown.
  const isJanuary = month === 1;
  return `${year ? `${isJanuary ? year - 1 : year} 年` : ""}${isJanuary ? 12 : month - 1} 月-${month} 月`;
}
