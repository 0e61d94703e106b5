/*
 * Checks in a real browser that the welfare page's tabs and its long list move each other. A
 * stubbed transport supplies the groups, then taps on tabs must bring their section to the top,
 * and finger pulls must change the selected tab. Both halves wait with eventually, since the
 * scrolling takes time.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { transport } from "@/platform/network/transport";
import { eventually } from "@/testing/eventually";
import { fingers, openPage } from "@/testing/phone";
import { JMEditCompanyWelfareBinding } from "./company_welfare_view";

/** Two long groups before two short ones, which alone would never come to the top. */
const group = (type: number, count: number) =>
  Array.from({ length: count }, (_, nth) => ({ id: type * 100 + nth, label: `福利${type}${nth}`, type }));
const groups = { 1: group(1, 12), 2: group(2, 12), 3: group(3, 2), 4: group(4, 2) };

const current = () => document.querySelector("[role=tab][aria-selected=true]")?.textContent;
/**
 * How far the section's top lies from the top of its scrolling parent, rounded so that fractions
 * of a pixel don't matter; 0 means that it has arrived.
 */
const distanceOf = (name: string) => {
  const section = page.getByRole("region", { name }).element();
  return Math.abs(Math.round(section.getBoundingClientRect().top - section.parentElement!.getBoundingClientRect().top));
};

test("tabs lead the list to their group, and follow the finger that moves it", async () => {
  transport.fetch = async () => Response.json({ code: 200, data: groups });
  await openPage(JMEditCompanyWelfareBinding, { otherWelfare: "" });
  // The last group comes first, as the hardest to bring up. The first one ends the round, so that
  // the pulls below start from the top of the list.
  for (const title of ["生活补贴", "度假休假", "保险"]) {
    await page.getByRole("tab", { name: title }).click();
    await eventually(() => expect([distanceOf(title), current()]).toEqual([0, title]));
  }
  // Each pull moves the finger up by 450, from 650 to 200, which has to carry the list out of the
  // first group and into the second.
  for (let pull = 0; pull < 2; pull++) await fingers([[180, 650]], [[180, 200]], { takes: 400, rests: 200 });
  await eventually(() => expect(current()).toBe("薪资期权"));
});
