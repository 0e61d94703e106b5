import { expect, type Page, test } from "playwright/test";

/** The newest code that the desk shows for a phone. */
async function codeFor(page: Page, phone: string): Promise<string> {
  const desk = await (await page.request.get("/desk")).text();
  const [, code] = new RegExp(`${phone}[\\s\\S]*?\\b(\\d{6})\\b`).exec(desk) ?? [];
  if (!code) throw new Error(`The desk shows no code for ${phone}`);
  return code;
}

test("a new phone number signs in and keeps its login over a restart", async ({ page }) => {
  await page.goto("/");
  await page.getByText("拒绝", { exact: true }).tap();
  await page.getByText("我再想想", { exact: true }).tap();
  await page.getByText("同意", { exact: true }).tap();
  await page.getByRole("button", { name: "求职端" }).tap();

  await page.getByPlaceholder("请输入手机号").fill("13800138000");
  await page.getByText("获取验证码").tap();
  await expect(page.getByText(/还剩/)).toBeVisible();
  await page.getByPlaceholder("请输入手机验证码").fill(await codeFor(page, "13800138000"));
  await page.getByRole("checkbox", { name: "同意协议" }).tap();
  await page.getByRole("button", { name: "确定" }).tap();
  await expect(page.locator('[data-page="/jobhunter/personal_info"]')).toBeVisible();

  await page.reload();
  await expect(page.locator('[data-page="/jobhunter/personal_info"]')).toBeVisible();
});
