/*
 * Draws a list whose rows change places by a drag or by two buttons that show on keyboard focus. A
 * press hands the pointer to a RowDrag, whose callbacks keep `lifted` up to date; the other rows
 * take their shift from it while rendering. The order itself belongs to the parent: onMove reports
 * the change, and the parent has to pass the new rows back at once, because glide measures them
 * straight after.
 */
import { type PointerEvent, type ReactNode, useEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { VelmoraImage } from "@/widgets/velmora_image";
import { RowDrag } from "./row_drag";

interface SortableRowsProps<T> {
  rows: readonly T[];
  keyOf: (row: T) => number;
  nameOf: (row: T) => string;
  onMove: (from: number, to: number) => void;
  children: (row: T) => ReactNode;
}

/** Rows that are put into another order: the lifted one follows the finger, the others make room. */
export function SortableRows<T>({ rows, keyOf, nameOf, onMove, children }: SortableRowsProps<T>) {
  const list = useRef<HTMLOListElement>(null);
  const drag = useRef<RowDrag>(null);
  const [lifted, setLifted] = useState<{ from: number; to: number } | null>(null);

  useEffect(() => {
    const area = list.current!;
    // The browser asks with each move whether it may scroll.
    const stay = (event: TouchEvent) => {
      if (drag.current?.isLifted && event.cancelable) event.preventDefault();
    };
    // React listens for touchmove passively, where preventDefault has no effect, so this listener
    // is added by hand.
    area.addEventListener("touchmove", stay, { passive: false });
    return () => area.removeEventListener("touchmove", stay);
  }, []);

  const press = (event: PointerEvent<HTMLElement>, from: number) => {
    // A second finger or another mouse button starts no drag.
    if (!event.isPrimary || event.button !== 0) return;
    const row = event.currentTarget;
    // React sets no transform on the lifted row, so the one on its element is cleared by hand
    // before the new order is drawn.
    const put = (by: number) => {
      row.style.transform = "";
      setLifted(null);
      if (by !== 0) onMove(from, from + by);
    };
    drag.current = new RowDrag(event, {
      moved: (by) => setLifted({ from, to: from + by }),
      // A null drop puts the row back without a glide; a number, 0 included, glides it from where
      // it was let go.
      dropped: (by) => (by === null ? put(0) : glide(list.current!, () => put(by))),
    });
  };

  return (
    <ol ref={list} onContextMenu={(event) => event.preventDefault()}>
      {rows.map((row, at) => (
        <li
          key={keyOf(row)}
          className={`relative flex h-76 items-center border-b border-ground bg-white pl-24 duration-200 ${lifted && lifted.from !== at ? "transition-transform" : "transition-shadow"} ${lifted?.from === at ? "z-1 shadow-[0_2px_16px_rgb(0_0_0/0.16)]" : ""}`}
          style={lifted && lifted.from !== at ? { transform: `translateY(${100 * shift(at, lifted)}%)` } : undefined}
          onPointerDown={(event) => press(event, at)}
        >
          <div className="min-w-0 flex-1">{children(row)}</div>
          {[
            { title: "上移", to: at - 1 },
            { title: "下移", to: at + 1 },
          ].map(({ title, to }) => (
            <button
              key={title}
              type="button"
              aria-label={`${title}${nameOf(row)}`}
              className="sr-only px-8 text-14 text-brand focus-visible:not-sr-only"
              onClick={() => rows[to] && glide(list.current!, () => onMove(at, to))}
            >
              {title}
            </button>
          ))}
          <span data-handle className="flex h-full shrink-0 cursor-grab touch-pinch-zoom items-center px-24">
            <VelmoraImage
              source="assets/image_recruit/icon_post_list.svg"
              width={20}
              height={20}
              className="pointer-events-none"
            />
          </span>
        </li>
      ))}
    </ol>
  );
}

/** By how many places a row makes room for the lifted one. */
function shift(at: number, { from, to }: { from: number; to: number }): number {
  // Dragging from 0 to 2 gives rows 1 and 2 a -1, one row height up; dragging from 2 to 0 gives
  // rows 0 and 1 a 1.
  if (at > from && at <= to) return -1;
  return at < from && at >= to ? 1 : 0;
}

/** Changes the order; each row then glides from where it was to where it belongs. */
function glide(list: Element, change: () => void) {
  // Keys let React reuse the elements, so this array still pairs each row with its old top after
  // the reorder.
  const rows = [...list.children];
  const before = rows.map(topOf);
  // Without flushSync the new order might not be drawn yet, and the second measurement would find
  // no difference.
  flushSync(change);
  rows.forEach((row, at) => {
    // A row that went from top 0 to 152 starts at -152px and ends without a transform.
    const by = before[at]! - topOf(row);
    if (by !== 0) row.animate([{ transform: `translateY(${by}px)` }, {}], { duration: 200, easing: "ease-out" });
  });
}

const topOf = (element: Element) => element.getBoundingClientRect().top;
