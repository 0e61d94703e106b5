/*
 * Shows where an industry is hiring: a chart of areas, and under it the companies of the chosen
 * one. AreasTab keeps a HotAreas and hands the points, the choice and its handler to a render
 * function, so that the towns can be bars and the streets a line over the same logic. A tap on the
 * chart runs select, which swaps in a new loader for the companies. The former rows are shown
 * while that one waits.
 */
import { observer } from "mobx-react-lite";
import { type ReactNode, useState } from "react";
import type { IndustryMapCompanyModel } from "@/model/industry_map_model";
import { BarChart } from "@/widgets/charts/bar_chart";
import { LineChart } from "@/widgets/charts/line_chart";
import type { ChartProps } from "@/widgets/charts/scaled_strip";
import { LoadedView } from "@/widgets/loaded_view";
import { ChartCard, lineMeasures } from "./chart_card";
import { CompanyRow } from "./company_row";
import { NoRecords } from "./figures";
import { HotAreas } from "./hot_areas";

/**
 * The props of a chart that AreasTab fills in; measures, labels and looks stay with the tab that
 * draws it.
 */
type Areas = Pick<ChartProps, "points" | "selected" | "onSelect">;

interface AreasTabProps {
  industryCode: number;
  /** The card with the chart that an area is chosen from. */
  children: (areas: Areas, chosen: string) => ReactNode;
}

/** Where an industry is hiring, over the companies of the chosen area. */
const AreasTab = observer(({ industryCode, children }: AreasTabProps) => {
  // The initializer runs once per mounted tab, so the choice and the loaded companies outlast a
  // new render. The logic keeps the industryCode of the first render.
  const [logic] = useState(() => new HotAreas(industryCode));
  // selected starts at 2, the third area. With only two areas, area is undefined at first: the
  // chosen name is "" and the companies are left out until one of the two is tapped.
  const { areas, area, selected, select, companies, before } = logic;
  return (
    <div className="flex min-h-0 flex-1 flex-col gap-20 scrolls-y p-20">
      <LoadedView of={areas}>
        {(areas) =>
          areas.length === 0 ? (
            <NoRecords />
          ) : (
            <>
              {children(
                {
                  points: areas.map(({ name, ratio }) => ({ name, value: ratio ?? 0 })),
                  selected,
                  onSelect: select,
                },
                area?.name ?? "",
              )}
              {area && (
                <LoadedView of={companies} isPart waiting={before && <Companies rows={before} />}>
                  {(rows) => <Companies rows={rows} />}
                </LoadedView>
              )}
            </>
          )
        }
      </LoadedView>
    </div>
  );
});

/**
 * Without rows this yields false, which React draws as nothing, so no heading stands over an empty
 * card.
 */
const Companies = ({ rows }: { rows: readonly IndustryMapCompanyModel[] }) =>
  rows.length > 0 && (
    <section className="shrink-0 overflow-hidden rounded-12 bg-white px-20 *:last:border-b-0">
      <h2 className="pt-20 text-18 font-medium">公司推荐</h2>
      {rows.map((company) => (
        <CompanyRow key={company.corporationId} company={company} margin={20} />
      ))}
    </section>
  );

/** "街道" is not torn apart where a name needs more than one line. */
const inLines = (name: string) => name.replace(/街道$/, "\n街道");

/**
 * The chart widens by 55 for each town, so 10 towns make it 550 wide. The chosen name is not taken
 * from AreasTab here; the label of the pressed bar grows instead.
 */
export const TownsTab = ({ industryCode }: { industryCode: number }) => (
  <AreasTab industryCode={industryCode}>
    {(areas) => (
      <ChartCard title="热招乡镇">
        <BarChart
          {...areas}
          title="热招乡镇"
          color="#5CDAC7"
          measures={{ side: 45, top: 32, step: 34, labelAt: 214, width: 55 * areas.points.length }}
          markUnit="%"
          label={inLines}
          labelLook="line-clamp-3 whitespace-pre-line text-ink-soft group-aria-pressed:text-15 group-aria-pressed:font-medium group-aria-pressed:text-ink"
          tooltip={(_, ratio) => `在招公司占比：${ratio}%`}
          tooltipLook="rounded-15 border-[#5CDAC7] pt-5 text-center text-[#5CDAC7]"
        />
      </ChartCard>
    )}
  </AreasTab>
);

/**
 * A line adds 108 to the 55 for each street: 10 streets give 55 * 10 + 108 = 658. ChartCard leaves
 * out its second line only for undefined, so an empty chosen name still keeps its height.
 */
export const StreetsTab = ({ industryCode }: { industryCode: number }) => (
  <AreasTab industryCode={industryCode}>
    {(areas, chosen) => (
      <ChartCard title="热招街道" chosen={chosen}>
        <LineChart
          {...areas}
          title="热招街道"
          color="#6C6AF9"
          measures={lineMeasures(55 * areas.points.length + 108)}
          markUnit="%"
          label={inLines}
          labelLook="line-clamp-2 whitespace-pre-line text-ink"
          tooltip={(_, ratio) => `在招公司占比：${ratio}%`}
          tooltipLook="rounded-15 border-[#6C6AF9] py-5 text-center text-[#6C6AF9]"
        />
      </ChartCard>
    )}
  </AreasTab>
);
