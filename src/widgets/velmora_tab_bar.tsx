/*
 * Shows a row of tabs and, if given, the content of the chosen one. The owner holds the index: a
 * tap only reports the new one through `onChanged`, and the bar, the panel and the scroll position
 * follow once it comes back as a prop.
 */
import { Tabs } from "@base-ui/react/tabs";
import { type ReactNode, useEffect, useRef } from "react";
import { unit } from "./unit";

interface TabBarProps {
  tabs: readonly string[];
  index: number;
  onChanged: (index: number) => void;
  /** What the short bar under the chosen tab leaves free on its left and right. */
  horizontalInset?: number;
  /**
   * Lifts the short bar from the lower edge of the row, in design units.
   */
  bottomOffset?: number;
  className?: string;
  /** The chosen tab's content. */
  children?: ReactNode;
}

/** Tabs over their content, with a short bar under the chosen one. More than fit scroll sideways. */
export function VelmoraTabBar({
  tabs,
  index,
  onChanged,
  horizontalInset = 16,
  bottomOffset = 4,
  className = "",
  children,
}: TabBarProps) {
  const list = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // Works because the tabs are the list's first children, in order, with the indicator after
    // them. Without a matching element nothing scrolls.
    const tab = list.current?.children[index];
    if (!(tab instanceof HTMLElement)) return;
    // Brings the middle of the tab to the middle of the row. A tab 80 wide at 300 in a row of 360
    // gives 300 + 40 - 180 = 160. Near either end the browser limits the scroll, so negative
    // results do no harm.
    const left = tab.offsetLeft + tab.offsetWidth / 2 - list.current!.clientWidth / 2;
    list.current!.scrollTo({ left, behavior: "smooth" });
  }, [index]);
  return (
    <Tabs.Root value={index} onValueChange={(index) => onChanged(index)} className="flex min-h-0 flex-1 flex-col">
      <Tabs.List ref={list} className={`relative flex h-44 shrink-0 scrolls-x text-15 ${className}`}>
        {tabs.map((title, at) => (
          <Tabs.Tab
            key={at}
            value={at}
            className="flex-1 shrink-0 px-12 whitespace-nowrap text-ink-soft outline-none transition-colors focus-visible:bg-black/5 data-active:font-semibold data-active:text-ink"
          >
            {title}
          </Tabs.Tab>
        ))}
        <Tabs.Indicator
          className="absolute left-0 h-3 translate-x-(--active-tab-left) rounded-full bg-brand-gradient transition-[translate,width] duration-250 ease-out"
          style={{
            bottom: unit(bottomOffset - 0.5),
            width: `calc(var(--active-tab-width) - ${unit(2 * horizontalInset - 1)})`,
            marginLeft: unit(horizontalInset - 0.5),
          }}
        />
      </Tabs.List>
      {children && (
        <Tabs.Panel value={index} className="flex min-h-0 flex-1 flex-col outline-none">
          {children}
        </Tabs.Panel>
      )}
    </Tabs.Root>
  );
}
