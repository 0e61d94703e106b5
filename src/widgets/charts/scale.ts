import type { ChartDataModel } from "@/model/chart_data_model";

export type Records = readonly ChartDataModel[];

const STEPS = [0, 1, 2, 3, 4, 5];

/** The one scale of the charts: five steps up to the highest figure or just above it, and to 10 at least. */
export function scaleOf(records: Records) {
  const figures = records.map(({ value }) => Math.trunc(value));
  const maximum = Math.ceil(Math.max(10, ...figures) / 5) * 5;
  return { maximum, marks: STEPS.map((step) => (maximum / 5) * step) };
}

/** Always with a fractional part: "30.0", "12.5". */
export const asDecimal = (value: number) => (Number.isInteger(value) ? value.toFixed(1) : String(value));

/** What a screen reader says of a share. */
export const shareOf = ({ name, value }: ChartDataModel) => `${name ?? ""} ${Math.trunc(value)}%`;
