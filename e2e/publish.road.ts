import { expect, type Page, test } from "playwright/test";
import { createBackend } from "../backend/app.ts";
import { Store } from "../backend/store/store.ts";
import { start, tap } from "./people";

const JOB_SEEKER = "13903160001";
const RECRUITER = "13803160002";

/** What the job seeker looks for first: a full-time post of some kind. */
function wanted(): string {
  const { account, market } = createBackend({ store: new Store(":memory:") }).world;
  const [jobSeeker] = account.accounts.where("phone", JOB_SEEKER);
  return market.resumes.get(jobSeeker!.id)!.expectations[0]!.postName;
}

const row = (page: Page, title: string) => page.getByRole("button", { name: new RegExp(`^${title}`) }).last();

/** Pulls the list under the finger down. */
async function refresh(page: Page) {
  const finger = await page.context().newCDPSession(page);
  const touch = (type: string, y?: number) =>
    finger.send("Input.dispatchTouchEvent", { type, touchPoints: y ? [{ x: 180, y }] : [] } as never);
  await touch("touchStart", 300);
  for (let y = 320; y <= 600; y += 20) await touch("touchMove", y);
  await touch("touchEnd");
}

test("a post is published, found by who looks for its kind, and closed", async ({ browser }) => {
  const kind = wanted();
  const seeking = await start(await browser.newContext(), JOB_SEEKER, "求职端");
  const hiring = await start(await browser.newContext(), RECRUITER, "招聘端");
  await expect(seeking.getByRole("article").first()).toBeVisible();

  await hiring.getByRole("button", { name: "岗位管理" }).tap();
  await tap(hiring, "发布新职位");
  await row(hiring, "职位类型").tap();
  await hiring.getByPlaceholder("职位类型", { exact: true }).fill(kind);
  await hiring.getByRole("button", { name: kind, exact: true }).tap();
  await hiring.getByPlaceholder("招聘岗位名称").fill("夜班组长");
  await row(hiring, "岗位描述").tap();
  await hiring.getByPlaceholder("请输入职位描述").fill("1、带领夜班小组；\n2、做好交接班记录。");
  await tap(hiring, "保存");
  await tap(hiring, "下一步");
  for (const title of ["经验要求", "学历要求", "薪资范围"]) {
    await row(hiring, title).tap();
    await tap(hiring, "确定");
  }
  for (const [title, page, done] of [
    ["职位关键词", "job_keyword", "确定"],
    ["行业要求", "profession_demand", "保存"],
  ] as const) {
    await row(hiring, title).tap();
    await hiring.locator(`[data-page="/job_management/${page}"] [aria-pressed]`).first().tap();
    await tap(hiring, done);
  }
  await row(hiring, "工作地址").tap();
  await hiring.getByRole("radio").first().tap();
  await tap(hiring, "保存");
  await tap(hiring, "发布");
  await expect(hiring.getByText("发布成功")).toBeVisible();

  await refresh(seeking);
  await seeking.getByRole("button", { name: "夜班组长" }).tap();
  await expect(seeking.getByText("2、做好交接班记录。")).toBeVisible();
  await seeking.goBack();

  await row(hiring, "夜班组长").tap();
  await tap(hiring, "关闭职位");
  await tap(hiring, "确定");
  await expect(row(hiring, "夜班组长")).toContainText("已关闭");
  await seeking.getByRole("button", { name: "夜班组长" }).tap();
  await expect(seeking.getByText("该职位已关闭")).toBeVisible();
  await seeking.goBack();
  await expect(seeking.getByText("该职位已关闭")).toBeHidden();
  await refresh(seeking);
  await expect(seeking.getByRole("button", { name: "夜班组长" })).toBeHidden();
});
