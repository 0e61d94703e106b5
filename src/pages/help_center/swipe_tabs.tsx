/*
 * Joins a row of titles to a snapping scroller of pages, with the scroll position as the source
 * for both the mark and the reported index. A tap goes through `choose`, which starts a slide and
 * reports at once; a swipe goes through `follow`, which reports when another page becomes the
 * nearest. The mark is styled directly through its ref, so its movement needs no render for each
 * scroll event.
 */
import { Tabs } from "@base-ui/react/tabs";
import { type ReactNode, useLayoutEffect, useRef } from "react";
import { unitPixels } from "@/widgets/unit";

interface SwipeTabsProps {
  titles: readonly string[];
  index: number;
  onChange: (index: number) => void;
  /** Looks of the bar that holds the titles. */
  className?: string;
  /** One page for each title. */
  children: ReactNode[];
}

/** Pages side by side, chosen by their titles or swiped. The mark under the titles moves as the pages do. */
export function SwipeTabs({ titles, index, onChange, className = "", children }: SwipeTabsProps) {
  const bar = useRef<HTMLDivElement>(null);
  const mark = useRef<HTMLSpanElement>(null);
  const pages = useRef<HTMLDivElement>(null);
  /** The tab that a tap has sent the pages to: those on the way are passed by. */
  const goal = useRef<number | null>(null);

  const follow = () => {
    const { scrollLeft, clientWidth } = pages.current!;
    const at = scrollLeft / (clientWidth || 1);
    const tabs = bar.current!.querySelectorAll<HTMLElement>("[role=tab]");
    // At 1.25 these are tabs 1 and 2, and the mark stands a quarter of the way between them. At a
    // whole number both are the same tab. Past either end one is undefined, and the mark stays
    // where it was.
    const [from, to] = [tabs[Math.floor(at)], tabs[Math.ceil(at)]];
    if (from && to) {
      const between = (a: number, b: number) => a + (b - a) * (at % 1);
      // The same 16 units as the tabs' `px-16`, so the mark is as wide as the title without its
      // padding.
      const inset = 16 * unitPixels();
      mark.current!.style.transform = `translateX(${between(from.offsetLeft, to.offsetLeft) + inset}px)`;
      mark.current!.style.width = `${between(from.offsetWidth, to.offsetWidth) - 2 * inset}px`;
    }
    const nearest = Math.round(at);
    if (goal.current === nearest) goal.current = null;
    if (goal.current === null && nearest !== index) onChange(nearest);
  };

  const choose = (chosen: number) => {
    // Has to be set before `onChange`: the new index runs the layout effect, whose `follow` still
    // finds the old page nearest and would report it back.
    goal.current = chosen;
    pages.current!.scrollTo({ left: chosen * pages.current!.clientWidth, behavior: "smooth" });
    onChange(chosen);
  };

  useLayoutEffect(() => {
    // Places the mark before the first paint, when no scroll event has come yet.
    follow();
    const tab = bar.current!.querySelectorAll<HTMLElement>("[role=tab]")[index];
    if (tab) {
      // Centres the chosen tab in the bar: one 80 wide at 300, in a bar of 360, gives 300 - 140 =
      // 160.
      const left = tab.offsetLeft - (bar.current!.clientWidth - tab.offsetWidth) / 2;
      bar.current!.scrollTo({ left, behavior: "smooth" });
    }
  }, [index, titles.length]);

  return (
    <Tabs.Root value={index} onValueChange={choose} className="flex min-h-0 flex-1 flex-col">
      <Tabs.List ref={bar} className={`no-scrollbar relative flex shrink-0 overflow-x-auto ${className}`}>
        {titles.map((title, at) => (
          <Tabs.Tab
            key={at}
            value={at}
            className="shrink-0 px-16 text-15 whitespace-nowrap text-ink-soft aria-selected:font-bold aria-selected:text-ink"
          >
            {title}
          </Tabs.Tab>
        ))}
        <span ref={mark} className="absolute bottom-4 left-0 h-3 rounded-full bg-brand-gradient" />
      </Tabs.List>
      <div
        ref={pages}
        className="no-scrollbar flex min-h-0 flex-1 snap-x snap-mandatory overflow-x-auto overscroll-x-contain"
        onScroll={follow}
        onPointerDown={() => {
          goal.current = null;
        }}
      >
        {children.map((page, at) => (
          <div
            key={at}
            role="tabpanel"
            aria-label={titles[at]}
            inert={at !== index}
            className="flex w-full shrink-0 snap-start snap-always flex-col"
          >
            {page}
          </div>
        ))}
      </div>
    </Tabs.Root>
  );
}
