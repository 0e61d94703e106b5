/*
 * Tests two things that open over a page and go again: the panel of `DropDown` and the words of
 * `HelpBubble`. Both are taken through every listed way of closing, by touch, click, key and
 * `navigator.back()`, and have to leave the page each time.
 */
import { useState } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { openPage, touch } from "@/testing/phone";
import { DropDown } from "./drop_down";
import { HelpBubble } from "./help_bubble";

/**
 * Holds the open state as a real page would. The button stands outside `DropDown`, so it stays
 * within reach while the panel is open and can close it.
 */
const Sample = () => {
  const [isOpen, setOpen] = useState(false);
  return (
    <div className="flex h-full flex-col">
      <button type="button" className="h-44" onClick={() => setOpen(!isOpen)}>
        筛选
      </button>
      <DropDown isOpen={isOpen} onClose={() => setOpen(false)} panel={<div className="h-1000">选项</div>}>
        <button type="button">列表</button>
      </DropDown>
    </div>
  );
};

// The options are 1000 high, so the panel grows to its limit and leaves a strip of 44 at the
// bottom. The touch at 800 has to land in that strip.
test.each([
  ["its own button", () => page.getByRole("button", { name: "筛选" }).click()],
  ["a tap beside it", () => touch("touchStart", [[180, 800]]).then(() => touch("touchEnd", []))],
  ["the back key", () => navigator.back()],
  ["Escape", () => userEvent.keyboard("{Escape}")],
])("a panel drops out of its row, scrolls inside, and goes after %s", async (_, close) => {
  await openPage(binding(Sample));
  await page.getByRole("button", { name: "筛选" }).click();
  const panel = page.getByText("选项");
  await expect.element(panel).toBeInViewport();
  // An `inert` ancestor takes the list from both pointer and keyboard, though it can still be
  // seen.
  const isInReach = () => !page.getByRole("button", { name: "列表" }).element().closest("[inert]");
  expect(isInReach()).toBe(false);
  const { clientHeight, scrollHeight } = panel.element().parentElement!;
  expect(clientHeight).toBeLessThan(scrollHeight);

  await close();
  // The panel leaves the page only when its slide has ended, so this waits.
  await expect.element(panel).not.toBeInTheDocument();
  expect(isInReach()).toBe(true);
});

test("a few words beside a question mark go after the next tap, which still counts where it fell", async () => {
  let taps = 0;
  await openPage(
    binding(() => (
      <div className="p-100">
        <HelpBubble>按时签到才有红包</HelpBubble>
        <button type="button" className="mt-200" onClick={() => taps++}>
          选择时间
        </button>
      </div>
    )),
  );
  const words = page.getByText("按时签到才有红包");
  for (const close of [
    () => page.getByRole("button", { name: "选择时间" }).click(),
    () => words.click(),
    () => page.getByRole("button", { name: "说明" }).click(),
    () => userEvent.keyboard("{Escape}"),
    () => navigator.back(),
  ]) {
    // The words have to be gone before each round, since a second click on the question mark
    // closes them, as the third way does.
    await page.getByRole("button", { name: "说明" }).click();
    await expect.element(words).toBeVisible();
    await close();
    await expect.element(words).not.toBeInTheDocument();
  }
  // Five rounds, but only the first clicks this button: its tap both closed the words and counted,
  // and no other round reached it.
  expect(taps).toBe(1);
});
