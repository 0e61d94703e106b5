/*
 * Drives the industry map in a real browser with a made-up catalogue and checks that the chosen
 * category and the scrolled section agree. One long test goes through taps, a shrinking screen, a
 * finger's scroll and a search, each step starting from the position the last one left.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { transport } from "@/platform/network/transport";
import { eventually } from "@/testing/eventually";
import { fingers, openPage } from "@/testing/phone";
import { IndustryMapBinding } from "./industry_map_view";

/** Ten categories with up to nine industries. */
const categories = Array.from({ length: 10 }, (_, group) => ({
  name: `类${group}`,
  subList: Array.from({ length: group }, (_, nth) => ({ code: 100 * group + nth, name: `业${group}-${nth}` })),
}));

const tab = (group: number) => page.getByRole("tab", { name: `类${group}` });
const chosen = () => document.querySelector("[aria-selected=true]")!.textContent;
const sections = () => document.querySelector("section")!.parentElement!;
/** Where a category's title stands below the top of what scrolls. */
const placeOf = (group: number) => {
  const title = page.getByRole("heading", { name: `类${group}` }).element();
  return Math.round(title.getBoundingClientRect().top - sections().getBoundingClientRect().top);
};
/**
 * Allows one pixel, since scroll positions can be fractions.
 */
const isAtEnd = () => sections().scrollTop + sections().clientHeight > sections().scrollHeight - 1;

test("the categories and their sections lead each other", async () => {
  transport.fetch = async () => Response.json({ code: 200, data: categories });
  await openPage(IndustryMapBinding);
  await expect.element(tab(0)).toBeInTheDocument();
  // A Set keeps the order of insertion, so it also shows that no category on the way was chosen
  // for a moment.
  const passed = new Set<string>();
  const changes = { subtree: true, attributeFilter: ["aria-selected"] };
  new MutationObserver(() => passed.add(chosen())).observe(document.body, changes);

  // A second tap takes the way over from the first.
  await tab(7).click();
  await tab(5).click();
  await eventually(() => expect(placeOf(5)).toBe(0));
  expect([...passed]).toEqual(["类7", "类5"]);

  // The last one can't come to the top. It stays chosen until a finger scrolls, also when the keyboard goes.
  const phone = document.getElementById("phone")!;
  // Makes the phone shorter, as an open keyboard does.
  phone.style.height = "500px";
  await userEvent.type(page.getByPlaceholder("搜索行业"), "业9");
  await eventually(() => expect(isAtEnd()).toBe(true));
  const before = placeOf(9);
  phone.style.height = "";
  // With more height the scroller can't keep its offset, so the last title moves down without a
  // finger.
  await eventually(() => expect(placeOf(9)).toBeGreaterThan(before));
  expect(chosen()).toBe("类9");

  // The finger moves 400 pixels down, which scrolls back to earlier sections.
  await fingers([[260, 300]], [[260, 700]]);
  await eventually(() => {
    const group = Number(chosen().slice(1));
    expect(group).toBeLessThan(9);
    // The chosen category is the last whose title has reached the top, with one pixel to spare;
    // the next title is still below.
    expect(placeOf(group)).toBeLessThanOrEqual(1);
    expect(placeOf(group + 1)).toBeGreaterThan(1);
  });

  await userEvent.type(page.getByPlaceholder("搜索行业"), "z");
  await expect.element(page.getByRole("status")).toHaveTextContent("没有找到相关行业");
  await userEvent.clear(page.getByPlaceholder("搜索行业"));
  // Clearing a search without results starts over at the first category.
  await eventually(() => expect([chosen(), sections().scrollTop]).toEqual(["类0", 0]));
});
