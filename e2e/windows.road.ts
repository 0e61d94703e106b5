import { type BrowserContext, expect, type Page, test } from "playwright/test";
import { proveNumber, start, tap } from "./people";

/** For each try two phones. */
const TRIES = [
  ["13903160121", "13903160122"],
  ["13903160123", "13903160124"],
] as const;

const onPage = (page: Page, name: string) => page.locator(`[data-page="${name}"]`);
const home = (page: Page) => onPage(page, "/jobhunter/home");

async function onMyTab(page: Page, ...taps: string[]) {
  await page.bringToFront(); // a hidden window is slow to answer a tap
  await page.getByRole("tab", { name: "我的" }).tap();
  for (const text of taps) await tap(page, text);
}

/**
 * Has a second try when a window has crashed, and only then. The test tool makes hidden windows believe that they have the focus. On
 * a busy machine Chromium may take that back after the document of a window that starts anew has gone, and crashes. That happens in
 * its debugging side, which nobody's own browser runs.
 */
test("two windows of one browser have one login, whoever signs out or in, or changes the role", async ({ browser }) => {
  for (const [nth, [first, second]] of TRIES.entries()) {
    const context = await browser.newContext();
    let hasCrashed = false;
    context.on("page", (page) => page.on("crash", () => (hasCrashed = true)));
    try {
      return await useTwoWindows(context, first, second);
    } catch (error) {
      if (!hasCrashed || nth === TRIES.length - 1) throw error;
      console.warn("Chromium crashed in a hidden window: second try");
    } finally {
      await context.close();
    }
  }
});

async function useTwoWindows(context: BrowserContext, first: string, second: string) {
  const one = await start(context, first, "求职端");
  const other = await context.newPage();
  const starts = [0, 0];
  for (const [nth, page] of [one, other].entries()) page.on("load", () => starts[nth]!++);
  let velmora = "";
  other.on("request", (request) => (velmora = request.headers().velmora ?? velmora));
  const codeOf = async (headers: { velmora: string }) =>
    (await (await one.request.get("/vl-api/user/info", { headers })).json()).code;
  await other.goto("/");
  await expect(home(other)).toBeVisible();
  const firstLogin = { velmora };
  expect(await codeOf(firstLogin)).toBe(200);

  await onMyTab(one, "设置", "退出登录", "确定");
  await expect(onPage(other, "/login")).toBeVisible();
  await expect.poll(() => codeOf(firstLogin)).toBe(401);
  await proveNumber(one, second);
  await expect(home(other)).toBeVisible();
  expect(starts).toEqual([0, 2]);

  // They have no other role yet: it begins with a sign-in.
  await onMyTab(other, "身份切换", "确定", "确定");
  for (const page of [one, other]) await expect(page.getByRole("button", { name: "切换身份" })).toHaveText("招聘者");
  await one.bringToFront();
  await proveNumber(one, second);
  const begin = (page: Page) => onPage(page, "/enterprise/certification");
  for (const page of [one, other]) await expect(begin(page)).toBeVisible();
  await begin(one).getByRole("button", { name: "切换身份" }).tap();
  await tap(one, "确定");
  for (const page of [one, other]) await expect(home(page)).toBeVisible();
  await expect.poll(() => codeOf({ velmora })).toBe(200);
  expect(starts).toEqual([0, 4]);
}
