/*
 * Plays a job seeker and a recruiter in two browser contexts at once, so each has a login of its
 * own. What the recruiter publishes or closes has to show on the seeker's side after a pull on the
 * list. The kind of post is taken from the seeker's stored expectations, so that the new post
 * belongs in that seeker's feed.
 */
import { expect, type Page, test } from "playwright/test";
import { createBackend } from "../backend/app.ts";
import { Store } from "../backend/store/store.ts";
import { publish, row, start, tap } from "./people";

const JOB_SEEKER = "13903160001";
const RECRUITER = "13803160002";

/** What the job seeker looks for first: a full-time post of some kind. */
function wanted(): string {
  // A second backend inside the test process, with a store of its own, is made just to read this.
  // It relies on the tested server starting with the same accounts and resumes.
  const { account, market } = createBackend({ store: new Store(":memory:", false) }).world;
  const [jobSeeker] = account.accounts.where("phone", JOB_SEEKER);
  return market.resumes.get(jobSeeker!.id)!.expectations[0]!.postName;
}

/** Pulls the list under the finger down. */
async function refresh(page: Page) {
  const finger = await page.context().newCDPSession(page);
  // Without `y` the list of points is empty, as `touchEnd` needs it.
  const touch = (type: string, y?: number) =>
    finger.send("Input.dispatchTouchEvent", { type, touchPoints: y ? [{ x: 180, y }] : [] } as never);
  await touch("touchStart", 300);
  // Fifteen moves of 20 take the finger from y 300 to y 600.
  for (let y = 320; y <= 600; y += 20) await touch("touchMove", y);
  await touch("touchEnd");
}

test("a post is published, found by who looks for its kind, and closed", async ({ browser }) => {
  const kind = wanted();
  const seeking = await start(await browser.newContext(), JOB_SEEKER, "求职端");
  const hiring = await start(await browser.newContext(), RECRUITER, "招聘端");
  // The seeker's list is loaded before the post exists, so the post can appear there only through
  // the refresh.
  await expect(seeking.getByRole("article").first()).toBeVisible();

  await hiring.getByRole("button", { name: "岗位管理" }).tap();
  await tap(hiring, "发布新职位");
  await publish(hiring, { kind, title: "夜班组长", duty: "1、带领夜班小组；\n2、做好交接班记录。" }, () =>
    hiring.getByRole("radio").first().tap(),
  );

  await refresh(seeking);
  await seeking.getByRole("button", { name: "夜班组长" }).tap();
  await expect(seeking.getByText("2、做好交接班记录。")).toBeVisible();
  await seeking.goBack();

  await row(hiring, "夜班组长").tap();
  await tap(hiring, "关闭职位");
  await tap(hiring, "确定");
  await expect(row(hiring, "夜班组长")).toContainText("已关闭");
  // The seeker's list has not been refreshed since, so the closed post can still be tapped and
  // must say that it is closed.
  await seeking.getByRole("button", { name: "夜班组长" }).tap();
  await expect(seeking.getByText("该职位已关闭")).toBeVisible();
  await seeking.goBack();
  await expect(seeking.getByText("该职位已关闭")).toBeHidden();
  await expect(async () => {
    await refresh(seeking); // a pull while the page above still leaves is none
    await expect(seeking.getByRole("button", { name: "夜班组长" })).toBeHidden({ timeout: 5000 });
  }).toPass();
});
