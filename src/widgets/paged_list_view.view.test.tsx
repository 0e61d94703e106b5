/*
 * Drives PagedListView with real scrolling and touches against scripted page replies, and judges
 * it by where rows stand, how far it is scrolled and which pages were asked for. In lists from
 * openList a header of 100 px and rows of 80 px make places predictable: unscrolled, row n starts
 * at 100 + (n − 1) × 80. Tests that count requests first let the early pages arrive, then count
 * from there, so that only what they set off themselves is judged. What must come is polled for; a
 * pause stands before the checks that nothing has happened.
 */
import { observable } from "mobx";
import { observer } from "mobx-react-lite";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { PagedList, type PageReply } from "@/core/paged_list";
import { eventually } from "@/testing/eventually";
import { fingers, frame, openPage, type Point, still, touch } from "@/testing/phone";
import { Page } from "./page";
import { PagedListView } from "./paged_list_view";
import { TabPages, TabRow, Tabs } from "./tabs/tabs";

const ROWS = Array.from({ length: 60 }, (_, at) => at + 1);
/**
 * Pages after the first begin with the last row of the page before: page 1 gives 1–20, page 2
 * gives 20–40, page 3 gives 40–60. Two pages thus carry 41 rows, and the 40 that tests wait for
 * hold only if the repeated row is dropped.
 */
const pageOf = (page: number): PageReply<number> => ({
  rows: ROWS.slice((page - 1) * 20 - Number(page > 1), page * 20),
  last: page === 3,
});

/** Opens a page with a list whose replies `load` gives. */
async function openList(
  load: (page: number) => PageReply<number> | Promise<PageReply<number>>,
  isOutdated?: () => boolean,
) {
  const list = new PagedList<number>(async (page) => load(page));
  // As an observer it is drawn again when an observable read by isOutdated changes; without that a
  // test's set(true) would never reach the list.
  const ListPage = observer(() => (
    <Page scrolls={false} appBar={null}>
      <PagedListView list={list} header={<div className="h-100">页头</div>} isOutdated={isOutdated?.()}>
        {(row) => (
          <div className="flex h-80 w-full overflow-x-auto" data-testid={`row-${row}`}>
            <div className="w-800 shrink-0">第{row}行</div>
          </div>
        )}
      </PagedListView>
    </Page>
  ));
  await openPage(binding(ListPage));
  return list;
}

/**
 * Where the pulling finger ends up. It is shared because a second touchStart has to name the first
 * finger at the same place, or that finger would seem to have jumped.
 */
const PULLED: Point[] = [[200, 420]];
const scroller = () => document.querySelector<HTMLElement>(".overflow-y-auto")!;
const row = (number: number) => page.getByTestId(`row-${number}`);

test("pulled down it refreshes once, not when pulled a little or on an enlarged page; sideways it scrolls what lies inside", async () => {
  const load = vi.fn(pageOf);
  const list = await openList(load);
  await eventually(() => expect(list.rows).toHaveLength(40));
  const calls = load.mock.calls.length;

  const sign = document.querySelector("img")!; // a moving picture is drawn again and again while it can be seen
  expect(getComputedStyle(sign).visibility).toBe("hidden");
  // 40 px down is too short a pull to refresh; the 180 px further on are enough.
  await fingers([[200, 300]], [[200, 340]]);
  await eventually(() => expect(getComputedStyle(sign).visibility).toBe("hidden"));
  // At a height of 300 the finger lies on row 3, which spans 260 to 340, so that row must scroll
  // sideways. The 10 px of downward drift must not count as a pull.
  await fingers([[300, 300]], [[100, 310]]);
  // The same pull that refreshes below is made here at double scale, so the scale alone accounts
  // for the missing request.
  const scale = vi.spyOn(visualViewport!, "scale", "get").mockReturnValue(2);
  await fingers([[200, 300]], [[200, 480]]);
  scale.mockRestore();
  expect(load).toHaveBeenCalledTimes(calls);
  await eventually(() => expect(row(3).element().scrollLeft).toBeGreaterThan(100));

  await fingers([[200, 300]], [[200, 480]]);
  // The index equals the number of earlier calls, so this is the first request after them, and it
  // must be for page 1.
  await eventually(() => expect(load.mock.calls[calls]).toEqual([1]));
  await eventually(() => expect(row(1).element().getBoundingClientRect().top).toBeCloseTo(100, 0));
});

test("an outdated list is loaded anew at its top, and neither under a finger nor where somebody reads on", async () => {
  const isOutdated = observable.box(false);
  const load = vi.fn((page: number) => {
    // Loading the first page ends the outdated state, so each set(true) below calls for one reload
    // and the counts stay exact.
    if (page === 1) isOutdated.set(false);
    return pageOf(page);
  });
  const list = await openList(load, () => isOutdated.get());
  await eventually(() => expect(list.rows).toHaveLength(40));
  load.mockClear();
  // Only requests for page 1 mean a reload; scrolling may ask for later pages too.
  const firstPages = () => load.mock.calls.filter(([page]) => page === 1).length;

  scroller().scrollTop = 300;
  await still();
  isOutdated.set(true);
  await still();
  expect(firstPages()).toBe(0);
  scroller().scrollTop = 0;
  await eventually(() => expect(firstPages()).toBe(1));

  await touch("touchStart", [[200, 300]]);
  isOutdated.set(true);
  await still();
  expect(firstPages()).toBe(1);
  await touch("touchEnd", []);
  await eventually(() => expect(firstPages()).toBe(2));
});

test("a page that comes at the end of a list leaves the reader where they are", async () => {
  // Holds the resolver of page 3, so that the test decides when that page arrives: after the
  // reader already rests at the end.
  const replies: (() => void)[] = [];
  const list = await openList(async (page) => {
    if (page === 3) await new Promise<void>((resolve) => replies.push(resolve));
    return pageOf(page);
  });
  await eventually(() => expect(list.rows).toHaveLength(40));
  const end = () => scroller().scrollHeight - scroller().clientHeight;
  // The height may still change as rows are drawn, so the jump to the end is repeated until it
  // holds and page 3 has been asked for exactly once.
  await eventually(() => {
    scroller().scrollTop = end();
    expect([replies.length, scroller().scrollTop]).toEqual([1, end()]);
  });
  await still();
  const before = scroller().scrollTop;
  replies[0]!();
  // Page 3 adds 20 new rows of 80 px, 1600 px in all, so a growth of over 1000 proves that they
  // are in.
  await eventually(() => expect(end()).toBeGreaterThan(before + 1000));
  await still();
  expect(scroller().scrollTop).toBe(before);
});

// Each case holds its name, what interrupts the pull, and how many reloads follow. Losing the
// touched row does not end the pull, so letting go still refreshes; a covering page or a second
// finger calls it off.
test.each<[string, (list: PagedList<number>) => unknown, number]>([
  ["a page comes over it", () => void navigator.openPage(binding(() => <Page appBar={null}>来电</Page>)), 0],
  ["the touched row goes", (list) => list.update((row) => (row === 1 ? null : row)), 1],
  ["another finger comes", () => touch("touchStart", [...PULLED, [300, 600]]), 0],
])("a pulled list does not stay down when %s", async (_, happens, refreshes) => {
  const load = vi.fn(pageOf);
  const list = await openList(load);
  await eventually(() => expect(list.rows).toHaveLength(40));
  const calls = load.mock.calls.length;
  while (document.querySelector(".takes-no-taps")) await frame();
  // The finger comes down at 120, on row 1 (100 to 180), which is the row that the second case
  // removes.
  for (const y of [120, 140, 200, 300, 400]) await touch(y === 120 ? "touchStart" : "touchMove", [[200, y]]);
  await touch("touchMove", PULLED);
  // Measures whichever row is first, as row 1 may be gone by then; at rest that one stands at 100,
  // right below the header.
  const top = () => scroller().querySelector("[data-testid]")!.getBoundingClientRect().top;
  await eventually(() => expect(top()).toBeGreaterThan(160));
  await happens(list);
  await still();
  await touch("touchEnd", []);
  while (navigator.layers.length > 2) navigator.back();
  await eventually(() => expect(top()).toBe(100));
  await eventually(() => expect(getComputedStyle(document.querySelector("img")!).visibility).toBe("hidden"));
  expect(load.mock.calls.slice(calls).filter(([page]) => page === 1)).toHaveLength(refreshes);
});

test("near its end it loads on, up to the last page, and draws only what is to be seen", async () => {
  const list = await openList(pageOf);
  await expect.element(row(1)).toBeVisible();
  // Each jump reaches only the end of what is loaded so far, so it takes several, with time
  // between them for the next page.
  for (let i = 0; i < 3; i++) {
    scroller().scrollTop = scroller().scrollHeight;
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  await expect.element(row(60)).toBeVisible();
  await expect.element(page.getByRole("img", { name: "没有更多了" })).toBeVisible();
  expect(list.rows).toHaveLength(60);
  expect(document.querySelectorAll("[data-testid^=row]").length).toBeLessThan(40);
});

test.each([
  ["stands above the phone's own bar", undefined, 34],
  ["stands at a footer", <p key="footer">页脚</p>, 0],
])("its end %s", async (_, footer, room) => {
  // Answers any request with the last page, so the list is complete after one reply.
  const list = new PagedList<number>(async () => pageOf(3));
  await openPage(
    binding(() => (
      <Page scrolls={false} footer={footer}>
        <PagedListView list={list}>{(row) => <div className="h-80">第{row}行</div>}</PagedListView>
      </Page>
    )),
  );
  document.getElementById("phone")!.style.setProperty("--foot", "34px");
  expect(getComputedStyle(scroller().firstElementChild!).paddingBottom).toBe(`${room}px`);
});

test("a first page that fails says why and is asked for again, also when it comes to sight again", async () => {
  // Replies are used up in order: one for the first load, one for the button, one for the return
  // to sight.
  const replies: PageReply<number>[] = [{ failed: "网络连接失败" }, { failed: "请求超时" }, pageOf(3)];
  await openList(() => replies.shift()!);
  await expect.element(page.getByText("网络连接失败")).toBeVisible();
  await page.getByRole("button", { name: "重新加载" }).click();
  await expect.element(page.getByText("请求超时")).toBeVisible();
  void navigator.openPage(binding(() => null));
  await still();
  // One reply left means that nothing was asked for while the list was covered.
  expect(replies).toHaveLength(1);
  navigator.back();
  await expect.element(row(41)).toBeVisible();
});

test.each([
  { rows: [], leftOut: "", said: "没有符合筛选条件的结果" },
  { rows: [1], leftOut: "保洁", said: "筛选隐藏了更符合“保洁”的结果" },
])("a filter that leaves $rows of $leftOut is taken back at one tap", async ({ rows, leftOut, said }) => {
  // The second reply is what the restarted list gets once the filter is cleared.
  const replies: PageReply<number>[] = [{ rows, leftOut, last: true }, pageOf(3)];
  const list = new PagedList<number>(async () => replies.shift()!);
  await openPage(
    binding(() => (
      <Page scrolls={false} appBar={null}>
        <PagedListView list={list} onClearFilter={list.restart}>
          {(row) => <div className="h-80">第{row}行</div>}
        </PagedListView>
      </Page>
    )),
  );
  await expect.element(page.getByText(said)).toBeVisible();
  await page.getByRole("button", { name: "清除筛选" }).click();
  await expect.element(page.getByText("第41行")).toBeVisible();
  expect(page.getByText(said).elements()).toEqual([]);
});

test("what is in sight stays there while rows come and go above it", async () => {
  const list = await openList(pageOf);
  await eventually(() => expect(list.rows).toHaveLength(40));
  scroller().scrollTop = 900;
  await expect.element(row(12)).toBeVisible();
  // Row 13 starts at 100 + 12 × 80 = 1060, so with 900 scrolled away it stands at 160, and must
  // stay there throughout.
  const top = () => row(13).element().getBoundingClientRect().top;
  const before = top();
  list.add(0);
  await eventually(() => expect(scroller().scrollTop).toBe(980));
  expect(top()).toBe(before);
  // Rows go while the reader scrolls down, when there are spare ones only below: no picture lacks what is in sight.
  for (const place of [970, 980]) {
    scroller().scrollTop = place;
    await frame();
    await frame();
  }
  // Rows 0, 1 and 2 go, 240 px above what is in sight, so the scroll place must fall from 980 to
  // 740 within a single frame.
  list.update((row) => (row < 3 ? null : row));
  await frame();
  expect([scroller().scrollTop, top()]).toEqual([740, before]);
  list.update((row) => (row === 11 ? null : row)); // the first in sight
  list.add(11);
  await frame();
  await frame();
  // Row 11 came back above, so ten rows still precede row 13: 100 + 10 × 80 − 740 = 160.
  expect(top()).toBe(before);
});

test("it keeps its place while another page covers it", async () => {
  const list = await openList(pageOf);
  await eventually(() => expect(list.rows).toHaveLength(40));
  scroller().scrollTop = 900;
  await expect.element(row(12)).toBeVisible();
  void navigator.openPage(binding(() => <Page appBar={null}>上面</Page>));
  // offsetParent is null once the covered page is no longer displayed; going back sooner would not
  // put the kept place to the test.
  await eventually(() => expect(scroller().offsetParent).toBeNull());
  navigator.back();
  await eventually(() => expect(scroller().offsetParent).not.toBeNull());
  expect(scroller().scrollTop).toBe(900);
  await expect.element(row(12)).toBeVisible();
});

test.each([false, true])("a live list that comes to sight again has what is new (swipes: %s)", async (swipes) => {
  const first = { rows: [1, 2, 3], last: true };
  const load = vi.fn(() => first);
  const list = new PagedList<number>(async () => load());
  const TabsPage = () => (
    <Page scrolls={false} appBar={null}>
      <Tabs>
        <TabRow titles={["甲", "乙"]} />
        <TabPages swipes={swipes}>
          <PagedListView list={list} isLive>
            {(row) => <div className="h-80">第{row}行</div>}
          </PagedListView>
          <div />
        </TabPages>
      </Tabs>
    </Page>
  );
  await openPage(binding(TabsPage));
  await expect.element(page.getByText("第1行")).toBeVisible();
  expect(load).toHaveBeenCalledTimes(1);
  await page.getByRole("tab", { name: "乙" }).click();
  // Changed while the other tab is shown, so row 4 can only come from a second request, made on
  // return.
  load.mockReturnValue({ rows: [4, 1, 2, 3], last: true });
  await page.getByRole("tab", { name: "甲" }).click();
  await expect.element(page.getByText("第4行")).toBeVisible();
  expect([load.mock.calls.length, list.rows]).toEqual([2, [4, 1, 2, 3]]);
});
