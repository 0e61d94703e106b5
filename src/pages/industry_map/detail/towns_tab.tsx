/*
 * Draws the towns where an industry is hiring as bars, with AreasTab supplying the points and
 * showing the companies below.
 */
import { BarChart } from "@/widgets/charts/bar_chart";
import { AreasTab, inLines } from "./areas_tab";
import { ChartCard } from "./chart_card";

/**
 * Each bar takes 55, so 6 towns make a chart 330 wide; the pressed label is enlarged instead of
 * naming the town in the card.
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
