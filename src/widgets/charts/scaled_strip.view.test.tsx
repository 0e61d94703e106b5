/*
 * Drives a `LineChart` with touches in a browser, inside a page that scrolls and tabs that can be
 * swiped, to see which of them answers a drag. `Sample` owns the selection and reports each choice
 * to `chosen`, while `changed` hears from the tabs. The tests share both mocks and clear `chosen`
 * where they count anew.
 */
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { eventually } from "@/testing/eventually";
import { draw, fingers, still } from "@/testing/phone";
import { TabPages, Tabs } from "../tabs/tabs";
import { LineChart } from "./line_chart";

const chosen = vi.fn();
const changed = vi.fn();

function Sample({ values }: { values: (number | null)[] }) {
  // The strip keeps silent about a point that is selected already. Starting at 2, the first drag
  // reports its first point, 1, as well; in the last test 2 is the unknown point.
  const [selected, select] = useState(2);
  const onSelect = (index: number) => {
    chosen(index);
    select(index);
  };
  // The width leaves 50 for each column: (30 + 50 * 9 - 30) / 9. The scale takes 65 at the left,
  // so the places of the fingers below can be turned into indices.
  return (
    <div className="flex h-600">
      <Tabs onChanged={changed}>
        <TabPages swipes>
          <div className="scrolls-y">
            <div className="h-264 w-335">
              <LineChart
                title="环比"
                points={values.map((value, at) => ({ name: `${at + 1}月`, value }))}
                selected={selected}
                onSelect={onSelect}
                color="var(--color-brand)"
                measures={{ top: 40, step: 33, labelAt: 222, width: 30 + 50 * values.length }}
                label={(name) => name}
                tooltip={(name, value) => `${name}：${value}`}
                tooltipLook=""
              />
            </div>
            <div className="h-1000" />
          </div>
          <p>另一页</p>
        </TabPages>
      </Tabs>
    </div>
  );
}

const strip = () => document.querySelector<HTMLElement>("[role=group] .scrolls-x")!;
/**
 * Exact, because "0" is also part of "-40" and "10", and "-40" part of the tooltip "2月：-40".
 */
const top = (text: string) => page.getByText(text, { exact: true }).element().getBoundingClientRect().top;

test("one drag scrolls the chart and chooses what is under the finger, to the last point; the tabs stay", async () => {
  draw(<Sample values={[1, 2, 3, 4, 5, 6, 7, 8, 9]} />);
  await still();
  expect(chosen).not.toHaveBeenCalled();

  // Nothing lies before the first: the finger goes from the second (from 115) to the fifth alone.
  await fingers([[140, 100]], [[290, 100]]);
  expect(strip().scrollLeft).toBe(0);
  expect(chosen.mock.calls.flat()).toEqual([1, 2, 3, 4]);

  // To the right it goes on with the finger, and at its end lets go of it again.
  await fingers([[320, 100]], [[80, 100]]);
  await eventually(() => expect(strip().scrollLeft).toBeGreaterThan(100));
  strip().scrollTo({ left: 1000, behavior: "instant" });
  await still();
  // The jump is a scroll too, and may choose a point below the place where the last finger was
  // lifted. Clearing after it has settled leaves only the calls of the next drag.
  chosen.mockClear();
  // At its end the strip has scrolled 480 - 270 = 210. The finger at 320 is over 320 - 65 + 210 =
  // 465, behind the last column, and is held to index 8; at 140 it is over 285, which is index 5.
  await fingers([[320, 100]], [[140, 100]]);
  expect(chosen.mock.calls.flat()).toEqual([8, 7, 6, 5]);

  // Thrown with a finger that ends beside it, it never leaves the choice cut off at its edge.
  await fingers([[140, 100]], [[250, 100]]);
  await fingers([[320, 100]], [[66, 100]]);
  await still();
  const chosenLeft = document.querySelector("[aria-pressed=true]")!.getBoundingClientRect().left;
  expect(chosenLeft).toBeGreaterThanOrEqual(strip().getBoundingClientRect().left);
  expect(changed).not.toHaveBeenCalled();
});

test("who scrolls the page past a chart chooses nothing", async () => {
  chosen.mockClear();
  draw(<Sample values={[1, 2, 3]} />);
  await still();
  // 10 sideways against 160 upwards: the drag counts as upright, so the strip passes nothing on.
  await fingers([[140, 200]], [[150, 40]]);
  await eventually(() => expect(document.querySelector(".scrolls-y")!.scrollTop).toBeGreaterThan(50));
  expect(chosen).not.toHaveBeenCalled();
});

test("a fall lies below 0, and what nobody knows has no figure", async () => {
  draw(<Sample values={[5, -40, null]} />);
  await still();
  expect(page.getByText("3月：").elements()).toEqual([]);
  await page.getByRole("button", { name: "2月" }).click();
  await still();
  // A greater `top` is lower on the screen. In the chart 0 lies at 40 + 33 = 73 and -40 on the
  // lowest line, at 205; the tooltip stands just above its point, hence between the two.
  expect(top("2月：-40")).toBeGreaterThan(top("0"));
  expect(top("2月：-40")).toBeLessThan(top("-40"));
});
