import { type ReactNode, useLayoutEffect, useRef } from "react";
import { navigator } from "@/core/navigator";
import { SheetTitle, useLayer } from "@/core/navigator_view";
import { CloseButton } from "../icon_button";
import { showChosen } from "../show_chosen";
import { VelmoraImage } from "../velmora_image";
import { SheetPanel } from "./base_bottom_widget";

interface RowSheetProps<T> {
  title: string;
  /** Small, under the title. */
  note?: string;
  rows: readonly T[];
  isCurrent: (row: T) => boolean;
  /** What stands in a row; the current one is red. */
  text: (row: T) => ReactNode;
  showCancelIcon?: boolean;
  /** Takes a tapped row, with which the sheet closes otherwise. */
  onChoose?: (row: T) => void;
}

/** One row out of a list: the current one is marked and in sight, and a tap answers. */
export const chooseRow = <T,>(options: RowSheetProps<T>): Promise<T | null> =>
  navigator.openSheet<T>(<RowSheet {...options} />);

export function RowSheet<T>({ title, note, rows, isCurrent, text, showCancelIcon, onChoose }: RowSheetProps<T>) {
  const layer = useLayer();
  const choose = onChoose ?? layer.close;
  const list = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => showChosen(list.current!), []);
  return (
    <SheetPanel className="px-24">
      <header className="relative shrink-0 pt-20 pb-8 text-center">
        <SheetTitle className="px-24 text-18 font-bold">{title}</SheetTitle>
        {note && <p className="mt-6 text-13 text-ink-soft">{note}</p>}
        {showCancelIcon && <CloseButton className="absolute top-10 -right-11" />}
      </header>
      <div ref={list} className="relative -mx-24 max-h-[60dvh] scrolls-y px-24 pb-16">
        {rows.map((row, index) => (
          <button
            key={index}
            type="button"
            aria-pressed={isCurrent(row)}
            className="flex min-h-56 w-full items-center gap-12 border-line py-8 text-left text-16 not-first:border-t-[0.5px] reaches-24 presses-row aria-pressed:font-medium aria-pressed:text-brand"
            onClick={() => choose(row)}
          >
            <span className="min-w-0 flex-1 whitespace-pre-wrap">{text(row)}</span>
            {isCurrent(row) && <VelmoraImage source="assets/images/selected_check.svg" width={24} height={24} />}
          </button>
        ))}
      </div>
    </SheetPanel>
  );
}
