/*
 * Checks the card together with a real PhoneCodeForm: errors follow focus as it enters and leaves
 * the fields, and a stored code decides which field is ready and whether the countdown runs.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { StorageManager } from "@/common/storage";
import { SentCode } from "@/model/sent_code";
import { draw } from "@/testing/phone";
import { PhoneCodeCard } from "./phone_code_card";
import { PhoneCodeForm } from "./phone_code_form";

test("a field that is left is checked; a code that is on its way has its field ready", async () => {
  const form = new PhoneCodeForm("/login");
  // Sends nothing: a valid number alone answers true, which the card takes as a code on its way
  // and so moves the focus.
  const ask = async () => form.checkPhone();
  draw(<PhoneCodeCard form={form} onTapVerifyCode={ask} onConfirm={() => {}} checksOnLeaving />);
  const phone = page.getByPlaceholder("请输入手机号");
  const code = page.getByPlaceholder("请输入手机验证码");
  const error = page.getByRole("alert");
  const send = page.getByText("获取验证码");

  await phone.fill("123");
  const before = send.element();
  await code.click();
  await expect.element(error).toHaveTextContent("请输入正确手机号");
  // Leaving the empty code field sets an error again; coming to the phone field and typing there
  // clear it.
  await phone.fill("13800138000");
  await expect.element(error).toBeEmptyDOMElement();
  expect(send.element()).toBe(before); // a new one would take no taps for a moment
  await send.click();
  await expect.element(code).toHaveFocus();
  await expect.element(error).toBeEmptyDOMElement();
});

test("who comes back with a code finds its field ready; the countdown goes on for its number alone", async () => {
  const sentAt = Date.now() - 20_000;
  const role = StorageManager.getChooseRole();
  // Must be stored before the form is made, whose constructor reads it once. Another page or role,
  // or an age of five minutes, would leave the form empty.
  StorageManager.saveSentCode(new SentCode({ page: "/login", phone: "13800138000", role, sentAt }));
  draw(<PhoneCodeCard form={new PhoneCodeForm("/login")} onTapVerifyCode={async () => true} onConfirm={() => {}} />);
  await expect.element(page.getByPlaceholder("请输入手机号")).toHaveValue("13800138000");
  await expect.element(page.getByPlaceholder("请输入手机验证码")).toHaveFocus();
  // Sent 20 seconds ago, the code has at most 40 left to count.
  const countdown = page.getByText(/^还剩(40|[123]?\d)s$/);
  await expect.element(countdown).toBeVisible();
  await page.getByPlaceholder("请输入手机号").fill("13800138001");
  await expect.element(page.getByText("获取验证码")).toBeEnabled();
  await page.getByPlaceholder("请输入手机号").fill("13800138000");
  await expect.element(countdown).toBeVisible();
});
