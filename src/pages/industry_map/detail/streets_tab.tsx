/*
 * Draws the streets where an industry is hiring as a line, on points and a choice that come from
 * AreasTab.
 */
import { LineChart } from "@/widgets/charts/line_chart";
import { AreasTab, inLines } from "./areas_tab";
import { ChartCard, lineMeasures } from "./chart_card";

/**
 * The width grows with the streets, so 6 of them give 55 * 6 + 108 = 438, and the card names the
 * chosen one.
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
