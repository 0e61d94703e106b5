import { observer } from "mobx-react-lite";
import { type ReactNode, useState } from "react";
import type { IndustryMapCompanyModel } from "@/model/industry_map_model";
import type { ChartProps } from "@/widgets/charts/scaled_strip";
import { LoadedView } from "@/widgets/loaded_view";
import { CompanyRow } from "./company_row";
import { NoRecords } from "./figures";
import { HotAreas } from "./hot_areas";

type Areas = Pick<ChartProps, "points" | "selected" | "onSelect">;

interface AreasTabProps {
  industryCode: number;
  /** The card with the chart that an area is chosen from. */
  children: (areas: Areas, chosen: string) => ReactNode;
}

/** Where an industry is hiring, over the companies of the chosen area. */
export const AreasTab = observer(({ industryCode, children }: AreasTabProps) => {
  const [logic] = useState(() => new HotAreas(industryCode));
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
export const inLines = (name: string) => name.replace(/街道$/, "\n街道");
