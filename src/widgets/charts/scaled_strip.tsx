import { scaleLinear } from "d3-scale";
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from "react";
import { unit, unitPixels } from "../unit";
import { DashedLines } from "./dashed_lines";
import { passPoints } from "./pass_points";
import { type ChartPoint, marksOf } from "./scale";

/** Kept free behind the last column. */
const END = 30;

/** The layout of a chart. */
interface Measures {
  /** Width of the column with the scale. */
  side?: number;
  /** Middle of the text over the scale. */
  unitAt?: number;
  /** The highest line, and what lies between two lines. */
  top: number;
  step: number;
  /** The labels, below the lowest line. */
  labelAt: number;
  /** Of the whole strip. */
  width: number;
}

interface Plot {
  selected: number;
  /** Middle of a point's column. */
  x: (index: number) => number;
  y: (value: number) => number;
}

interface StripProps {
  /** What the figures are about, for a screen reader. */
  title: string;
  points: readonly ChartPoint[];
  /** Controlled; without it the chart keeps its own state. -1 selects nothing. */
  selected?: number;
  onSelect?: (index: number) => void;
  measures: Measures;
  unitLabel?: string;
  /** What stands behind each number of the scale. */
  markUnit?: string;
  label: (name: string) => string;
  /** Of the text below a column, which is a `group` and pressed when it is chosen. */
  labelLook?: string;
  /** Stays over the chosen point. */
  tooltip: (name: string, value: number) => string;
  tooltipGap?: number;
  tooltipLook: string;
  /** The SVG drawing of the figures. */
  children: (plot: Plot) => ReactNode;
}

/** What a chart on the strip leaves to its owner. */
export type ChartProps = Omit<StripProps, "children"> & { color: string };

/** The frame of the scrolling charts: a fixed y-axis, and columns that scroll. Tapping or scrolling selects one. */
export function ScaledStrip({
  title,
  points,
  measures,
  label,
  labelLook = "line-clamp-2 text-ink-soft group-aria-pressed:font-medium group-aria-pressed:text-brand",
  children,
  ...rest
}: StripProps) {
  const { side = 65, unitAt, top, step, labelAt, width } = measures;
  const strip = useRef<HTMLDivElement>(null);
  const [own, setOwn] = useState(0);
  const selected = rest.selected ?? Math.min(own, points.length - 1);

  const marks = marksOf(points);
  const bottom = top + 5 * step;
  const column = Math.max(50, (width - END) / points.length); // a label's width at least
  const y = scaleLinear([marks[0]!, marks.at(-1)!], [bottom, top]);
  const x = (index: number) => column * (index + 0.5);

  const select = (index: number) => {
    setOwn(index);
    rest.onSelect?.(index);
  };
  const tap = (index: number) => {
    select(index);
    const { clientWidth, scrollWidth } = strip.current!;
    strip.current!.scrollTo({ left: (x(index) / width) * scrollWidth - clientWidth / 2, behavior: "smooth" });
  };
  const pass = useEffectEvent((left: number) => {
    const { scrollLeft, clientWidth } = strip.current!;
    const columns = (width: number) => width / unitPixels() / column;
    // Not one that is cut off at a side.
    const first = Math.ceil(columns(scrollLeft) - 0.1);
    const last = Math.floor(columns(scrollLeft + clientWidth) + 0.1) - 1;
    const index = Math.max(first, Math.min(Math.floor(columns(left)), last));
    if (index !== selected && index >= 0 && index < points.length) select(index);
  });
  useEffect(() => passPoints(strip.current!, (left) => pass(left)), []);

  const { name = "", value = null } = points[selected] ?? {};
  return (
    <div className="flex h-full" role="group" aria-label={title}>
      <div
        className="relative shrink-0 text-center text-13 text-ink-soft *:absolute *:inset-x-0 *:-translate-y-1/2"
        style={{ width: unit(side) }}
      >
        {unitAt !== undefined && (
          <span className="text-11 text-ink-faint" style={{ top: unit(unitAt) }}>
            {rest.unitLabel}
          </span>
        )}
        {marks.map((mark) => (
          <span key={mark} style={{ top: unit(y(mark)) }}>
            {mark}
            {rest.markUnit}
          </span>
        ))}
      </div>
      <div ref={strip} className="min-w-0 flex-1 scrolls-x overflow-y-hidden">
        <div className="relative h-full min-w-full overflow-x-clip" style={{ width: unit(width) }}>
          <svg
            className="absolute overflow-visible"
            style={{ width: unit(width), height: unit(bottom) }}
            viewBox={`0 0 ${width} ${bottom}`}
            aria-hidden="true"
          >
            {children({ selected, x, y })}
          </svg>
          <div className="absolute inset-x-0" style={{ top: unit(top), height: unit(5 * step) }}>
            <DashedLines />
          </div>
          {points.map((point, index) => (
            <button
              key={index}
              type="button"
              aria-pressed={index === selected}
              aria-label={`${label(point.name ?? "")} ${point.value ?? ""}`}
              className="group absolute inset-y-0 text-13"
              style={{ left: unit(column * index), width: unit(column), paddingTop: unit(labelAt) }}
              onClick={() => tap(index)}
            >
              <span className={`mx-auto w-fit max-w-full leading-[1.1] ${labelLook}`}>{label(point.name ?? "")}</span>
            </button>
          ))}
          {value !== null && (
            <Tooltip x={x(selected)} y={y(value)} gap={rest.tooltipGap} look={rest.tooltipLook}>
              {rest.tooltip(name ?? "", value)}
            </Tooltip>
          )}
        </div>
      </div>
    </div>
  );
}

interface TooltipProps {
  x: number;
  y: number;
  gap?: number;
  look: string;
  children: string;
}

/** At its widest. */
const TOOLTIP = 300;

/** Centred over its point, but kept inside the strip. */
const Tooltip = ({ x, y, gap = 0, look, children }: TooltipProps) => (
  <div
    className="pointer-events-none absolute flex justify-center"
    style={{ left: unit(x - TOOLTIP / 2), width: unit(TOOLTIP), top: unit(y) }}
    aria-hidden="true"
  >
    <div
      className={`sticky inset-x-0 border-[0.5px] bg-white px-10 text-13 whitespace-pre ${look}`}
      style={{ translate: `0 max(${unit(-y)}, -100% - ${unit(gap)})` }}
    >
      {children}
    </div>
  </div>
);
