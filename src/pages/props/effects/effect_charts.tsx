import { observer } from "mobx-react-lite";
import type { Loaded } from "@/core/loaded";
import type { ChartModel } from "@/model/props/effect_models";
import { AreaChart } from "@/widgets/charts/area_chart";
import { LoadedView } from "@/widgets/loaded_view";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { dayText, fullDay } from "./day_texts";

const DAYS = 4;

interface EffectChartsProps {
  charts: Record<string, Loaded<ChartModel>>;
  /** What the time before the prop is called. */
  before: string;
  /** In place of the days, when the first one is still to come. */
  waiting?: string;
  /** As long as nobody has come, the dates stand there alone. */
  hidesNobody?: boolean;
}

/** How many people a prop has brought on each of its last days, with a tab for each kind. */
export const EffectCharts = ({ charts, before, waiting, hidesNobody = false }: EffectChartsProps) => (
  <Tabs>
    <TabRow titles={Object.keys(charts)} hasBar className="-mx-12" />
    <TabPages>
      {Object.entries(charts).map(([title, chart]) => (
        <div key={title} className="flex h-240 flex-col pt-8">
          <LoadedView of={chart} isPart>
            {(chart) => (
              <Days
                title={title}
                chart={hidesNobody && !chart.ydata?.some((count) => count) ? chart.with({ ydata: [] }) : chart}
                before={before}
                waiting={waiting}
              />
            )}
          </LoadedView>
        </div>
      ))}
    </TabPages>
  </Tabs>
);

interface DaysProps extends Pick<EffectChartsProps, "before" | "waiting"> {
  title: string;
  chart: ChartModel;
}

const Days = observer(({ title, chart, before, waiting }: DaysProps) => {
  const dates = chart.xdata?.slice(-DAYS) ?? [];
  const counts = chart.ydata?.slice(-DAYS) ?? [];
  return (
    <>
      <p className="flex h-28 items-center justify-between rounded-14 bg-[#D8D8D8]/20 px-12 text-12 text-ink-soft">
        {fullDay(dates.at(-1))}
        {chart.before !== null && (
          <span className="flex items-center gap-6">
            <span className="size-6 rounded-full bg-brand" />
            {before}
            {chart.before}人
          </span>
        )}
      </p>
      {waiting && dates.length === 0 ? (
        <p className="my-auto text-center text-13 text-ink-faint">{waiting}</p>
      ) : (
        <AreaChart
          title={title}
          points={dates.map((date, at) => ({ label: dayText(date), value: counts[at] ?? null }))}
        />
      )}
    </>
  );
});
