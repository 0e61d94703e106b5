import { type RefObject, useLayoutEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";
import type { VirtualizerHandle } from "virtua";
import type { PagedList } from "@/core/paged_list";

/** Scroll anchoring: when rows are added or removed above, the visible ones stay where they are. */
export function useScrollAnchor<T>(
  { rows, keyOf }: PagedList<T>,
  scroller: RefObject<HTMLElement | null>,
  virtualizer: RefObject<VirtualizerHandle | null>,
) {
  const before = useRef(rows);
  useLayoutEffect(() => {
    const old = before.current;
    before.current = rows;
    const { scrollTop, clientHeight } = scroller.current!;
    const lines = virtualizer.current;
    if (old === rows || !lines || scrollTop === 0) return;
    const places = new Map(rows.map((row, index) => [keyOf(row), index]));
    const placeOf = (index: number) => (index < old.length ? places.get(keyOf(old[index]!)) : undefined);
    const last = lines.findItemIndex(scrollTop + clientHeight);
    // The anchor is the first visible row that still has its neighbour: a single one may have moved by itself.
    for (let index = lines.findItemIndex(scrollTop); index < last; index++) {
      const place = placeOf(index);
      if (place === undefined || placeOf(index + 1) !== place + 1) continue;
      scroller.current!.scrollTop += lines.getItemOffset(place) - lines.getItemOffset(index);
      // The browser's own scroll event comes a frame later, which would lack the rows that belong there.
      queueMicrotask(() => flushSync(() => scroller.current?.dispatchEvent(new Event("scroll"))));
      return;
    }
  }, [rows, keyOf, scroller, virtualizer]);
}

/** An element's `offsetTop`, which follows the heights of the siblings above it. */
export function useOffsetTop(ref: RefObject<HTMLElement | null>): number {
  const [top, setTop] = useState(0);
  useLayoutEffect(() => {
    const element = ref.current!;
    const measure = () => setTop(element.offsetTop);
    const observer = new ResizeObserver(measure);
    for (const sibling of element.parentElement!.children) {
      if (sibling === element) break;
      observer.observe(sibling);
    }
    measure();
    return () => observer.disconnect();
  });
  return top;
}
