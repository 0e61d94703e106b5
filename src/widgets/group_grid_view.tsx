import type { ComponentProps, CSSProperties, ReactNode } from "react";
import { unit } from "./unit";

/** The place of an item: its section, and its number in there. */
export interface IndexPath {
  section: number;
  index: number;
}

/** The rest is for the element that scrolls; its children are the sections. */
interface Props extends Omit<ComponentProps<"div">, "children"> {
  /** The same for every section; the ratio is a cell's width to its height. */
  gridDelegate: { columns: number; spacing: number; aspectRatio: number };
  sectionCount: number;
  itemCountOfSection: (section: number) => number;
  itemBuilder: (path: IndexPath) => ReactNode;
  headerOfSection?: (section: number) => ReactNode;
  footerOfSection?: (section: number) => ReactNode;
}

/** Sections one below the other, each a grid with a header and a footer where wanted, in one scroll. */
export function GroupGridView({
  gridDelegate: { columns, spacing, aspectRatio },
  sectionCount,
  itemCountOfSection,
  itemBuilder,
  headerOfSection,
  footerOfSection,
  className = "",
  ...scroller
}: Props) {
  const grid: CSSProperties = { gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`, gap: unit(spacing) };
  const upTo = (count: number) => Array.from({ length: count }, (_, index) => index);
  return (
    <div {...scroller} className={`h-full scrolls-y ${className}`}>
      {upTo(sectionCount).map((section) => (
        <section key={section}>
          {headerOfSection?.(section)}
          <div className="grid" style={grid}>
            {upTo(itemCountOfSection(section)).map((index) => (
              <div key={index} className="*:size-full" style={{ aspectRatio }}>
                {itemBuilder({ section, index })}
              </div>
            ))}
          </div>
          {footerOfSection?.(section)}
        </section>
      ))}
    </div>
  );
}
