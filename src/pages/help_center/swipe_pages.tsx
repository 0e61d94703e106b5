/*
 * Keeps a horizontally snapping scroller and the owner's `index` in step. The effect scrolls to an
 * index that comes from outside, and `follow` reports the page a swipe has reached. The owner has
 * to pass the reported index back in, or further scroll events report it again.
 */
import { type ReactNode, useEffect, useRef } from "react";

interface SwipePagesProps {
  index: number;
  onChanged: (index: number) => void;
  children: ReactNode[];
}

/** Pages side by side, chosen by a swipe or from elsewhere. */
export function SwipePages({ index, onChanged, children }: SwipePagesProps) {
  const pages = useRef<HTMLDivElement>(null);
  /** Where the pages are sliding by themselves: those on the way are passed by. */
  const goal = useRef<number | null>(null);
  // Before layout the width is 0, and 0 / 0 would give NaN; dividing by 1 gives page 0.
  const nearest = () => Math.round(pages.current!.scrollLeft / (pages.current!.clientWidth || 1));

  useEffect(() => {
    if (nearest() === index) return;
    goal.current = index;
    pages.current!.scrollTo({ left: index * pages.current!.clientWidth, behavior: "smooth" });
  }, [index]);

  const follow = () => {
    if (goal.current === nearest()) goal.current = null;
    if (goal.current === null && nearest() !== index) onChanged(nearest());
  };
  return (
    <div
      ref={pages}
      className="no-scrollbar flex min-h-0 flex-1 snap-x snap-mandatory overflow-x-auto overscroll-x-contain"
      onScroll={follow}
      onPointerDown={() => {
        // A finger ends the slide's claim, so wherever the swipe stops is reported.
        goal.current = null;
      }}
    >
      {children.map((page, at) => (
        <div key={at} inert={at !== index} className="flex w-full shrink-0 snap-start snap-always flex-col">
          {page}
        </div>
      ))}
    </div>
  );
}
