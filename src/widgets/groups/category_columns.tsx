import { type ReactNode, useLayoutEffect, useRef } from "react";
import { showChosen } from "../show_chosen";
import { unit } from "../unit";

interface ColumnsProps {
  categories: readonly { name: string | null }[];
  index: number;
  onChanged: (index: number) => void;
  /** What the page leaves free beside it. */
  margin?: number;
  /** What the current category holds. */
  children: ReactNode;
}

/** Categories at the left, of which one is open at the right. Fills what its column leaves. */
export function CategoryColumns({ categories, index, onChanged, margin = 16, children }: ColumnsProps) {
  const column = useRef<HTMLDivElement>(null);
  const isPlaced = useRef(false);
  useLayoutEffect(() => {
    showChosen(column.current!, "[aria-selected=true]", isPlaced.current ? "smooth" : "instant");
    isPlaced.current = true;
  }, [index]);
  return (
    <div className="flex min-h-0 flex-1">
      <div
        ref={column}
        role="tablist"
        aria-orientation="vertical"
        className="relative w-140 shrink-0 scrolls-y border-r-[0.5px] border-line"
      >
        {categories.map(({ name }, at) => (
          <button
            key={at}
            type="button"
            role="tab"
            aria-selected={at === index}
            className="flex min-h-50 w-full items-center py-8 pr-4 text-left text-14 presses-row aria-selected:text-brand"
            style={{ paddingLeft: unit(margin) }}
            onClick={() => onChanged(at)}
          >
            {name}
          </button>
        ))}
      </div>
      {children}
    </div>
  );
}
