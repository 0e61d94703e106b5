/*
 * Draws folded texts in a real browser, since folding depends on measured heights, and follows the
 * link between its two states. The second test also hides the page and changes the text in place.
 */
import { observable } from "mobx";
import { observer } from "mobx-react-lite";
import { Activity } from "react";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { draw } from "@/testing/phone";
import { FoldedText } from "./folded_text";

/**
 * The paragraph's lines are 22 high, so its height divided by 22 is the number of lines on show.
 */
const lines = () => Math.round(document.querySelector("p")!.clientHeight / 22);

test("a text takes the lines that it has, and no more than it may before it is asked for", async () => {
  draw(<FoldedText text="一行" lines={10} />);
  await expect.element(page.getByText("一行")).toBeVisible();
  expect(lines()).toBe(1);
  draw(<FoldedText text={"一行\n".repeat(200)} lines={10} />);
  await page.getByRole("button", { name: "查看更多" }).click();
  expect(lines()).toBeGreaterThanOrEqual(200);
  await page.getByRole("button", { name: "收起" }).click();
  expect(lines()).toBe(10);
});

test("an open text is still open after another page, and no longer folded once it has become short", async () => {
  // Five lines exceed the default of three, so the link appears.
  const shown = observable({ text: "一行\n".repeat(5), isCovered: false });
  const Page = observer(() => (
    <Activity mode={shown.isCovered ? "hidden" : "visible"}>
      <FoldedText text={shown.text} />
    </Activity>
  ));
  draw(<Page />);
  const [more, less] = ["查看更多", "收起"].map((name) => page.getByRole("button", { name }));
  await more!.click();
  shown.isCovered = true;
  // Hidden content is no longer found by its role, which shows that the page is really covered.
  await expect.element(less!).not.toBeInTheDocument();
  shown.isCovered = false;
  // Finding this link proves that the open state outlived the hiding, during which effects are
  // undone and then run again.
  await less!.click();
  await expect.element(more!).toBeVisible();
  // The text is the component's key, so a new one starts folded and is measured afresh; one line
  // needs no link.
  shown.text = "一行";
  await expect.element(more!).not.toBeInTheDocument();
});
