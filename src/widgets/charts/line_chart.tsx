/*
 * Draws the known points of a `ScaledStrip` as one smooth curve and marks the selected one with a
 * faint band and a dot. The strip hands in the selection and both scales, so all shapes share its
 * SVG units. The band comes first and therefore lies below the curve.
 */
import { curveMonotoneX, line } from "d3-shape";
import { type ChartProps, ScaledStrip } from "./scaled_strip";

/** Figures as a smooth line, which passes over those that nobody knows. */
export const LineChart = ({ color, ...strip }: ChartProps) => (
  <ScaledStrip tooltipGap={8} {...strip}>
    {({ selected, x, y }) => {
      // Unknown values are dropped, but the others keep their index in `points`: 5, null, 7 leaves
      // entries at 0 and 2, and the curve crosses column 1 without a gap.
      const known = strip.points.flatMap(({ value }, at) => (value === null ? [] : [{ at, value }]));
      const trend = line<(typeof known)[number]>(
        ({ at }) => x(at),
        ({ value }) => y(value),
      ).curve(curveMonotoneX);
      // Found by the kept index, not by the position in `known`. An unknown point or -1 finds
      // nothing, and neither band nor dot is drawn.
      const chosen = known.find(({ at }) => at === selected);
      return (
        <>
          {chosen && <Band x={x(selected)} from={y(0)} to={y(chosen.value)} color={color} />}
          <path
            d={trend(known) ?? ""}
            fill="none"
            stroke={color}
            strokeWidth={3}
            strokeLinecap="round"
            style={{ filter: `drop-shadow(8px 8px 10px color-mix(in srgb, ${color} 30%, transparent))` }}
          />
          {chosen && (
            <circle cx={x(selected)} cy={y(chosen.value)} r={5.5} fill={color} stroke="white" strokeWidth={3} />
          )}
        </>
      );
    }}
  </ScaledStrip>
);

interface BandProps {
  x: number;
  from: number;
  to: number;
  color: string;
}

/** From the line at 0 to a little beyond the point. */
function Band({ x, from, to, color }: BandProps) {
  // In SVG y grows downwards: a positive figure has `to` above `from` and the band ends 20 higher,
  // a negative one 20 lower. At exactly 0 it goes up.
  const end = to > from ? to + 20 : to - 20;
  return <path d={`M${x} ${from}V${end}`} stroke={color} strokeOpacity={0.2} strokeWidth={30} />;
}
