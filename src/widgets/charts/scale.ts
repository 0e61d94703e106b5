import type { ChartDataModel } from "@/model/chart_data_model";

export type Records = readonly ChartDataModel[];

export interface ChartPoint {
  name: string | null;
  /** Null when nobody knows it. */
  value: number | null;
}

/**
 * The marks of the one scale of the charts: five even steps, as short as they can be to hold every figure, and 10 together
 * at least. Where there are falls, some of them lie below 0.
 */
export function marksOf(points: readonly ChartPoint[]): number[] {
  const figures = points.map(({ value }) => Math.trunc(value ?? 0));
  const highest = Math.max(0, ...figures);
  const lowest = Math.min(0, ...figures);
  let step = Math.max(2, Math.ceil((highest - lowest) / 5));
  while (Math.ceil(highest / step) - Math.floor(lowest / step) > 5) step++;
  return [0, 1, 2, 3, 4, 5].map((at) => (Math.floor(lowest / step) + at) * step);
}

/** Always with a fractional part: "30.0", "12.5". */
export const asDecimal = (value: number) => (Number.isInteger(value) ? value.toFixed(1) : String(value));

/** What a screen reader says of a share. */
export const shareOf = ({ name, value }: ChartDataModel) => `${name ?? ""} ${Math.trunc(value)}%`;
