/*
 * Checks that swiping and choosing from outside agree on one page. A small owner keeps the order
 * and the index as state; the tests change both through `show`, while swipes come back through
 * `onChanged`. The outcome is read from the document: which pages are mounted, and which one lies
 * at the left edge of the screen.
 */
import { useState } from "react";
import { flushSync } from "react-dom";
import { expect, test, vi } from "vitest";
import { eventually } from "@/testing/eventually";
import { draw, fingers, still } from "@/testing/phone";
import { SwipePages } from "./swipe_pages";

/**
 * Set anew whenever `Sample` is drawn, so it can be called only after `draw`.
 */
let show: (pages: string, index: number) => void;
const chosen = vi.fn();

const Sample = () => {
  const [{ pages, index }, set] = useState({ pages: "ABCD", index: 0 });
  // `flushSync` has the new index rendered and its layout effect run before `show` returns, so
  // scrolling has begun by the next line of a test.
  show = (pages, index) => flushSync(() => set({ pages, index })); // as a tap does
  const choose = (index: number) => {
    // Records the letter, as an index would mean another page after a change of order.
    chosen(pages[index]);
    set({ pages, index });
  };
  return (
    <div className="flex h-400">
      <SwipePages index={index} onChanged={choose}>
        {[...pages].map((page) => (
          <p key={page}>{page}</p>
        ))}
      </SwipePages>
    </div>
  );
};

/**
 * In the order of the document, which follows the keys and not the order shown.
 */
const made = () => [...document.querySelectorAll("p")].map((page) => page.textContent).join("");

/** The pages whose middle is on the screen. */
const inSight = () =>
  [...document.querySelectorAll("p")]
    .filter((page) => Math.abs(page.getBoundingClientRect().left) < 1)
    .map((page) => page.textContent)
    .join();

test("a swipe chooses the next page; one that is chosen elsewhere comes past the others, and stays when it is moved", async () => {
  draw(<Sample />);
  await eventually(() => expect(inSight()).toBe("A"));
  expect(made()).toBe("A");
  await fingers([[330, 200]], [[60, 210]]);
  await eventually(() => expect(inSight()).toBe("B"));
  expect(chosen.mock.calls).toEqual([["B"]]);

  // From 1 to 3 is too far to be animated, so C is passed without being mounted, and the jump is
  // not reported as a choice.
  show("ABCD", 3);
  await eventually(() => expect(inSight()).toBe("D"));
  expect(chosen).toHaveBeenCalledOnce();
  expect(made()).toBe("ABD");

  show("DCBA", 0);
  await eventually(() => expect(inSight()).toBe("D"));
  await fingers([[330, 200]], [[60, 210]]);
  await eventually(() => expect(inSight()).toBe("C"));
  expect(chosen).toHaveBeenLastCalledWith("C");

  chosen.mockClear();
  const strip = document.querySelector(".scrolls-x")!;
  strip.scrollTo({ left: 2 * strip.clientWidth, behavior: "instant" });
  // All three events find the same new position; only the first may report it.
  for (let event = 0; event < 3; event++) strip.dispatchEvent(new Event("scroll")); // before a busy phone has drawn it
  await eventually(() => expect(inSight()).toBe("B"));
  expect(chosen.mock.calls).toEqual([["B"]]);
});

// From 330, a long swipe of 270 or a short one of 80, interrupted at once or 30 ms later.
test.each([
  [60, 0],
  [60, 30],
  [250, 0],
  [250, 30],
])(
  "a page that is chosen while another swipe runs on is the one that stays (to %i, after %i ms)",
  async (to, after) => {
    draw(<Sample />);
    await eventually(() => expect(inSight()).toBe("A"));
    show("ABCD", 1);
    await eventually(() => expect(inSight()).toBe("B"));
    await still();
    await fingers([[330, 200]], [[to, 202]], { takes: 90 });
    await new Promise((resolve) => setTimeout(resolve, after));
    show("ABCD", 0);
    // Longer than the 150 ms of rest after which the strip checks where it has arrived, so a late
    // correction is seen as well.
    await new Promise((resolve) => setTimeout(resolve, 600));
    await eventually(() => expect(inSight()).toBe("A"));
    // A comes first in the document. Were its page inert, the index would have moved on although A
    // is in sight.
    expect(document.querySelector("p")!.closest("[inert]")).toBeNull();
  },
);

test("a page keeps its place when others are shown, and when the pages come into another order", async () => {
  draw(<Sample />);
  await eventually(() => expect(inSight()).toBe("A"));
  const page = document.querySelector("p")!;
  // A line of 500px in a box of 100px gives the page something to scroll.
  Object.assign(page.style, { height: "100px", overflow: "auto", lineHeight: "500px" });
  page.scrollTop = 120;
  show("ABCD", 3);
  await eventually(() => expect(inSight()).toBe("D"));
  show("ABCD", 0);
  await eventually(() => expect([inSight(), page.scrollTop]).toEqual(["A", 120]));
  show("BCAD", 2);
  // A was at 0 and now belongs two widths further. Once the strip has moved, A has to be in sight
  // at once, with its own scroll position kept.
  await eventually(() => expect(page.closest(".scrolls-x")!.scrollLeft).toBeGreaterThan(0));
  expect([inSight(), page.scrollTop]).toEqual(["A", 120]);
});
