import { type ReactNode, useDeferredValue, useLayoutEffect, useRef, useState } from "react";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { type ApiResponse, granted } from "@/net/api_response";
import { Row } from "../row";
import { showChosen } from "../show_chosen";
import { VelmoraImage } from "../velmora_image";
import { VelmoraLoading } from "../velmora_loading";
import { VelmoraLongButton } from "../velmora_long_button";
import { VelmoraToast } from "../velmora_toast";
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
  /** A tap only marks a row, which a button then takes. */
  isConfirmed?: boolean;
}

/** One row out of a list: the current one is marked and in sight, and a tap answers unless it is to be confirmed. */
export const chooseRow = <T,>(options: RowSheetProps<T>): Promise<T | null> =>
  navigator.openSheet<T>(<RowSheet {...options} />);

interface AskedRows<T> extends Omit<RowSheetProps<T>, "rows"> {
  /** Stands above what the server tells: "all of them", say. */
  first?: T;
  /** Said where there is nothing to choose from. */
  ifNone?: string;
}

/** The same out of rows that the server is asked for. Whoever has gone back meanwhile chooses nothing. */
export async function chooseAskedRow<T>(
  call: Promise<ApiResponse<T[]>>,
  { first, ifNone = "暂无数据", ...options }: AskedRows<T>,
): Promise<T | null> {
  const asker = navigator.top;
  const told = await VelmoraLoading.during(granted(call));
  if (!asker?.isOpen) return null;
  const rows = first ? [first, ...told] : told;
  if (rows.length > 0) return chooseRow({ ...options, rows });
  VelmoraToast.show(ifNone);
  return null;
}

/** More rows than the highest sheet has room for. */
const A_SHEETFUL = 20;

export function RowSheet<T>({
  title,
  note,
  rows,
  isCurrent,
  text,
  showCancelIcon = false,
  onChoose,
  isConfirmed = false,
}: RowSheetProps<T>) {
  const layer = useLayer();
  const [marked, mark] = useState(() => rows.find(isCurrent));
  const choose = isConfirmed ? (row: T) => mark(() => row) : (onChoose ?? layer.close);
  const isMarked = (row: T) => (isConfirmed ? row === marked : isCurrent(row));
  const list = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => showChosen(list.current!), []);
  // A company may have thousands of posts: the sheet comes up with those that it shows, the others follow.
  const drawn = useDeferredValue(rows, rows.slice(0, Math.max(0, rows.findIndex(isCurrent)) + A_SHEETFUL));
  return (
    <TitledSheet
      ref={list}
      title={title}
      note={note}
      canClose={showCancelIcon}
      footer={
        isConfirmed && (
          <VelmoraLongButton title="确定" enabled={marked !== undefined} onPressed={() => layer.close(marked)} />
        )
      }
      className="max-h-[calc(60*var(--seen))] pb-16"
    >
      {drawn.map((row, index) => (
        <Row
          key={index}
          aria-pressed={isMarked(row)}
          onTap={() => choose(row)}
          line="border-line not-first:border-t-[0.5px]"
          className="min-h-56 gap-12 py-8 text-16 aria-pressed:font-medium aria-pressed:text-brand"
        >
          <span className="min-w-0 flex-1 whitespace-pre-wrap">{text(row)}</span>
          {isMarked(row) && <VelmoraImage source="assets/images/selected_check.svg" width={24} height={24} />}
        </Row>
      ))}
    </TitledSheet>
  );
}
