/*
 * Draws a loaded list as one scrolling column, or the notice for no records when the list is
 * empty.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import type { Loaded } from "@/core/loaded";
import { NoFigures } from "@/widgets/charts/no_figures";
import { LoadedView } from "@/widgets/loaded_view";

/**
 * children goes straight to map, so it gets each row with its position, and what it returns needs
 * a key of its own.
 */
interface FiguresProps<T> {
  of: Loaded<readonly T[]>;
  className: string;
  children: (row: T, index: number) => ReactNode;
}

/** What a tab scrolls: its rows, or that there are none. */
export const Figures = observer(<T,>({ of, className, children }: FiguresProps<T>) => (
  <LoadedView of={of}>
    {(rows) =>
      rows.length > 0 ? (
        <div className="min-h-0 flex-1 scrolls-y">
          <div className={className}>{rows.map(children)}</div>
        </div>
      ) : (
        <NoRecords />
      )
    }
  </LoadedView>
));

export const NoRecords = () => <NoFigures title="暂无记录" />;
