/*
 * Shows a titled card with a row of buttons that switch between charts. The caller owns the choice
 * and the figures: a tap only reports an index, and the caller passes back the new index with the
 * figures that belong to it. LoadedView then hands the loaded records to the chosen draw function.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { useLogic } from "@/core/navigator_hooks";
import type { ChartDataModel } from "@/model/chart_data_model";
import { LoadedView } from "@/widgets/loaded_view";
import { unit } from "@/widgets/unit";
import { BusinessInfoLogic, type Figures } from "./business_info_logic";

type Draw = (records: readonly ChartDataModel[]) => ReactNode;

interface AnalysisProps {
  title: string;
  note: string;
  /** The charts by their names. */
  charts: Record<string, Draw>;
  /**
   * Counts in the order in which charts lists its entries, and must lie within it.
   */
  selectIndex: number;
  onSelect: (index: number) => void;
  /** Of the chosen chart. */
  figures: Figures;
  /** Of the card, which is as high before the figures have come as after. */
  height: number;
  className?: string;
}

/** A choice of charts over the chosen one. */
export const Analysis = observer(
  ({ title, note, charts, selectIndex, onSelect, figures, height, className = "" }: AnalysisProps) => {
    // The retry is that of the whole page: it asks again for the other parts that failed too, not
    // just for this chart.
    const { retry } = useLogic(BusinessInfoLogic);
    // Object.values and Object.keys run in the same order, so the button at an index and the chart
    // at that index belong together. Names that look like whole numbers would be sorted to the
    // front and break the order as written.
    const draw = Object.values(charts)[selectIndex]!;
    return (
      <section className="mt-30">
        <h2 className="text-18 font-semibold">{title}</h2>
        <p className="mt-4 line-clamp-2 text-12 text-ink-faint">{note}</p>
        <div className="mt-14 flex h-34 overflow-hidden rounded-8 border-[0.5px] border-ink-faint/40 bg-white text-14">
          {Object.keys(charts).map((name, index) => (
            <button
              key={name}
              type="button"
              aria-pressed={index === selectIndex}
              className={`flex-1 transition-colors ${index === selectIndex ? "bg-brand text-white" : "text-ink-faint"}`}
              onClick={() => onSelect(index)}
            >
              {name}
            </button>
          ))}
        </div>
        <div
          className={`mt-14 flex flex-col rounded-12 bg-white px-20 pt-20 transition-[height] duration-200 ease-out ${className}`}
          style={{ height: unit(height) }}
        >
          <LoadedView of={figures} isPart onRetry={retry}>
            {draw}
          </LoadedView>
        </div>
      </section>
    );
  },
);
