/*
 * Takes the card and a real form through a bad number, a corrected one and the request for a code,
 * in a browser.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { draw } from "@/testing/phone";
import { PhoneCodeCard } from "./phone_code_card";
import { PhoneCodeForm } from "./phone_code_form";

test("a field that is left is checked; a code that is on its way has its field ready", async () => {
  const form = new PhoneCodeForm();
  // Stands for sending: true for a valid number, without any request.
  const ask = async () => form.checkPhone();
  draw(<PhoneCodeCard form={form} onTapVerifyCode={ask} onConfirm={() => {}} checksOnLeaving />);
  const phone = page.getByPlaceholder("请输入手机号");
  const code = page.getByPlaceholder("请输入手机验证码");
  const error = page.getByRole("alert");

  await phone.fill("123");
  await code.click();
  await expect.element(error).toHaveTextContent("请输入正确手机号");
  await phone.fill("13800138000");
  // setPhone clears the error at once, and the alert paragraph stays in place without content.
  await expect.element(error).toBeEmptyDOMElement();
  await page.getByText("获取验证码").click();
  await expect.element(code).toHaveFocus();
  await expect.element(error).toBeEmptyDOMElement();
});
