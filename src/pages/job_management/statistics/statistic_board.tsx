/*
 * Draws a group of figures as a board, and the sheet that compares them with the period before.
 * The board shows the current counts alone; a tap hands its whole group to the sheet, which
 * therefore needs no request of its own. There each figure gets two bars measured against their
 * common sum.
 */
import { navigator } from "@/core/navigator";
import { Arrow } from "@/widgets/row";
import { TitledSheet } from "@/widgets/sheets/titled_sheet";
import { VelmoraImage } from "@/widgets/velmora_image";
import type { Figure, FigureGroup } from "./figures";

/** The figures of a group; a tap shows them beside those of the period before. */
export const StatisticBoardWidget = ({ group }: { group: FigureGroup }) => (
  <button
    type="button"
    className="w-full rounded-12 bg-white px-16 pt-14 pb-16 text-left"
    onClick={() => StatisticBoardBottomSheet.show(group)}
  >
    <span className="flex items-center justify-between">
      <GroupTitle {...group} />
      <Arrow />
    </span>
    <span className="mt-14 flex">
      {group.items.map(({ title, count }) => (
        <span key={title} className="flex flex-1 flex-col items-center gap-6">
          <span data-figure className="font-digits text-24 leading-28">
            {count}
          </span>
          <span className="text-12 text-ink-faint">{title}</span>
        </span>
      ))}
    </span>
  </button>
);

/**
 * Shared by the board and the sheet. It is made of spans because the board is a button, which may
 * not hold headings or blocks.
 */
const GroupTitle = ({ icon, title }: Pick<FigureGroup, "icon" | "title">) => (
  <span className="flex items-center gap-8 text-16 font-medium">
    <VelmoraImage source={icon} width={24} height={24} />
    {title}
  </span>
);

export const StatisticBoardBottomSheet = {
  // The titles serve as keys here and on the board, so they must differ within a group.
  show: (group: FigureGroup) =>
    navigator.openSheet(
      <TitledSheet title="数据对比" className="pt-8 pb-24">
        <GroupTitle {...group} />
        <div className="mt-12 grid gap-10">
          {group.items.map((item) => (
            <StatisticBoardBottomWidget key={item.title} {...item} />
          ))}
        </div>
      </TitledSheet>,
    ),
};

/** Two bars that share the width by their figures. */
const StatisticBoardBottomWidget = ({ title, count, previous }: Figure) => (
  <section className="grid grid-cols-[auto_1fr_auto] items-center gap-x-12 gap-y-8 rounded-12 bg-ground px-16 py-12 text-13">
    <h3 className="col-span-3 text-14">{title}</h3>
    <Bar title="当前" figure={count} total={count + previous} look="bg-brand text-brand" />
    <Bar title="之前" figure={previous} total={count + previous} look="bg-[#D8D8D8]" />
  </section>
);

interface BarProps {
  title: string;
  figure: number;
  /**
   * The sum of both figures: 5 and 3 give bars of 62.5% and 37.5%. A sum of 0 is divided by 1
   * instead, so both bars are 0% wide and not NaN.
   */
  total: number;
  /**
   * Classes for the bar and its number alike; a text colour among them shows on the number only.
   */
  look: string;
}

/**
 * Three cells without a box of their own: they fall into the three columns of the grid around
 * them.
 */
const Bar = ({ title, figure, total, look }: BarProps) => (
  <>
    <span className="text-ink-soft">{title}</span>
    <span className="h-8 overflow-hidden rounded-4 bg-white">
      <span
        className={`block h-full origin-left rounded-4 transition-transform duration-500 ease-out starting:scale-x-0 ${look}`}
        style={{ width: `${(100 * figure) / (total || 1)}%` }}
      />
    </span>
    <span className={`min-w-24 text-right font-digits text-16 ${look} bg-transparent`}>{figure}</span>
  </>
);
