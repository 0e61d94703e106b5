/*
 * Draws a short row of figures as a filled curve in a stretched SVG, with HTML labels, buttons and
 * the chosen figure laid over it. Unknown values are dropped before drawing, but each remaining
 * figure keeps its original place, from which the curve and the HTML both take their position. A
 * tap stores that place, and the figure shown follows from it.
 */
import { scaleLinear } from "d3-scale";
import { area, curveMonotoneX, line } from "d3-shape";
import { useId, useState } from "react";
import { unit } from "../unit";

interface AreaPoint {
  label: string;
  /** Null when nobody knows it: the line then passes over it. */
  value: number | null;
}

interface AreaChartProps {
  /** What the figures are about, for a screen reader. */
  title: string;
  points: readonly AreaPoint[];
}

const HEIGHT = 160;
/** Room for the figure over the highest point. */
const HEAD = 44;
/** Fewer points leave the places of the last ones empty. */
const PLACES = 4;

/** A few figures in a row, such as the last days': a line that is filled below. One figure is always shown, the last at first. */
export function AreaChart({ title, points }: AreaChartProps) {
  // Names the gradient for this chart alone; with a fixed id, several charts on a page would refer
  // to the same one.
  const shade = useId();
  // The place in `points` that was tapped, not the place among the known figures; null until the
  // first tap.
  const [chosen, setChosen] = useState<number | null>(null);
  // `at` is kept because the places shift once nulls are gone: of 8, null, -6 the last stays at 2.
  const known = points.flatMap(({ label, value }, at) => (value === null ? [] : [{ label, value, at }]));
  // Falls back to the last known figure before a tap, and also when new points leave the chosen
  // place unknown. Undefined if no figure is known, and then none is shown.
  const selected = known.find(({ at }) => at === chosen) ?? known.at(-1);

  // One more than the places, so that the outer points stand a whole column from the edges: four
  // points give 5 columns and stand at 20%, 40%, 60% and 80%; two points stand at 20% and 40%.
  const columns = Math.max(PLACES, points.length) + 1;
  const values = known.map(({ value }) => value);
  // Zero is part of the scale even if all figures are positive, and it is the result for an empty
  // list.
  const lowest = Math.min(0, ...values);
  // Larger figures get a smaller y. For 8, -6 and 2 the scale runs from -6 at 160 to 8 at 44, with
  // zero near 110. The 1 keeps the scale from shrinking to a single value when all figures are
  // zero.
  const y = scaleLinear([lowest, Math.max(1, ...values)], [HEIGHT, HEAD]);
  // The same place as x = at + 1 in the SVG, whose view box is `columns` wide and stretched to the
  // full width.
  const left = (at: number) => `${(100 * (at + 1)) / columns}%`;

  type Known = (typeof known)[number];
  const edge = line<Known>(
    ({ at }) => at + 1,
    ({ value }) => y(value),
  ).curve(curveMonotoneX);
  /** No line leads to a figure that is alone. */
  const stem = known.length === 1 ? `V${y(lowest)}` : "";
  const ground = area<Known>(
    ({ at }) => at + 1,
    y(lowest),
    ({ value }) => y(value),
  ).curve(curveMonotoneX);

  // The buttons cover a column's full height, so a tap needn't hit the point. The chosen figure
  // lets taps through to them, and is hidden from screen readers because the buttons already name
  // label and value. It drops decimals: 12.9 reads 12.
  return (
    <div role="group" aria-label={title} className="relative text-11 text-ink-soft">
      <svg
        className="block w-full overflow-visible"
        style={{ height: unit(HEIGHT) }}
        viewBox={`0 0 ${columns} ${HEIGHT}`}
        preserveAspectRatio="none"
        aria-hidden="true"
      >
        <linearGradient id={shade} x2="0" y2="1">
          <stop stopColor="#FA5C5C" stopOpacity={0.3} />
          <stop offset="1" stopColor="#FA5C5C" stopOpacity={0} />
        </linearGradient>
        <g stroke="#979797" strokeOpacity={0.3} strokeWidth={0.5} className="*:[vector-effect:non-scaling-stroke]">
          {Array.from({ length: columns - 1 }, (_, at) => (
            <line key={at} x1={at + 1} x2={at + 1} y2={HEIGHT} />
          ))}
          {lowest < 0 && <line x2={columns} y1={y(0)} y2={y(0)} strokeDasharray="4" />}
        </g>
        <path d={ground(known) ?? ""} fill={`url(#${shade})`} className="transition-[d] duration-150" />
        <path
          d={`${edge(known) ?? ""}${stem}`}
          fill="none"
          stroke="var(--color-brand)"
          strokeWidth={2}
          strokeLinecap="round"
          className="transition-[d] duration-150 [vector-effect:non-scaling-stroke]"
        />
      </svg>
      <div className="h-2 bg-brand" />
      {points.map(({ label }, at) => (
        <span key={at} className="absolute bottom-0 -translate-x-1/2 whitespace-nowrap" style={{ left: left(at) }}>
          <span className="absolute -top-13 left-1/2 size-8 -translate-x-1/2 rounded-full bg-brand" />
          {label}
        </span>
      ))}
      <div className="h-24" />
      {known.map(({ label, value, at }) => (
        <button
          key={at}
          type="button"
          aria-label={`${label} ${value}`}
          aria-pressed={at === selected?.at}
          className="absolute inset-y-0 -translate-x-1/2"
          style={{ left: left(at), width: `${100 / columns}%` }}
          onClick={() => setChosen(at)}
        />
      ))}
      {selected && (
        <span
          className="pointer-events-none absolute -translate-x-1/2 -translate-y-[calc(100%+10*var(--spacing))] rounded-4 border-[0.5px] border-brand bg-white px-10 py-3 text-13 text-brand transition-[top,left] duration-150"
          style={{ left: left(selected.at), top: unit(y(selected.value)) }}
          aria-hidden="true"
        >
          {Math.trunc(selected.value)}
        </span>
      )}
    </div>
  );
}
