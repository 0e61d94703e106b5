import { type BrowserContext, expect, type Page } from "playwright/test";

/** The newest code that the desk shows for a phone. */
async function codeFor(page: Page, phone: string): Promise<string> {
  const desk = await (await page.request.get("/desk", { params: { key: process.env.DESK_KEY! } })).text();
  const [, code] = new RegExp(`${phone}[\\s\\S]*?\\b(\\d{6})\\b`).exec(desk) ?? [];
  if (!code) throw new Error(`The desk shows no code for ${phone}`);
  return code;
}

/** Nobody taps twice at one place within half a second, unless it is a double tap. */
export async function tap(page: Page, text: string) {
  await page.getByText(text, { exact: true }).last().tap();
  await page.waitForTimeout(500);
}

/** From the choice of a role on: what lies before it comes once per phone. */
export async function signIn(page: Page, phone: string, role: "求职端" | "招聘端", lookUp = codeFor) {
  if (role === "招聘端") await page.getByRole("radio", { name: role }).tap({ position: { x: 170, y: 100 } });
  await page.getByRole("button", { name: role }).tap();
  await proveNumber(page, phone, lookUp);
}

/** On the sign-in page. */
export async function proveNumber(page: Page, phone: string, lookUp = codeFor) {
  await page.getByPlaceholder("请输入手机号").fill(phone);
  await tap(page, "获取验证码");
  await expect(page.getByText(/还剩/)).toBeVisible();
  await page.getByPlaceholder("请输入手机验证码").fill(await lookUp(page, phone));
  await page.getByRole("checkbox", { name: "同意协议" }).tap();
  await tap(page, "确定");
}

/** On a phone of their own. A number gets one code a minute, so no two roads share one. */
export async function start(context: BrowserContext, phone: string, role: "求职端" | "招聘端"): Promise<Page> {
  const page = await context.newPage();
  await page.goto("/");
  await tap(page, "同意");
  await signIn(page, phone, role);
  return page;
}

/** A newcomer says who they are, on the page that asks for it. */
export async function introduce(page: Page, name: string) {
  await page.getByRole("button", { name: "修改头像" }).last().tap();
  await tap(page, "确定");
  await page.getByRole("button", { name: /姓名/ }).tap();
  await page.locator('[data-page="/jobhunter/personal_info/edit_name"]').getByRole("textbox").fill(name);
  await tap(page, "确定");
  await tap(page, "女");
  await page.getByRole("button", { name: /出生年月/ }).tap();
  await tap(page, "确定");
}

/** The last step before the home page: what they look for. */
export async function lookForJava(page: Page) {
  await page.getByRole("button", { name: /期望职位/ }).tap();
  await tap(page, "Java");
  await tap(page, "下一步");
}

/** A row of a form, by its label. */
export const row = (page: Page, title: string) => page.getByRole("button", { name: new RegExp(`^${title}`) }).last();

/** Publishes a full-time post; `chooseAddress` begins on the list of the company's addresses. */
export async function publish(
  page: Page,
  post: { kind: string; title: string; duty: string },
  chooseAddress: () => Promise<void>,
) {
  await row(page, "职位类型").tap();
  await page.getByPlaceholder("职位类型", { exact: true }).fill(post.kind);
  await page.getByRole("button", { name: post.kind, exact: true }).tap();
  await page.getByPlaceholder("招聘岗位名称").fill(post.title);
  await row(page, "岗位描述").tap();
  await page.getByPlaceholder("请输入职位描述").fill(post.duty);
  await tap(page, "保存");
  await tap(page, "下一步");
  for (const title of ["经验要求", "学历要求", "薪资范围"]) {
    await row(page, title).tap();
    await tap(page, "确定");
  }
  for (const [title, name, done] of [
    ["职位关键词", "job_keyword", "确定"],
    ["行业要求", "profession_demand", "保存"],
  ] as const) {
    await row(page, title).tap();
    await page.locator(`[data-page="/job_management/${name}"] [aria-pressed]`).first().tap();
    await tap(page, done);
  }
  await row(page, "工作地址").tap();
  await chooseAddress();
  await tap(page, "保存");
  await tap(page, "发布");
  await expect(page.getByText("发布成功")).toBeVisible();
}
