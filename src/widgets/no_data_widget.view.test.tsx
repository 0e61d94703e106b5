import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { draw } from "@/testing/phone";
import { FailedLine, FailedList } from "./no_data_widget";

test("a failed load says so, also where nobody knows why", async () => {
  draw([FailedList, FailedLine].map((Sign, at) => <Sign key={at} message="" onRetry={() => {}} />));
  await expect.element(page.getByText("加载失败", { exact: true })).toBeVisible();
  await expect.element(page.getByRole("button", { name: "加载失败，点击重试" })).toBeVisible();
});
