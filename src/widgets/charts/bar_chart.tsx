import { type ChartProps, ScaledStrip } from "./scaled_strip";

/** Figures as upright bars. */
export const BarChart = ({ color, ...strip }: ChartProps) => (
  <ScaledStrip {...strip}>
    {({ selected, x, y }) =>
      strip.points.map(({ value }, index) => (
        <rect
          key={index}
          x={x(index) - 5}
          y={y(value ?? 0)}
          width={10}
          height={y(0) - y(value ?? 0)}
          fill={color}
          fillOpacity={index === selected ? 1 : 0.5}
          className="origin-bottom transition-[transform,fill-opacity] duration-300 ease-out [transform-box:fill-box] starting:scale-y-0"
        />
      ))
    }
  </ScaledStrip>
);
