import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { fingers, openPage, still } from "@/testing/phone";
import { VelmoraDialog } from "../velmora_dialog";

const tapBeside = async () => {
  const { bottom, left } = document.querySelector("[role=alertdialog]")!.getBoundingClientRect();
  await fingers([[left, bottom + 10]], [[left, bottom + 10]], { takes: 20 });
  await still();
};
const isOpen = () => document.querySelector("[role=alertdialog]") !== null;

test("an alert stands against a tap beside it unless that is allowed, and goes back with nothing", async () => {
  await openPage();
  const asked = VelmoraDialog.showNormalAlert({ content: "确定要删除吗？" });
  await still();
  await tapBeside();
  expect(isOpen()).toBe(true);
  await userEvent.keyboard("{Escape}");
  expect(await asked).toBeNull();

  await still();
  const told = VelmoraDialog.showAlert({ content: "已保存", dismissOnTouchOutside: true });
  await still();
  await tapBeside();
  expect([await told, isOpen()]).toEqual([null, false]);
});
