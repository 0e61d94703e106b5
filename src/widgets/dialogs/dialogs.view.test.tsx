/*
 * Checks in a browser how alerts and the reason dialog answer taps, the Escape key, a screen
 * reader and a covered screen. Each test opens a page, shows a dialog without awaiting its answer,
 * and lets it come to rest before it touches or measures anything.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { fingers, openPage, still } from "@/testing/phone";
import { VelmoraDialog } from "../velmora_dialog";

/**
 * Touches a point 10 pixels below the dialog's lower left corner. A dialog has to be open, or
 * there is nothing to measure.
 */
const tapBeside = async () => {
  const { bottom, left } = document.querySelector("[role=dialog]")!.getBoundingClientRect();
  await fingers([[left, bottom + 10]], [[left, bottom + 10]], { takes: 20 });
  await still();
};
const isOpen = () => document.querySelector("[role=dialog]") !== null;

test("an alert stands against a tap beside it unless that is allowed, and goes back with nothing", async () => {
  await openPage();
  const asked = VelmoraDialog.showNormalAlert({ content: "确定要删除吗？" });
  await still();
  await tapBeside();
  expect(isOpen()).toBe(true);
  await userEvent.keyboard("{Escape}");
  // Null and not false, which is the answer of the refusing button.
  expect(await asked).toBeNull();

  await still();
  const told = VelmoraDialog.showAlert({ content: "已保存", dismissOnTouchOutside: true });
  await still();
  await tapBeside();
  expect([await told, isOpen()]).toEqual([null, false]);
});

test.each([
  ["its title", { title: "确定退出", content: "有内容尚未保存" }, "确定退出"],
  ["what it says, without one", { content: "确定要删除吗？" }, "确定要删除吗？"],
])("a screen reader names an alert by %s", async (_, options, name) => {
  await openPage();
  void VelmoraDialog.showNormalAlert(options);
  await still();
  // Comparing with the focused element also proves that there is just one such dialog and that it
  // holds the focus itself.
  expect(page.getByRole("dialog", { name, exact: true }).elements()).toEqual([document.activeElement]);
});

test("on a small phone, whose keyboard lies over the page, a dialog with a field stays in sight", async () => {
  await openPage();
  const { style } = document.documentElement;
  // In a window 800 high this covers 520 and leaves 280 in sight, the bound that the button has to
  // keep below.
  style.setProperty("--covered", `${innerHeight - 280}px`);
  void VelmoraDialog.showInputReasonAlert();
  const button = page.getByRole("button", { name: "确定" });
  await expect.element(button).toBeVisible();
  await still();
  const [top, bottom] = [page.getByRole("heading"), button].map((part) => part.element().getBoundingClientRect());
  expect(top!.top).toBeGreaterThan(0);
  expect(bottom!.bottom).toBeLessThan(280);
  style.removeProperty("--covered");
});
