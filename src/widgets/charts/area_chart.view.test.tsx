/*
 * Checks in a real browser which figure the area chart shows, and where it and the line stand, by
 * tapping the buttons and measuring the elements.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { draw, still } from "@/testing/phone";
import { AreaChart } from "./area_chart";

test("the last known figure stands over its point until another is tapped; a fall lies lower, a missing one is left out", async () => {
  // The last known value is 2, on the fourth day, and the two nulls leave three buttons.
  const points = [8, null, -6, 2, null].map((value, at) => ({ label: `${at + 1}日`, value }));
  draw(<AreaChart title="环比" points={points} />);
  const figure = (text: string) => page.getByText(text, { exact: true });
  const top = (text: string) => figure(text).element().getBoundingClientRect().top;

  await expect.element(figure("2")).toBeVisible();
  expect(page.getByRole("button").elements()).toHaveLength(3);
  await page.getByRole("button", { name: "1日 8" }).click();
  await expect.element(figure("2")).not.toBeInTheDocument();
  await still();
  // The figure glides for 150 ms after a tap, so it is measured after `still()`.
  const highest = top("8");
  await page.getByRole("button", { name: "3日 -6" }).click();
  await still();
  expect(top("-6")).toBeGreaterThan(highest + 80);
});

test("a figure that is alone stands on a stem", async () => {
  draw(<AreaChart title="今日" points={[{ label: "今日", value: 3 }]} />);
  await expect.element(page.getByText("3", { exact: true })).toBeVisible();
  // The first path is the fill, the second the line; without its stem, a single point would have
  // no height.
  const [, line] = document.querySelectorAll("path");
  expect(line!.getBBox().height).toBeGreaterThan(80);
});
