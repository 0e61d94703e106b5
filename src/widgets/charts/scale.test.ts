/*
 * Pins down how the figures of a chart become the marks of its scale, and how a figure is written
 * in a text.
 */
import { expect, test } from "vitest";
import { asDecimal, marksOf } from "./scale";

// 5 and -40 span 45, so the step starts at 9; that takes 1 step above 0 and 5 below, one too many.
// At 10 it is 1 and 4, which fits. Fractions are cut first: 10.5 counts as 10 and still fits a
// step of 2.
test.each([
  { values: [], marks: [0, 2, 4, 6, 8, 10] },
  { values: [0, null], marks: [0, 2, 4, 6, 8, 10] },
  { values: [3.5, 7], marks: [0, 2, 4, 6, 8, 10] },
  { values: [10.5], marks: [0, 2, 4, 6, 8, 10] },
  { values: [12.9, 4], marks: [0, 3, 6, 9, 12, 15] },
  { values: [2, 23], marks: [0, 5, 10, 15, 20, 25] },
  { values: [8, -1], marks: [-2, 0, 2, 4, 6, 8] },
  { values: [5, -40], marks: [-40, -30, -20, -10, 0, 10] },
  { values: [-3, -12], marks: [-12, -9, -6, -3, 0, 3] },
])("the scale of $values has the marks $marks", ({ values, marks }) => {
  expect(marksOf(values.map((value) => ({ name: "", value })))).toEqual(marks);
});

test("figures in a text always have a fractional part", () => {
  expect([30, 12.5, 0, 9.09].map(asDecimal)).toEqual(["30.0", "12.5", "0.0", "9.09"]);
});
