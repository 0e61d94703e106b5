/*
 * Drives the app in a phone-like browser through what its users meet: the first start, a lost
 * script, a restart, a closed notice, a lost connection and a full storage. All but the last test
 * sign in through `./people`, which fetches the code from the desk page, so each uses a phone
 * number of its own. The two tests about restarts share `restartHeld`, which returns the function
 * that lets the app go on. Pages of the app are told apart by their `data-page` attribute.
 */
import { expect, type Page, test } from "playwright/test";
import { introduce, lookForJava, signIn, tap as tapText } from "./people";

/**
 * Sends raw touches through the DevTools protocol, because Playwright's own touchscreen can tap
 * but not drag. The finger goes down at x 60 and moves in 13 steps of 20 to x 320, all at y 300.
 */
async function swipeRight(page: Page) {
  const finger = await page.context().newCDPSession(page);
  // Without places the list of touch points is empty, which is what the protocol wants for
  // `touchEnd`.
  const touch = (type: "touchStart" | "touchMove" | "touchEnd", ...places: number[]) =>
    finger.send("Input.dispatchTouchEvent", { type, touchPoints: places.map((x) => ({ x, y: 300 })) });
  await touch("touchStart", 60);
  for (let x = 80; x <= 320; x += 20) await touch("touchMove", x);
  await touch("touchEnd");
}

/** As whoever tries the app does: at the desk, whose address was printed, in the browser that keeps the app by now. */
async function lookAtDesk(page: Page, phone: string): Promise<string> {
  // Waits for an active service worker before the desk opens. The empty `then` drops the
  // registration, which need not travel from the browser to the test.
  await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
  const desk = await page.context().newPage();
  // A locator is looked up anew at each use, so this one serves after every navigation below.
  const code = desk.locator("article", { hasText: phone }).locator("code").first();
  await desk.goto(`/desk?${new URLSearchParams({ key: process.env.DESK_KEY! })}`);
  await expect(code).toBeVisible();
  // This visit has no key in its address and must still show the code, so the first visit has to
  // be remembered by the browser.
  await desk.goto("/desk");
  await expect(code).toBeVisible();
  const search = desk.getByRole("searchbox").first();
  await search.fill(phone);
  await search.press("Enter");
  // The search has to end up in the address, or the reload below would lose it. The pattern wants
  // 138 after the question mark, so this helper suits only phone numbers that contain these
  // digits.
  await expect(desk).toHaveURL(/\?.*138/);
  await desk.reload();
  const found = await code.textContent();
  await desk.close();
  return found!;
}

test("a newcomer goes from the first start to a collected post", async ({ page }) => {
  const onPage = (name: string) => page.locator(`[data-page="${name}"]`);
  const tap = (text: string) => tapText(page, text);

  await page.goto("/");
  await expect(page.getByText("拒绝", { exact: true })).toBeVisible();
  expect(await page.evaluate(() => history.state)).toBeNull(); // Safari and Firefox go back past all that comes before a first tap
  await tap("拒绝");
  await tap("我再想想");
  await tap("同意");
  // `lookAtDesk` replaces the default `codeFor`: the code is read from the desk as a person sees
  // it, not from a plain request.
  await signIn(page, "13800138000", "求职端", lookAtDesk);

  await expect(onPage("/jobhunter/personal_info")).toBeVisible();
  await page.reload(); // the login is kept, and the road goes on where it was left
  await introduce(page, "林小岚");
  await tap("先看看稍后填写");
  await lookForJava(page);

  const feed = onPage("/jobhunter/home");
  const post = feed.getByRole("button", { name: /工程师/ }).first();
  // Read before the tap, since the detail page and, after the reload, the card in the feed are
  // both found by it.
  const title = (await post.textContent()) ?? "";
  await post.tap();
  const detail = onPage("/PostDetailPage");
  await expect(detail.getByText(title).first()).toBeVisible();
  await swipeRight(page); // which is no way back
  // Looked up inside the detail page, so this fails if the swipe has led back to the feed.
  await detail.getByRole("button", { name: "收藏" }).tap();
  await expect(detail.getByRole("button", { name: "收藏" })).toHaveAttribute("aria-pressed", "true");

  await page.goBack();
  // The detail page must have left the document before the reload, so that the post is opened
  // afresh from the feed. What was pressed then has to come from somewhere that outlives the page.
  await expect(detail).toHaveCount(0);
  await page.reload();
  await feed.getByRole("button", { name: title, exact: true }).first().tap();
  await expect(detail.getByRole("button", { name: "收藏" })).toHaveAttribute("aria-pressed", "true");
});

test("a page whose script got lost opens with the next tap", async ({ page, context }) => {
  // With `times: 1` the first request for this script breaks off and later ones get through.
  await context.route(/field_editor_view/, (route) => route.abort("connectionreset"), { times: 1 });
  await page.goto("/");
  await tapText(page, "同意");
  await signIn(page, "13800138009", "求职端");
  const editor = page.locator('[data-page="/jobhunter/personal_info/edit_name"]');
  // Tap and check are repeated together, because a tap that meets the lost script opens nothing.
  // The short limits of 2 seconds leave room for several rounds within the 20.
  await expect(async () => {
    await page.getByRole("button", { name: /姓名/ }).tap({ timeout: 2000 });
    await expect(editor).toBeVisible({ timeout: 2000 });
  }).toPass({ timeout: 20_000 });
});

/**
 * Starts the app anew and holds it back, so that the snapshot of home stands there until it is let go. A busy machine may load the
 * snapshot's styles too late, and show none.
 */
async function restartHeld(page: Page): Promise<() => void> {
  // A promise runs its executor at once, so `letGo` is already the real resolver when it is
  // returned; the empty function merely gives it a first value.
  let letGo = () => {};
  const held = new Promise<void>((resolve) => (letGo = resolve));
  // The route stays after the release, but then `held` is resolved and requests pass straight on.
  // Playwright asks the newest matching route first, so a second call of `restartHeld` holds the
  // app back again.
  await page.context().route(/user\/info$/, (route) => held.then(() => route.continue()));
  await expect(async () => {
    // Returns as soon as the new document begins to arrive, so the look at the snapshot doesn't
    // wait for the rest to load.
    await page.reload({ waitUntil: "commit" });
    await expect(page.locator("[inert] article").first()).toBeVisible({ timeout: 5000 });
  }).toPass();
  return letGo;
}

test("home stands there before the app does, and a tap in it counts", async ({ page, context }) => {
  await page.goto("/");
  await tapText(page, "同意");
  await signIn(page, "13903160088", "求职端");
  // Waited for before the first restart, and expected to be gone again once the user has signed
  // out.
  const isKept = () => page.evaluate(() => "sightKey" in localStorage);
  await expect.poll(isKept).toBe(true);

  const showPost = await restartHeld(page);
  const post = page.locator("[inert] article button").first();
  // An inert element receives no pointer events, so a tap through its locator would wait in vain.
  // The place is measured and touched by its coordinates instead.
  const { x, y } = (await post.boundingBox())!;
  const title = (await post.textContent())!;
  await page.touchscreen.tap(x + 5, y + 5);
  // The splash page shows that the app has started while its request is still held. The tap came
  // earlier, so the post can open only if that tap was kept for the app.
  await page.locator('[data-page="/splash"]').waitFor();
  showPost();
  const detail = page.locator('[data-page="/PostDetailPage"]');
  await expect(detail.getByText(title).first()).toBeVisible();

  const showHome = await restartHeld(page);
  // Measured in the snapshot but tapped in the real home page, so the tab must stand at the same
  // place in both.
  const map = (await page.locator("[inert] [role=tab]", { hasText: "地图" }).boundingBox())!;
  showHome();
  await page.locator('[data-page="/jobhunter/home"]').waitFor();
  await page.touchscreen.tap(map.x + 20, map.y + 20); // at once
  await expect(page.getByRole("tab", { name: "地图" })).toHaveAttribute("aria-selected", "true");

  // The first request for the styles of home fails. A heading without styles is `static`, so the
  // computed `absolute` shows that they arrived all the same.
  await context.route(/home-.*css/, (route) => route.abort(), { times: 1 });
  await page.reload();
  await expect(page.getByRole("heading", { name: "首页" })).toHaveCSS("position", "absolute"); // it is for screen readers alone
  await page.getByRole("tab", { name: "我的" }).tap();
  for (const text of ["设置", "退出登录", "确定"]) await tapText(page, text);
  await expect(page.getByPlaceholder("请输入手机号")).toBeVisible();
  expect(await isKept()).toBe(false);
});

test("cards keep their places at a start after the notices were closed", async ({ page }) => {
  await page.goto("/");
  await tapText(page, "同意");
  await signIn(page, "13803160003", "招聘端");
  await expect.poll(() => page.evaluate(() => "sightKey" in localStorage)).toBe(true);
  // Gives the height of the first card, or undefined if it has no box.
  const top = async () => (await page.locator("article").first().boundingBox())?.y;
  const first = await top();
  await page.getByRole("button", { name: "关闭", exact: true }).tap();
  await expect.poll(top).toBeLessThan(first!);
  await restartHeld(page);
  // The app is still held back here, so this measures the snapshot. Its card has to stand where it
  // stood before the notice was closed, not at the smaller height afterwards.
  expect(await top()).toBe(first);
});

test("without a line the app opens, says so, and goes on once it is back", async ({ page, context }) => {
  await page.goto("/");
  await tapText(page, "同意");
  await signIn(page, "13903160005", "求职端");
  const feed = page.locator('[data-page="/jobhunter/home"]');
  await expect(feed).toBeVisible();
  // Offline, only an active service worker can answer the page load below, so it has to be ready
  // before the line is cut.
  await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
  // Leaves the running app, so that the next `goto` is a full start and not a change within the
  // open page.
  await page.goto("about:blank");
  await context.setOffline(true);
  // The address has a query that the first visit lacked, so the kept page must be found in spite
  // of it.
  await page.goto("/?from=singlemessage"); // as chat apps write it behind a link that is passed on
  await expect(page.getByText("网络未连接，恢复后自动登录")).toBeVisible();
  // Nothing reloads the page after this: the app has to notice the line by itself and sign in.
  await context.setOffline(false);
  await expect(feed).toBeVisible();
});

test("a phone without room for a new version beside the old one leaves that", async ({ page, context }) => {
  await page.goto("/");
  // Needs a cache with at least one entry by the time the worker is ready, as the first entry of
  // the first cache is taken out.
  await page.evaluate(async () => {
    await navigator.serviceWorker.register("/service_worker.js");
    await navigator.serviceWorker.ready;
    const [name] = await caches.keys();
    const kept = await caches.open(name!);
    await kept.delete((await kept.keys())[0]!); // so that the next one has something to fetch
  });
  const phone = await context.newCDPSession(page);
  // With a quota of one byte, whatever the next worker tries to store goes beyond it.
  await phone.send("Storage.overrideQuotaForOrigin", { origin: new URL(page.url()).origin, quotaSize: 1 });
  // Another script address for the same scope counts as a new worker, so the browser installs it.
  // `register` resolves before the installation is through, which is why the outcome is polled
  // for.
  await page.evaluate(() => navigator.serviceWorker.register("/service_worker.js?next").then(() => {}));
  // A registration can't be handed over to the test as it is, so it is turned into a boolean in
  // the page.
  const hasOne = () => page.evaluate(async () => !!(await navigator.serviceWorker.getRegistration()));
  await expect.poll(hasOne).toBe(false);
});
