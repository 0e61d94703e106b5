/*
 * Plays the posts panel through in a browser: fingers pull it up, scroll the list and lower it,
 * then a search opens it and going back closes it. The network is replaced by answer, and the
 * panel's top edge tells whether it is open. The steps build on each other, so their order
 * matters.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { DictionaryController } from "@/common/dictionary_controller";
import { navigator, put } from "@/core/navigator";
import { transport } from "@/platform/network/transport";
import { eventually } from "@/testing/eventually";
import { fingers, openPage } from "@/testing/phone";
import { CompanyDetailBinding } from "./company_detail_view";

/** A company with twelve posts, one of them found by its title. */
async function answer({ url }: Request) {
  // A request ending in an empty title= gets 职位1 to 职位12, another gets 厨师 alone.
  const titles = url.endsWith("title=") ? Array.from({ length: 12 }, (_, nth) => `职位${nth + 1}`) : ["厨师"];
  const reply = { records: titles.map((title, id) => ({ id, title })), total: titles.length, size: 20 };
  return Response.json({ code: 200, data: url.includes("postTypeList") ? [] : reply });
}

const panel = () => page.getByRole("region", { name: "正在招聘职位" }).element();
const top = () => Math.round(panel().getBoundingClientRect().top);
const list = () => panel().querySelector<HTMLElement>(".overflow-y-auto")!;
const CLOSED = 812 - 126;
/**
 * CLOSED is 686, and since 0.6 × 812 = 487.2 rounds to 487, OPEN is 199.
 */
const OPEN = 812 - 126 - Math.round(0.6 * 812);

test("a finger pulls the posts up over the page, through them, and down again", async () => {
  transport.fetch = answer;
  put(new DictionaryController());
  await openPage(CompanyDetailBinding);
  await expect.element(page.getByText("职位1", { exact: true })).toBeInTheDocument();
  expect(top()).toBe(CLOSED);

  // 320 pixels are less than the 487 between closed and open, so the panel has to go the rest by
  // itself.
  await fingers([[180, 720]], [[180, 400]]);
  await eventually(() => expect(top()).toBe(OPEN));
  await fingers([[180, 700]], [[180, 500]]);
  await eventually(() => expect(list().scrollTop).toBeGreaterThan(100));
  await fingers([[180, 400]], [[180, 790]]);
  await eventually(() => expect([list().scrollTop, top()]).toEqual([0, OPEN]));
  // The same pull as before, but the list now stands at its top, so the panel takes it.
  await fingers([[180, 400]], [[180, 790]]);
  await eventually(() => expect(top()).toBe(CLOSED));

  await page.getByRole("button", { name: "搜索职位" }).click();
  await eventually(() => expect(top()).toBe(OPEN));
  const field = page.getByPlaceholder("搜索职位");
  await expect.element(field).toHaveFocus();
  await userEvent.type(field, "厨师{Enter}");
  await expect.element(page.getByText("厨师", { exact: true })).toBeInTheDocument();
  expect(navigator.back()).toBe(true); // the panel goes before the page does
  await eventually(() => expect(top()).toBe(CLOSED));
  await expect.element(page.getByText("职位1", { exact: true })).toBeInTheDocument();
});
