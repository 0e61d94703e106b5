import { type ReactNode, useLayoutEffect, useRef } from "react";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_view";
import { Row } from "../row";
import { showChosen } from "../show_chosen";
import { VelmoraImage } from "../velmora_image";
import { TitledSheet } from "./titled_sheet";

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

export function RowSheet<T>({
  title,
  note,
  rows,
  isCurrent,
  text,
  showCancelIcon = false,
  onChoose,
}: RowSheetProps<T>) {
  const layer = useLayer();
  const choose = onChoose ?? layer.close;
  const list = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => showChosen(list.current!), []);
  return (
    <TitledSheet
      ref={list}
      title={title}
      note={note}
      canClose={showCancelIcon}
      className="max-h-[calc(60*var(--seen))] pb-16"
    >
      {rows.map((row, index) => (
        <Row
          key={index}
          aria-pressed={isCurrent(row)}
          onTap={() => choose(row)}
          line="border-line not-first:border-t-[0.5px]"
          className="min-h-56 gap-12 py-8 text-16 aria-pressed:font-medium aria-pressed:text-brand"
        >
          <span className="min-w-0 flex-1 whitespace-pre-wrap">{text(row)}</span>
          {isCurrent(row) && <VelmoraImage source="assets/images/selected_check.svg" width={24} height={24} />}
        </Row>
      ))}
    </TitledSheet>
  );
}
