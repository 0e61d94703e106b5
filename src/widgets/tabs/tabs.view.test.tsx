/*
 * Drives the tabs in a browser with three titles. The first test gives each tab its own paged
 * list, whose loader notes what it was asked for, so the checks can tell a tab that loads late
 * from one that loads twice. The second draws a child that throws until a flag is turned, then
 * leaves its tab and comes back.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { PagedList } from "@/core/paged_list";
import { eventually } from "@/testing/eventually";
import { draw, frame } from "@/testing/phone";
import { PagedListView } from "../paged_list_view";
import { TabPages, TabRow, Tabs } from "./tabs";

const NAMES = ["甲", "乙", "丙"];

test.each([true, false])(
  "a tab loads when it is first seen, and keeps rows, place and text (swiped: %s)",
  async (swipes) => {
    const asked: string[] = [];
    const lists = NAMES.map(
      (name) =>
        new PagedList<string>(async (page) => {
          asked.push(name + page);
          // Only page 3 is the last, so after page 1 there is still more to fetch, and the exact
          // lists below would show it if that happened.
          return { rows: Array.from({ length: 100 }, (_, row) => `${name}${page}-${row}`), last: page === 3 };
        }),
    );
    draw(
      <div className="flex h-600 flex-col">
        <Tabs>
          <TabRow titles={NAMES} />
          <TabPages swipes={swipes}>
            {lists.map((list, at) => (
              <PagedListView key={NAMES[at]} list={list} header={<input aria-label={NAMES[at]} />}>
                {(row) => <p className="h-40">{row}</p>}
              </PagedListView>
            ))}
          </TabPages>
        </Tabs>
      </div>,
    );
    const choose = (name: string) => page.getByRole("tab", { name }).click();
    // Looked up anew on each call. React holds no value for this field, so a tab drawn afresh
    // would show it empty.
    const field = () => document.querySelector<HTMLInputElement>("[aria-label=甲]")!;
    const scroller = () => field().closest(".overflow-y-auto")!;

    await expect.element(page.getByText("甲1-3", { exact: true })).toBeVisible();
    expect(asked).toEqual(["甲1"]);
    await userEvent.fill(field(), "字");
    scroller().scrollTo({ top: 300 });
    await frame();

    await choose("丙");
    await expect.element(page.getByText("丙1-3", { exact: true })).toBeInViewport();
    // The middle tab was never chosen: a request for it here would mean that going past a tab
    // loads it.
    expect(asked).toEqual(["甲1", "丙1"]);

    await choose("甲");
    await expect.element(page.getByText("甲1-9", { exact: true })).toBeInViewport();
    await eventually(() => expect([field().value, scroller().scrollTop]).toEqual(["字", 300]));
    expect(asked).toEqual(["甲1", "丙1"]);
  },
);

test("an error while drawing stays in its tab, which is tried again when it comes to sight", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  let isBroken = true;
  const Fragile = () => {
    if (isBroken) throw new Error("broken");
    return <p>又好了</p>;
  };
  draw(
    <Tabs>
      <TabRow titles={NAMES} />
      <TabPages>
        <Fragile />
        <p>完好</p>
      </TabPages>
    </Tabs>,
  );
  await expect.element(page.getByText("页面出了点问题")).toBeVisible();
  await page.getByRole("tab", { name: "乙" }).click();
  await expect.element(page.getByText("完好")).toBeVisible();
  // Turned while the other tab shows, so the recovery has to come with the return to the first.
  isBroken = false;
  await page.getByRole("tab", { name: "甲" }).click();
  await expect.element(page.getByText("又好了")).toBeVisible();
});
