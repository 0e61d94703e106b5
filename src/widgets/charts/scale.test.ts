import { expect, test } from "vitest";
import { ChartDataModel } from "@/model/chart_data_model";
import { asDecimal, scaleOf } from "./scale";

const records = (values: number[]) => values.map((value) => new ChartDataModel({ name: "", value }));

test.each([
  { values: [], marks: [0, 2, 4, 6, 8, 10] },
  { values: [0], marks: [0, 2, 4, 6, 8, 10] },
  { values: [3.5, 7], marks: [0, 2, 4, 6, 8, 10] },
  { values: [10.5], marks: [0, 2, 4, 6, 8, 10] },
  { values: [12.9, 4], marks: [0, 3, 6, 9, 12, 15] },
  { values: [2, 23], marks: [0, 5, 10, 15, 20, 25] },
  { values: [40, -60], marks: [0, 8, 16, 24, 32, 40] },
])("the scale of $values has the marks $marks", ({ values, marks }) => {
  expect(scaleOf(records(values))).toEqual({ maximum: marks.at(-1), marks });
});

test("figures in a text always have a fractional part", () => {
  expect([30, 12.5, 0, 9.09].map(asDecimal)).toEqual(["30.0", "12.5", "0.0", "9.09"]);
});
