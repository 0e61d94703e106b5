/*
 * Tries the number field as a user would, by taps, typing and a long press. Sample holds the value
 * as a parent does, and told records each value reported, which may differ from the text in the
 * field.
 */
import { useState } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { eventually } from "@/testing/eventually";
import { draw, type Point, touch } from "@/testing/phone";
import { Quantity } from "./quantity";

const told = vi.fn();
const Sample = ({ most }: { most?: number }) => {
  const [value, setValue] = useState(1);
  const change = (to: number) => {
    told(to);
    setValue(to);
  };
  return <Quantity label="数量" value={value} onChanged={change} most={most} />;
};
const field = page.getByRole("textbox");
const plus = page.getByRole("button", { name: "增加" });
const minus = page.getByRole("button", { name: "减少" });

beforeEach(() => told.mockClear());

test("a tap counts by one, and typing begins anew; an empty field stands for the least", async () => {
  draw(<Sample most={50} />);
  // At 1 the minus is aria-disabled, so the click has to be forced; its handler still runs, and 0
  // is raised back to 1.
  await minus.click({ force: true });
  await plus.click();
  await expect.element(field).toHaveValue("2");
  await field.click();
  // Focus has selected the old "2", so the 7 replaces it, and the filter drops what is no digit.
  await userEvent.keyboard("7个");
  await expect.element(field).toHaveValue("7");
  await field.fill("");
  await expect.element(field).toHaveValue("");
  expect(told).toHaveBeenLastCalledWith(1);
  await plus.click();
  await expect.element(field).toHaveValue("2");
  // The field keeps "99" while 50 is reported; only leaving it shows the value again.
  await field.fill("99");
  expect(told).toHaveBeenLastCalledWith(50);
  await userEvent.keyboard("{Enter}");
  await expect.element(field).toHaveValue("50");
});

test("a long press goes on counting until the finger lifts or the end is reached", async () => {
  draw(<Sample most={4} />);
  const { left, top, width, height } = (await eventually(() => plus.element())).getBoundingClientRect();
  const finger: Point[] = [[left + width / 2, top + height / 2]];
  await touch("touchStart", finger);
  await expect.element(field).toHaveValue("4");
  await touch("touchEnd", []);
  const count = told.mock.calls.length;
  // Long enough for two steps of 80 ms, so a timer still running would be noticed.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(told).toHaveBeenCalledTimes(count);
  await minus.click();
  await expect.element(field).toHaveValue("3");
});
