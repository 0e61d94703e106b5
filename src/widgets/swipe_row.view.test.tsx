/*
 * Drives swipe rows by finger and keyboard, mostly inside two tabs that can be swiped themselves.
 * Fingers aim at places on the screen, worked out from a row's position in the list, and not at
 * elements. What happened is read from where a row's last button stands and from the calls of one
 * shared mock, which is cleared before each test.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { binding } from "@/core/navigator_hooks";
import { PagedList } from "@/core/paged_list";
import { eventually } from "@/testing/eventually";
import { draw, fingers, openPage, type Point, still } from "@/testing/phone";
import { PagedListView } from "./paged_list_view";
import { Row } from "./row";
import { SwipeRow } from "./swipe_row";
import { TabPages, TabRow, Tabs } from "./tabs/tabs";

const done = vi.fn();
const ROW = 60;
let lists: PagedList<string>[];

beforeEach(async () => {
  done.mockClear();
  // Each row is named after its tab and its first position, so it can still be told apart once the
  // order changes.
  lists = ["甲", "乙"].map(
    (tab) =>
      new PagedList<string>(async () => ({ rows: Array.from({ length: 100 }, (_, at) => tab + at), last: true })),
  );
  draw(
    <div className="flex h-600 flex-col">
      <Tabs>
        <TabRow titles={["甲", "乙"]} />
        <TabPages swipes>
          {lists.map((list, at) => (
            <PagedListView key={at} list={list}>
              {(row) => (
                <SwipeRow
                  actions={["置顶", "删除"].map((title) => ({ title: title + row, onTap: () => done(title, row) }))}
                >
                  <Row className="h-60" onTap={() => done("打开", row)}>
                    {row}
                  </Row>
                </SwipeRow>
              )}
            </PagedListView>
          ))}
        </TabPages>
      </Tabs>
    </div>,
  );
  // The rows are loaded asynchronously; a gesture before that would meet an empty list.
  await expect.element(page.getByText("甲1", { exact: true })).toBeVisible();
});

/**
 * Exact, since the name for 甲1 is also the beginning of that for 甲10.
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });
/**
 * The middle of a row, below a header of 44: row 1 is at 44 + 1.5 × 60 = 134. It counts places in
 * an unscrolled list, not names.
 */
const heightOf = (row: number) => 44 + (row + 0.5) * ROW;
const pull = (row: number, from: number, to: number) =>
  fingers([[from, heightOf(row)]], [[to, heightOf(row) + 5]], { takes: 200, rests: 50 });
const tap = (x: number, row: number) => {
  const place: Point[] = [[x, heightOf(row)]];
  return fingers(place, place, { takes: 50 });
};
/**
 * The delete button comes last, so its right edge is the end of the row's content. Open, it meets
 * the screen's edge at 375; closed, it lies two buttons of 80 further, at 535.
 */
const isAside = (name: string, is = true) =>
  eventually(() => {
    const { right } = button(`删除${name}`).element().getBoundingClientRect();
    expect(Math.round(right)).toBe(is ? 375 : 375 + 160);
  });

test("a row gives what it has, and then the tabs move", async () => {
  await pull(1, 300, 100);
  await isAside("甲1");
  // The row is already at its end, so the same movement now goes on to the tabs. Their scrolling
  // also closes the row, which is checked after the way back.
  await pull(1, 300, 60);
  await expect.element(page.getByRole("tab", { name: "乙" })).toHaveAttribute("aria-selected", "true");
  await expect.element(page.getByText("乙1", { exact: true })).toBeInViewport();
  await pull(1, 60, 300);
  await expect.element(page.getByRole("tab", { name: "甲" })).toHaveAttribute("aria-selected", "true");
  await isAside("甲1", false);
  expect(done).not.toHaveBeenCalled();
});

test("one row stands open; the next tap closes it and does no more, but on its buttons", async () => {
  await pull(1, 300, 100);
  await isAside("甲1");
  await pull(3, 300, 100);
  await isAside("甲3");
  await isAside("甲1", false);
  // This tap lands on 甲5, whose `onTap` would report 打开. The open row takes the click first, so
  // only the second tap gets through.
  await tap(100, 5);
  await isAside("甲3", false);
  expect(done).not.toHaveBeenCalled();
  await tap(100, 5);
  expect(done.mock.calls).toEqual([["打开", "甲5"]]);

  await pull(3, 300, 100);
  await isAside("甲3");
  // An open row has its buttons at 215 to 295 and 295 to 375, so 335 is the middle of 删除 and 255
  // that of 置顶.
  await tap(335, 3);
  await isAside("甲3", false);
  expect(done).toHaveBeenLastCalledWith("删除", "甲3");
});

test("a keyboard reaches its buttons", async () => {
  (page.getByText("甲0", { exact: true }).element() as HTMLElement).focus();
  // Focus that enters the buttons scrolls the row open; no swipe comes before it.
  await userEvent.keyboard("{Tab}");
  await isAside("甲0");
  await userEvent.keyboard("{Enter}");
  expect(done.mock.calls).toEqual([["置顶", "甲0"]]);
  await isAside("甲0", false);
});

test("what is done for good is asked of a keyboard or a screen reader, not of a finger", async () => {
  const remove = { title: "删除", question: "确定删除吗？", onTap: done };
  // The padding of 44 stands in for the tab row, so `heightOf` holds here too.
  await openPage(
    binding(() => (
      <div className="scrolls-y pt-44">
        <SwipeRow actions={[remove]}>
          <Row className="h-60">甲</Row>
        </SwipeRow>
      </div>
    )),
  );
  // Expects that `done` has not been called yet, so the answer that agrees has to come last.
  const press = async (answer: string) => {
    (button("删除").element() as HTMLElement).focus();
    await userEvent.keyboard("{Enter}");
    await expect.element(page.getByRole("dialog", { name: "确定删除吗？" })).toBeVisible();
    expect(done).not.toHaveBeenCalled();
    await button(answer).click();
  };
  await press("取消");
  await still();
  await press("确定");
  await eventually(() => expect(done).toHaveBeenCalledTimes(1));
  await still();

  // A row stays open while one of its buttons has the focus. The finger has to start from a closed
  // row without focus.
  (document.activeElement as HTMLElement).blur();
  await eventually(() => expect(document.querySelector(".snap-x")!.scrollLeft).toBe(0));
  await pull(0, 300, 100);
  await eventually(() => expect(document.querySelector(".snap-x")!.scrollLeft).toBe(80));
  // No dialog is answered here: the second call has to come from the tap alone.
  await tap(335, 0);
  await eventually(() => expect(done).toHaveBeenCalledTimes(2));
});

test("when the rows change their order, an open one stays open, one that closes ends closed, and the next tap counts", async () => {
  const first = (row: string) => {
    // The others keep their order: after 甲5 is brought to the front, 甲1 stands at place 2 and 甲3
    // at place 4.
    lists[0]!.rows = [row, ...lists[0]!.rows.filter((other) => other !== row)];
    return eventually(() => expect(button(`删除${row}`).element().getBoundingClientRect().top).toBe(44));
  };
  await pull(1, 300, 100);
  await isAside("甲1");
  await first("甲5");
  await isAside("甲1");
  await tap(100, 4);
  await isAside("甲1", false);
  expect(done).not.toHaveBeenCalled();

  await pull(2, 300, 100);
  await isAside("甲1");
  // Changes the order from within the button's own action, while the row is still gliding shut.
  // The list then begins 甲6, 甲5, 甲0, 甲1, 甲2, so the tap at place 4 opens 甲2.
  done.mockImplementationOnce(() => void first("甲6"));
  await tap(255, 2);
  await isAside("甲1", false);
  await tap(100, 4);
  expect(done.mock.calls).toEqual([
    ["置顶", "甲1"],
    ["打开", "甲2"],
  ]);
});
