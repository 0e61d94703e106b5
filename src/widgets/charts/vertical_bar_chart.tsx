import { unit } from "../unit";
import { DashedLines } from "./dashed_lines";

const BAR = "#95C3FF";

interface ChartProps {
  /** The marks of the scale; the last one is its maximum. */
  xLabels: readonly number[];
  /** A share of the maximum for each bar, from top to bottom. */
  percents: readonly number[];
  insets: { left: number; top: number; right: number; bottom: number };
}

/** Bars that lie one under the other, over upright lines. It fills the space that it is given. */
export function VerticalBarChart({ xLabels, percents, insets }: ChartProps) {
  if (percents.length === 0) return null;
  const { left, top, right, bottom } = insets;
  return (
    <div className="size-full text-13" style={{ padding: [top, right, bottom, left].map(unit).join(" ") }}>
      <div className="relative flex h-full flex-col justify-between">
        <DashedLines upright />
        {xLabels.map((label, index) => (
          <span
            key={label}
            className="absolute top-full -translate-x-2/5 pt-7 text-center text-ink-soft"
            style={{ left: `${20 * index}%`, width: `${`${label}%`.length}em` }}
          >
            {label}%
          </span>
        ))}
        {percents.map((share, index) => (
          <svg key={index} className="relative h-19 w-full shrink-0 overflow-visible" fill={BAR} aria-hidden="true">
            <rect width={`${100 * share}%`} height="100%" />
            <text x={`${100 * share}%`} y="50%" dx="0.8em" dominantBaseline="central">
              {Math.trunc(share * xLabels.at(-1)!)}%
            </text>
          </svg>
        ))}
      </div>
    </div>
  );
}
