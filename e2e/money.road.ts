/*
 * Follows one purchase from an empty balance to a card in use. The recruiter picks the card in the
 * mall, recharges and pays in one go on the payment page, returns to the mall and activates what
 * was bought. Each step starts on the page that the one before left open, so their order is fixed.
 */
import { expect, test } from "playwright/test";
import { start, tap } from "./people";

/** Recruits in a company, and has no 岚豆 of their own. */
const RECRUITER = "13803160014";

test("a recruiter without 岚豆 recharges while buying a chat card, and puts it to use", async ({ browser }) => {
  const page = await start(await browser.newContext(), RECRUITER, "招聘端");
  const on = (name: string) => page.locator(`[data-page="${name}"]`);
  const mall = on("/job_management/me/propMall");

  await page.getByRole("tab", { name: "我的" }).tap();
  await tap(page, "招聘道具");
  await expect(mall.getByText("剩余岚豆 0 颗")).toBeVisible();
  await tap(page, "去使用");
  await tap(page, "搜索招人");

  const payment = on("/jobhunter/prop/balance_pay");
  await expect(payment.getByText("10次畅聊")).toBeVisible();
  await expect(payment.getByRole("radio", { name: "30元" })).toBeChecked();
  await tap(page, "充值并支付");
  await tap(page, "微信支付");
  await tap(page, "确认支付");
  await tap(page, "允许");
  await tap(page, "确认付款");
  await expect(page.getByText("恭喜支付成功！")).toBeVisible();
  await tap(page, "我知道了");

  // Zero again, though money came in: the recharge went into the card.
  await expect(mall.getByText("剩余岚豆 0 颗")).toBeVisible();
  await tap(page, "去使用");
  await expect(page.getByRole("button", { name: "搜索招人" })).toBeVisible(); // another one can be bought
  // The number in brackets counts the one card just bought.
  await tap(page, "去使用(1)");
  await tap(page, "确认使用");
  await tap(page, "确定");
  await expect(page.getByText('恭喜您使用"搜索畅聊卡"成功')).toBeVisible();
  await tap(page, "查看详情");
  await tap(page, "查看道具");
  await tap(page, "使用中");
  // All 10 chats promised on the payment page are left, as using the card starts it without
  // spending one.
  await expect(page.getByRole("button", { name: /^10 剩余\/次 搜索畅聊卡/ })).toBeVisible();
});
