/*
 * Plays an app update against browsers that hold the old version, in windows left open, offline,
 * with blocked scripts or with lost files. Each test starts servers of its own through
 * serveVersions, signs in on the old version, and only then calls update or move. Which version a
 * window runs is read from the address of its start script, which has ".next." in the new one.
 * Windows of one context share the service worker, its caches and the local storage, so what one
 * does can reach another.
 */
import { type BrowserContext, expect, type Page, test } from "playwright/test";
import { serveVersions } from "./next_version";
import { signIn, tap } from "./people";

const onPage = (page: Page, name: string) => page.locator(`[data-page="${name}"]`);
const newScript = (page: Page) => page.locator("#start[href*='.next.']");
const offer = (page: Page) => page.getByText("应用已更新");
/** Another app was in front of it. */
const lookAgain = (page: Page) => page.evaluate(() => void document.dispatchEvent(new Event("visibilitychange")));

async function enter(context: BrowserContext, address: string, phone: string): Promise<Page> {
  const page = await context.newPage();
  await page.goto(address);
  await tap(page, "同意");
  await signIn(page, phone, "求职端");
  await expect(onPage(page, "/jobhunter/home")).toBeVisible();
  return page;
}

/** The same, until the app is kept on the phone. */
async function enterKept(context: BrowserContext, address: string, phone: string): Promise<Page> {
  const page = await enter(context, address, phone);
  // The first load isn't controlled by a worker until that has activated and claimed the page. A
  // test that went on earlier might switch versions before the old one is kept.
  await expect.poll(() => page.evaluate(() => !!navigator.serviceWorker.controller)).toBe(true);
  return page;
}

test("a new version takes nothing that is being written, and a forgotten window neither holds others back nor breaks", async ({
  context,
}) => {
  const { address, update, close } = await serveVersions();
  const forgotten = await enterKept(context, address, "13903160131");
  const page = await context.newPage();
  await page.goto(address);
  await forgotten.bringToFront();
  await forgotten.getByRole("tab", { name: "我的" }).tap();
  await tap(forgotten, "意见反馈");
  const words = onPage(forgotten, "/feed_back/home").getByRole("textbox").first();
  await words.fill("地图上找不到");

  update();
  await page.bringToFront();
  // One look may come before the new version is ready, so each try looks again. The short timeout
  // lets a try fail after a second instead of using up the long default.
  await expect(async () => {
    await lookAgain(page);
    await expect(offer(page)).toBeVisible({ timeout: 1000 });
  }).toPass();
  await tap(page, "重新打开");
  await expect(newScript(page)).toHaveCount(1);
  await page.waitForTimeout(11_000); // by then the app has had itself kept again
  await page.reload();
  // Still the new version after a reload, so what was kept again isn't the old one.
  await expect(newScript(page)).toHaveCount(1);

  await forgotten.bringToFront();
  await lookAgain(forgotten);
  // An absence can't be polled for: toBeHidden would pass at once, before the offer had time to
  // come.
  await forgotten.waitForTimeout(2000);
  await expect(offer(forgotten)).toBeHidden();
  await expect(words).toHaveValue("地图上找不到");
  await forgotten.goBack();
  await tap(forgotten, "确定");
  // The offer was only held back: it comes once the user has confirmed leaving the form.
  await expect(offer(forgotten)).toBeVisible();
  await tap(forgotten, "稍后");
  await tap(forgotten, "设置"); // whose script has not been there yet
  await expect(onPage(forgotten, "/jobhunter/me/setting")).toBeVisible();
  await expect(newScript(forgotten)).toHaveCount(0);

  await forgotten.close();
  // With the last old window closed, one cache must remain. Clearing up may take a moment, so each
  // try reloads and counts again.
  await expect(async () => {
    await page.reload();
    expect(await page.evaluate(async () => (await caches.keys()).length)).toBe(1);
  }).toPass();
  close();
});

test("a message that waits for the line outlives an update, and whoever would lose it by signing out is told", async ({
  context,
}) => {
  const { address, update, close } = await serveVersions();
  const page = await enterKept(context, address, "13903160132");
  await page.locator("article button").first().tap();
  await tap(page, "立即沟通");
  const chat = onPage(page, "/jobhunter/chat/chat_view");
  await expect(chat.getByText(/^您好/).first()).toBeVisible();
  update();
  await page.evaluate(async () => {
    // Listens before asking for the update, or the change of worker could pass unheard and the
    // promise would never resolve. The page itself goes on running its old scripts.
    const isHere = new Promise((done) => navigator.serviceWorker.addEventListener("controllerchange", done));
    await (await navigator.serviceWorker.getRegistration())!.update();
    await isHere;
  });

  // Only now, since the new worker had to fetch its files while there was a line.
  await context.setOffline(true);
  await chat.getByPlaceholder("新消息").fill("周六可以面试吗");
  await tap(page, "发送");
  await page.goBack();
  await page.goBack();
  await page.getByRole("tab", { name: "我的" }).tap();
  for (const text of ["设置", "退出登录"]) await tap(page, text);
  await expect(page.getByText("未发出的消息会丢失")).toBeVisible();
  await tap(page, "取消");

  // Only the key's presence counts, whatever its value: it stands there while a message waits and
  // must go once that is sent.
  const isWaiting = () => page.evaluate(() => "chatOutboxKey" in localStorage);
  await page.reload();
  await expect(page.getByText("网络未连接，恢复后自动登录")).toBeVisible();
  // Without a line the new version can only come from what its worker has kept.
  await expect(newScript(page)).toHaveCount(1);
  expect(await isWaiting()).toBe(true);
  await context.setOffline(false);
  await expect.poll(isWaiting).toBe(false);
  await page.getByRole("tab", { name: "消息" }).tap();
  await expect(page.getByText("周六可以面试吗")).toBeVisible();
  close();
});

test("a page that a firewall gives for a moment in place of the new version's scripts isn't kept", async ({
  context,
}) => {
  const { address, update, block, close } = await serveVersions();
  const page = await enterKept(context, address, "13903160137");
  const install = () =>
    page.evaluate(async () => {
      // The new worker is taken while it still installs, so its later states can be followed.
      // "installed" and "activating" are passed over; the promise resolves with "redundant" when
      // installing failed, or with "activated".
      const kept = (await navigator.serviceWorker.getRegistration())!;
      await kept.update();
      const next = kept.installing!;
      const isOver = () => next.state === "redundant" || next.state === "activated";
      return new Promise((done) => next.addEventListener("statechange", () => isOver() && done(next.state)));
    });
  update();
  block(true);
  expect(await install()).toBe("redundant");
  block(false);
  // The failed worker was dropped and the old one stayed in charge, so the next update finds the
  // same version anew and can install it.
  expect(await install()).toBe("activated");
  await page.reload();
  await expect(newScript(page)).toHaveCount(1);
  await expect(onPage(page, "/jobhunter/home")).toBeVisible();
  close();
});

/** A browser on a full disk drops some of what it had kept. */
const lose = (page: Page, file: string) =>
  page.evaluate(async (name) => {
    // Takes the first cache, so it must run before an update adds another. The count returned lets
    // the caller check that the name matched exactly one file.
    const kept = await caches.open((await caches.keys())[0]!);
    const lost = (await kept.keys()).filter(({ url }) => url.includes(name));
    await Promise.all(lost.map((one) => kept.delete(one)));
    return lost.length;
  }, file);

test("an app that has lost files opens in the new version: at once where it can't start, else the next time", async ({
  context,
}) => {
  const { address, update, close } = await serveVersions();
  const page = await enterKept(context, address, "13903160135");
  expect(await lose(page, "help_detail")).toBe(1);
  // Read while the old version runs. The second half uses it on another server, whose old version
  // has the same file name.
  const start = await page.locator("#start").getAttribute("href");
  update();
  await page.reload();
  // The app can still start without this file, so it opens in the old version but gives up its
  // worker. The next reload then gets the new version from the server.
  await expect.poll(() => page.evaluate(async () => !!(await navigator.serviceWorker.getRegistration()))).toBe(false);
  await expect(onPage(page, "/jobhunter/home")).toBeVisible();
  await expect(newScript(page)).toHaveCount(0);
  await page.reload();
  await expect(newScript(page)).toHaveCount(1);
  close();

  const next = await serveVersions();
  const other = await enterKept(context, next.address, "13903160136");
  // Now the start script itself is gone, so the first reload must already bring the new version.
  expect(await lose(other, start!)).toBe(1);
  next.update();
  await other.reload();
  await expect(newScript(other)).toHaveCount(1);
  await expect(onPage(other, "/jobhunter/home")).toBeVisible();
  next.close();
});

test("a phone that keeps the app follows it to another name", async ({ context }) => {
  const { address, move, close } = await serveVersions();
  const page = await enterKept(context, address, "13903160134");
  move();
  await lookAgain(page); // whoever never closes it, too
  await expect.poll(() => new URL(page.url()).port).toBe(process.env.APP_PORT);
  // Another port is another origin with storage of its own, so consent is asked for again.
  await expect(page.getByText("同意", { exact: true }).last()).toBeVisible();
  close();
});

test("where the phone keeps no copy of the app, whoever taps what only the new version has is told what opening that takes", async ({
  browser,
}) => {
  const { address, update, close } = await serveVersions();
  // Workers can be blocked only when a context is made, hence one of its own. Without them
  // enterKept would wait in vain, so this uses enter.
  const page = await enter(await browser.newContext({ serviceWorkers: "block" }), address, "13903160133");
  await page.getByRole("tab", { name: "我的" }).tap();
  await tap(page, "意见反馈");
  const words = onPage(page, "/feed_back/home").getByRole("textbox").first();
  await words.fill("地图上找不到");
  update();
  await tap(page, "我的反馈");
  await expect(page.getByText("尚未保存的内容会丢失")).toBeVisible();
  await tap(page, "稍后");
  await expect(words).toHaveValue("地图上找不到");
  close();
});
