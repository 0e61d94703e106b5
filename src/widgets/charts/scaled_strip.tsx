import { scaleLinear } from "d3-scale";
import { type ReactNode, useRef, useState } from "react";
import { unit } from "../unit";
import { DashedLines } from "./dashed_lines";
import { type Records, scaleOf } from "./scale";

/** Kept free behind the last record. */
const END = 30;

/** Where things stand in the drawing of a chart. */
interface Measures {
  /** Middle of the text over the scale. */
  unitAt: number;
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
  /** Middle of a record's column. */
  x: (index: number) => number;
  y: (value: number) => number;
}

interface StripProps {
  /** What the figures are about, for a screen reader. */
  title: string;
  records: Records;
  measures: Measures;
  unitLabel: string;
  label: (name: string) => string;
  /** Stays over the chosen record. */
  tooltip: (name: string, value: number) => string;
  tooltipGap?: number;
  tooltipLook: string;
  /** The SVG drawing of the figures. */
  children: (plot: Plot) => ReactNode;
}

/** A scale that stays, beside a strip of columns that scrolls. One record is always chosen. */
export function ScaledStrip({ title, records, measures, unitLabel, label, children, ...looks }: StripProps) {
  const { unitAt, top, step, labelAt, width } = measures;
  const strip = useRef<HTMLDivElement>(null);
  const [chosen, setChosen] = useState(0);
  const selected = Math.min(chosen, records.length - 1);

  const { maximum, marks } = scaleOf(records);
  const bottom = top + 5 * step;
  const column = Math.max(50, (width - END) / records.length); // a label's width at least
  const scale = scaleLinear([0, maximum], [bottom, top]);
  const x = (index: number) => column * (index + 0.5);
  const y = (value: number) => scale(Math.abs(value));

  const select = (index: number) => {
    setChosen(index);
    const { clientWidth, scrollWidth } = strip.current!;
    strip.current!.scrollTo({ left: (x(index) / width) * scrollWidth - clientWidth / 2, behavior: "smooth" });
  };
  const { name, value } = records[selected]!;
  return (
    <div className="flex h-full" role="group" aria-label={title}>
      <div className="relative w-65 shrink-0 text-center text-13 text-ink-soft *:absolute *:inset-x-0 *:-translate-y-1/2">
        <span className="text-11 text-ink-faint" style={{ top: unit(unitAt) }}>
          {unitLabel}
        </span>
        {marks.map((mark) => (
          <span key={mark} style={{ top: unit(scale(mark)) }}>
            {mark}
          </span>
        ))}
      </div>
      <div ref={strip} className="min-w-0 flex-1 scrolls-x overflow-y-hidden">
        <div className="relative h-full min-w-full" style={{ width: unit(width) }}>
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
          {records.map((record, index) => (
            <button
              key={index}
              type="button"
              aria-pressed={index === selected}
              aria-label={looks.tooltip(record.name ?? "", record.value)}
              className={`absolute inset-y-0 text-13 ${index === selected ? "font-medium text-brand" : "text-ink-soft"}`}
              style={{ left: unit(column * index), width: unit(column), paddingTop: unit(labelAt) }}
              onClick={() => select(index)}
            >
              <span className="mx-auto line-clamp-2 w-50 leading-[1.1]">{label(record.name ?? "")}</span>
            </button>
          ))}
          <Tooltip x={x(selected)} y={y(value)} width={width} gap={looks.tooltipGap} look={looks.tooltipLook}>
            {looks.tooltip(name ?? "", value)}
          </Tooltip>
        </div>
      </div>
    </div>
  );
}

interface TooltipProps {
  x: number;
  y: number;
  width: number;
  gap?: number;
  look: string;
  children: string;
}

/** Stands on its point, in the middle unless it would leave the chart. */
function Tooltip({ x, y, width, gap = 0, look, children }: TooltipProps) {
  const across = `clamp(${unit(-x)}, -50%, ${unit(width - x)} - 100%)`;
  const up = `max(${unit(-y)}, -100% - ${unit(gap)})`;
  return (
    <div
      className={`pointer-events-none absolute w-max max-w-300 border-[0.5px] bg-white px-10 text-13 whitespace-pre ${look}`}
      style={{ left: unit(x), top: unit(y), translate: `${across} ${up}` }}
      aria-hidden="true"
    >
      {children}
    </div>
  );
}
