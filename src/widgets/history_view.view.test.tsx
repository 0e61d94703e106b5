/*
 * Runs `HistoryView` in a real browser and measures where its rows stand, since its scrolling
 * depends on layout. `open` builds a paged list of numbers, starts recording pictures and shows
 * the page; the tests then scroll, add rows or resize the panel below and compare positions.
 * `list`, `ends` and `shown` are shared and replaced by each `open`, so it has to run before they
 * are read. Positions are compared only after `settled` or `eventually`, because the view corrects
 * itself over several frames.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { page } from "vitest/browser";
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { PagedList } from "@/core/paged_list";
import { eventually } from "@/testing/eventually";
import { fingers, frame, openPage, still } from "@/testing/phone";
import { HistoryView } from "./history_view";
import { Page } from "./page";

/**
 * Rows per page, which also decides which numbers each page of `open` holds.
 */
const SIZE = 20;
/**
 * Kept outside `open` so that tests can add rows and load pages behind the view's back.
 */
let list: PagedList<number>;

/** Whether the reader has come to the newest row, or has left it. */
let ends: boolean[];

/** Messages 1 to `count`, each of its own height, the oldest first in every page. */
async function open(count: number, { panelHeight = 0, delay = 0 } = {}) {
  list = new PagedList<number>(
    async (nth) => {
      if (delay) await new Promise((resolve) => setTimeout(resolve, delay)); // rows are drawn and measured meanwhile
      // Pages count back from the newest: of 500 rows, page 1 holds 481 to 500 and page 25 holds 1
      // to 20, where `start` reaches 0 and marks the last page. A shorter history is cut off at 0,
      // so 3 rows come as one page.
      const end = count - (nth - 1) * SIZE;
      const start = Math.max(0, end - SIZE);
      return { rows: Array.from({ length: end - start }, (_, i) => start + i + 1), last: start === 0 };
    },
    (row) => row,
    { newestLast: true },
  );
  // Negative numbers play the user's own messages. Heights run from 40 to 129 and differ between
  // neighbours (row 1 is 77, row 2 is 114), so a position computed from a guessed height would
  // show. `unread` is fixed at 1, whatever is added.
  const Chat = () => (
    <Page scrolls={false} appBar={null}>
      <HistoryView list={list} isOwn={(row) => row < 0} unread={1} onEnd={(isThere) => ends.push(isThere)}>
        {(row) => (
          <div data-testid={`row-${row}`} style={{ height: 40 + ((Math.abs(row) * 37) % 90) }}>
            消息{row}
          </div>
        )}
      </HistoryView>
      <div data-testid="panel" style={{ height: panelHeight }} />
    </Page>
  );
  ends = [];
  // Without a delay the rows are there before the page opens. With one, the list is left idle and
  // the view itself starts the loading once mounted.
  if (!delay) await list.refresh();
  // Has to start before the page opens, or the first pictures would be missed.
  watch();
  await openPage(binding(Chat));
  await expect.element(row(count)).toBeVisible();
}

/** How far from the end each picture was that has shown rows. */
let shown: number[];

/**
 * Records the distance from the end for each frame, into an array of its own. The next call
 * replaces `shown`, and the older loop stops as soon as it sees that the array is no longer its
 * own.
 */
function watch() {
  const pictures: number[] = [];
  shown = pictures;
  const { port1, port2 } = new MessageChannel();
  const look = () => {
    port2.postMessage(null); // comes once the picture is there
    if (pictures === shown) requestAnimationFrame(look);
  };
  // Skips pictures in which no row is visible yet, such as those with rows still hidden for
  // measuring; a wrong position there is never seen.
  port1.onmessage = () => {
    const frame = scroller();
    const isVisible = [...document.querySelectorAll("[data-testid^=row]")].some((row) =>
      row.checkVisibility({ visibilityProperty: true }),
    );
    if (isVisible) pictures.push(Math.round(frame.scrollHeight - frame.scrollTop - frame.clientHeight));
  };
  look();
}

const row = (number: number) => page.getByTestId(`row-${number}`);
const panel = () => page.getByTestId("panel").element() as HTMLElement;
const box = (number: number) => row(number).element().getBoundingClientRect();
const scroller = () => document.querySelector<HTMLElement>(".scrolls-y")!;
/**
 * The first row in document order that starts more than 100 pixels below the top of the window, as
 * a landmark whose movement can be measured.
 */
const inSight = () =>
  [...document.querySelectorAll<HTMLElement>("[data-testid^=row]")].find(
    (element) => element.getBoundingClientRect().top > 100,
  )!;
/** The list has come to rest, which it notices by itself a moment after it has heard of the last move. */
async function settled() {
  await frame();
  await new Promise((resolve) => setTimeout(resolve, 300));
  await frame();
  await frame();
}
/**
 * The newest row's lower edge must meet the top of the panel. Precision 0 allows a difference of
 * less than half a pixel.
 */
const isAtEnd = (last: number) =>
  eventually(() => expect(box(last).bottom).toBeCloseTo(innerHeight - panel().clientHeight, 0));

it("keeps new rows where they are while older ones have yet to come, few or many", async () => {
  for (const count of [2, 50]) {
    // Replaced by the promise's `resolve`, so the test decides when the older rows arrive.
    let come = () => {};
    const older = new Promise<void>((resolve) => {
      come = resolve;
    });
    const early = new PagedList<number>(
      async () => {
        await older;
        return { rows: Array.from({ length: count }, (_, nth) => nth + 1), last: true };
      },
      (row) => row,
      { newestLast: true },
    );
    // Not awaited: the refresh must still be running when the row is added and the page opens, as
    // that is the state in which the view stands its rows at the bottom.
    void early.refresh();
    // 1002 or 1050, out of reach of the loaded numbers 1 to `count`, so keys and test ids stay
    // unique.
    early.add(1000 + count);
    const Chat = () => (
      <Page scrolls={false} appBar={null}>
        <HistoryView list={early}>{(row) => <div data-testid={`row-${row}`}>消息{row}</div>}</HistoryView>
      </Page>
    );
    await openPage(binding(Chat));
    await expect.element(row(1000 + count)).toBeVisible();
    await settled();
    const { top } = box(1000 + count);
    come();
    await expect.element(row(count)).toBeVisible();
    await settled();
    expect(box(1000 + count).top).toBeCloseTo(top, 0);
  }
});

describe("a long history", () => {
  beforeEach(() => open(500));

  it("opens at its newest row, without showing another place first", async () => {
    await isAtEnd(500);
    await settled();
    // Every recorded picture was 0 pixels from the end; a single frame elsewhere would add a
    // second value to the set.
    expect(new Set(shown)).toEqual(new Set([0]));
  });

  it("keeps the reader's place while older pages come above", async () => {
    await isAtEnd(500);
    // Four downward swipes of 500 pixels, each reaching further into the past, so that the view
    // loads pages by itself.
    for (let pull = 0; pull < 4; pull++) await fingers([[200, 200]], [[200, 700]], { takes: 300, rests: 200 });
    // More than 40 rows means at least a third page of 20 has come.
    await eventually(() => expect(list.rows.length).toBeGreaterThan(40));
    await settled();
    const seen = inSight();
    const { top } = seen.getBoundingClientRect();
    // Loads one more page while no finger moves the list, so any shift of the landmark comes from
    // the rows added above it.
    await list.loadMore();
    await settled();
    expect(seen.getBoundingClientRect().top).toBeCloseTo(top, 0);
  });

  it("takes taps again after a page has covered it while it moved", async () => {
    // Leaves the list in motion just before another page covers it.
    scroller().scrollTop -= 200;
    await frame();
    void navigator.openPage(binding(() => null));
    await still();
    navigator.back();
    await still();
    // Hit testing at the landmark must find the row itself, not something left lying over it or a
    // frame that ignores taps.
    expect(document.elementFromPoint(100, inSight().getBoundingClientRect().y + 5)).toBe(inSight());
  });

  it("follows new rows at its end, and says them; further up only one's own", async () => {
    const said = () => document.querySelector("p[role=status]")!.textContent;
    expect(said()).toBe("");
    list.add(501);
    await isAtEnd(501);
    await eventually(() => expect(said()).toBe("消息501"));
    // Far enough from the end that the view no longer follows.
    scroller().scrollTop -= 600;
    await settled();
    const seen = inSight();
    const { top } = seen.getBoundingClientRect();
    list.add(502);
    await settled();
    expect(seen.getBoundingClientRect().top).toBeCloseTo(top, 0);
    // Away from the end the number of unread messages is announced in place of the row's text.
    expect(said()).toBe("1条新消息");
    // Negative, so `isOwn` holds and the view goes to the end although the reader was further up.
    list.add(-1);
    await isAtEnd(-1);
  });

  it("tells who reads further up that something new has come, and leads there", async () => {
    await isAtEnd(500);
    scroller().scrollTop -= 600;
    await settled();
    list.add(501);
    const news = page.getByRole("button", { name: "1条新消息" });
    await news.click();
    await isAtEnd(501);
    await settled();
    // False on leaving the end, true on coming back. Opening reports nothing, since the view
    // starts out at its end, and the button is gone again.
    expect([ends, news.elements()]).toEqual([[false, true], []]);
  });

  it("moves up for what takes room below, and for a picture that comes late", async () => {
    panel().style.height = "300px";
    await isAtEnd(500);
    // Grows the newest row after it was measured, as a picture does when it loads.
    row(500).element().setAttribute("style", "height: 400px");
    await isAtEnd(500);
    // With only 100 pixels left below, the browser has to move the rows itself when the frame
    // grows by 300, which is the case the view must reckon with.
    scroller().scrollTop -= 100; // less than the panel's height
    await settled();
    // The browser moves the rows for the larger frame, and a list on a busy phone hears of that before it hears of the frame.
    for (const isBusy of [false, true]) {
      panel().style.height = "300px";
      await settled();
      const seen = inSight();
      const { top } = seen.getBoundingClientRect();
      panel().style.height = "0px";
      // Sends a scroll event before the resize is observed, while the frame's height is already
      // new and the view's stored one still old.
      if (isBusy) scroller().dispatchEvent(new Event("scroll"));
      await settled();
      // The frame's lower edge went down by 300 pixels, and the rows go with it.
      expect(seen.getBoundingClientRect().top).toBeCloseTo(top + 300, 0);
    }
  });
});

it("stays at its end while its rows are measured", async () => {
  // The delay lets the rows arrive after mounting, so they are measured under the recorder's eye;
  // the panel makes the frame smaller than the page.
  await open(60, { panelHeight: 120, delay: 20 });
  await settled();
  await isAtEnd(60);
  expect(new Set(shown)).toEqual(new Set([0]));
});

it("a short history stands at the top", async () => {
  // The three rows are 77, 114 and 61 high, 252 together, too little to fill the frame, so they
  // must not be pushed to the bottom.
  await open(3);
  expect(box(1).top).toBeLessThan(60);
});
